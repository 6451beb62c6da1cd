namespace Pavuro.Client.UI;

/// <summary>
/// Shortens a single-line text that exceeds its width, and appends dots. Rows that are too narrow for all elements make this text narrower.
/// </summary>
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
        if (text.Value == shown && text.Rect.Width == shownRoom)
            return;
        if (text.Value != shown)
            whole = text.Value;
        text.Value = whole;
        text.WholeWidth = text.PreferredWidth;
        text.Rect.Rebuild();
        float room = shownRoom = text.Rect.Width;
        if (text.BestFit)
            (text.Size, text.BestFit) = (text.ShownSize, false);
        for (int length = whole.Length; text.PreferredWidth > room + 0.01f && length > 0;)
        {
            length -= length > 1 && char.IsLowSurrogate(whole[length - 1]) ? 2 : 1;
            text.Value = string.Concat(whole.AsSpan(0, length), Dots);
        }
        shown = text.Value;
    }
}
