namespace Pavuro.Client.Editor;

/// <summary>
/// The label of a control's key, to be shown next to the action. Controls are bound to key positions: a French keyboard has Z where others
/// have W.
/// </summary>
public static class KeyNames
{
    static readonly DesktopPlayMode keys = new();

    /// <summary>Not translated yet.</summary>
    public static string Of(PavuroControls control) => keys.KeysOf(control) is [var key, ..] ? Name(key) : "";

    static string Name(Key key) => key switch
    {
        >= Key.Digit1 and <= Key.Digit9 => $"{key - Key.Digit1 + 1}",
        Key.Escape => "Esc",
        Key.Delete => TM.N_("Del"),
        Key.PageUp => TM.N_("PgUp"),
        Key.PageDown => TM.N_("PgDn"),
        _ => Input.PrintedOn(key) ?? key.ToString(),
    };
}
