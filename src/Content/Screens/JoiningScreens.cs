/*
 * Builds the overlay shown while joining: a background that catches the pointer, with the logo,
 * the name, a progress bar and a message centred on it. The bar, the message and the canvas group
 * are created first, because each has its place in the overlay and is also handed to
 * JoiningScreen, which works on these same objects.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Session;

namespace Pavuro.Content;

/// <summary>What lies over everything until the player is in the world.</summary>
static class JoiningScreens
{
    /// <summary>
    /// Height of the track and of the bar in it. Half of it, 6, is the radius of both, so their
    /// ends are round.
    /// </summary>
    const float BarHeight = 12;

    internal static SceneObject Joining()
    {
        // Fills its parent, the 560 wide track "Way".
        var bar = new Picture("Done") { Anchor = Anchor.Fill, Color = Look.Accent, Radius = BarHeight / 2, KeepAspect = false };
        var message = new Label("Message") { Text = "", Look = TextLook.Body };
        var group = new CanvasGroup();
        var background = new Picture("Background") { Anchor = Anchor.Fill, Color = Color.White, CatchesPointer = true, KeepAspect = false };
        background.Add(new VerticalGradient { Top = "#2A4A78", Bottom = "#111B2B" });
        return new Overlay("Joining")
        {
            Order = 100,
            Components = { group, new JoiningScreen { Bar = bar.Rect, Message = message, Group = group }, new JoinStatusInfo() },
            Children =
            {
                background,
                new Column("Middle")
                {
                    Anchor = Anchor.Centre, Spacing = Look.Large, Align = Align.Centre,
                    Children =
                    {
                        new Picture("Logo") { Sprite = Assets.Texture("interface/logo"), Size = new(192) },
                        new Label("Name") { Text = "Pavuro", Look = TextLook.Title, TextSize = 64 },
                        new Picture("Way") { Size = new(560, BarHeight), Color = Look.Inset, Radius = BarHeight / 2, KeepAspect = false, Children = { bar } },
                        message,
                    },
                },
            },
        };
    }
}
