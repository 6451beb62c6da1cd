namespace Pavuro.Client.Foundation;

/// <summary>The player's language. The key of a text is the English text itself, so that one without a translation is still understood.</summary>
public static class TM
{
    public static string _(string key) => key;
}
