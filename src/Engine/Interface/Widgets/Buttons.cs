namespace Pavuro.Engine;

/// <summary>The standard buttons. The texts are also their names.</summary>
public static class Buttons
{
    const float Width = 180;

    public static PushButton Normal(string text) => Make(text, ButtonLook.Normal);

    /// <summary>For the main action of a screen.</summary>
    public static PushButton Accent(string text) => Make(text, ButtonLook.Accent);

    public static PushButton Confirm(string text) => Make(text, ButtonLook.Confirm);

    public static PushButton Cancel(string text) => Make(text, ButtonLook.Normal);

    /// <summary>For actions that can't be undone.</summary>
    public static PushButton Warning(string text) => Make(text, ButtonLook.Warning);

    /// <summary>Closes a window, from its upper right corner.</summary>
    public static PushButton Close() => new("Close")
    {
        Look = ButtonLook.Quiet, Size = new(44), Padding = 0,
        Anchor = Anchor.TopRight, Position = new(-Look.Small, -Look.Small),
        Children = { new Sign("Cross", Strokes.Cross) { Size = new(28) } },
    };

    static PushButton Make(string text, ButtonLook look) => new(text) { Text = text, Look = look, MinWidth = Width };
}
