namespace Pavuro.Foundation;

/// <summary>
/// Translates the texts of screen templates. Code translates its own texts with <see cref="TM._"/>, and texts written by players aren't
/// translated.
/// </summary>
public static class LocalizedText
{
    public static void TranslateTemplates()
    {
        Text.Created -= Translate;
        Text.Created += Translate;
    }

    static void Translate(Text text)
    {
        string key = text.Value;
        if (key.Length == 0 || text.Plain)
            return;
        string shown = text.Value = TM._(key);
        TM.LanguageChanged(() =>
        {
            // The text may have changed or been destroyed in the meantime.
            if (!text.IsDestroyed && text.Value == shown)
                text.Value = TM._(key);
        });
    }
}
