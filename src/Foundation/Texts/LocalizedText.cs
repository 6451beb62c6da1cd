namespace Pavuro.Foundation;

/// <summary>
/// Has all that the templates of screens say shown in the player's language. What code writes into a text it translates itself, with
/// <see cref="TM._"/>; what players have written stays as it is.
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
            // By now it may say something else, or be gone.
            if (!text.IsGone && text.Value == shown)
                text.Value = TM._(key);
        });
    }
}
