namespace Pavuro.Client.UI;

/// <summary>Shortens a single-line text that exceeds its width or maximum width, and appends dots.</summary>
public sealed class AddDotsToTruncatedText : Component
{
    const string Dots = "...";

    string whole = "", shown = "";
    float shownRoom;

    /// <summary>Defaults to the text on the same object.</summary>
    public Text? Text { get; set; }

    protected override void OnCreate() => Text = Text.OrNull() ?? Get<Text>();

    // Runs before the text is drawn.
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
