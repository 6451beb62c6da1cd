namespace Pavuro.Client.UI;

/// <summary>Shortens a text of one line that is wider than its rectangle, or than it may become, and ends it with dots.</summary>
public sealed class AddDotsToTruncatedText : Component
{
    const string Dots = "...";

    string whole = "", shown = "";
    float shownRoom;

    /// <summary>Of the same object unless the template names another.</summary>
    public Text? Text { get; set; }

    protected override void OnCreate() => Text = Text.OrNone() ?? Get<Text>();

    // Before anybody sees it.
    protected override void LateUpdate()
    {
        var text = Text!;
        float room = text.Rect.MaxWidth > 0 ? text.Rect.MaxWidth : text.Rect.Width;
        if (text.Value == shown && room == shownRoom)
            return;
        if (text.Value != shown)
            whole = text.Value;
        text.Rect.Rebuild();
        shownRoom = room = text.Rect.MaxWidth > 0 ? text.Rect.MaxWidth : text.Rect.Width;
        if (text.BestFit)
            (text.Size, text.BestFit) = (text.ShownSize, false);
        text.Value = whole;
        for (int length = whole.Length; text.PreferredWidth > room && length > 0;)
        {
            length -= length > 1 && char.IsLowSurrogate(whole[length - 1]) ? 2 : 1;
            text.Value = string.Concat(whole.AsSpan(0, length), Dots);
        }
        shown = text.Value;
    }
}
