using Pavuro.Client.Hints;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Bubbles that teach newcomers.</summary>
static class HintScreens
{
    const float TailSize = 24;

    internal static IEnumerable<Sample> Samples =>
    [
        new("Hint", () => Bubble(TM.N_("{Use} drive, open, buy, switch")).Object, UIPushOption.None),
        new("Hint with buttons", () => Bubble(TM.N_("Who's here? Make friends."), GotIt()).Object, UIPushOption.None),
    ];

    /// <param name="text">As <see cref="HintText"/> takes it.</param>
    internal static TextBubble Bubble(string text, params ReadOnlySpan<PushButton> answers) => Bubble([text], answers);

    internal static TextBubble Bubble(string[] lines, params ReadOnlySpan<PushButton> answers)
    {
        var tail = new Picture("Tail") { Anchor = Anchor.Centre, Size = new(TailSize), Color = Look.Accent,
            Transform = { LocalAngles = new(0, 0, 45) } };
        var group = new CanvasGroup { BlocksPointer = answers.Length > 0 };
        var bubble = new Panel("Hint")
        {
            // Below what the player looks at, above what he uses.
            Anchor = Anchor.Bottom with { Pivot = new(0.5f) }, Position = new(0, 300), Padding = new(Look.Large, Look.Normal),
            Look = PanelLook.Dialog with { Spacing = Look.Normal, Edge = Look.Accent }, Components = { group }, Children = { tail },
        };
        foreach (string line in lines)
            bubble.Children.Add(Line(line));
        if (answers.Length > 0)
        {
            var row = new Row("Answers") { Spacing = Look.Normal };
            foreach (var answer in answers)
                row.Children.Add(answer);
            bubble.Children.Add(row);
        }
        return bubble.Add(new TextBubble { Tail = tail, Group = group });
    }

    /// <summary>Leaves the middle to what the player works on.</summary>
    internal static TextBubble Above(string text, params ReadOnlySpan<PushButton> answers)
    {
        var bubble = Bubble(text, answers);
        (bubble.Rect.Anchor, bubble.Rect.AnchoredPosition) = (Anchor.Top, new(0, -Look.Large));
        return bubble;
    }

    internal static PushButton Skip() => Buttons.Normal("Skip").Calls<TextBubble>(bubble => bubble.Skip());

    internal static PushButton GotIt(string text = "Got it") => Buttons.Normal(text).Calls<TextBubble>(bubble => bubble.Complete());

    static Row Line(string text) => new("Line")
    {
        Spacing = Look.Small,
        Components = { new HintText { Text = text, WordsTemplate = new Label("Words") { Text = "", Plain = true, Wraps = false },
            KeyTemplate = Pieces.KeyCap("") } },
    };
}
