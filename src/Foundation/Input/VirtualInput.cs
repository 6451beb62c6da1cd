namespace Pavuro.Foundation;

/// <summary>
/// Axes and buttons by name. While a touch control on the screen offers an axis, that control speaks for it; otherwise mouse and
/// keyboard do.
/// </summary>
public static class VirtualInput
{
    static readonly Dictionary<string, VirtualAxis> axes = [];
    static readonly Dictionary<string, Button> buttons = [];

    /// <summary>The last one offered under a name counts.</summary>
    public static void Register(VirtualAxis axis) => axes[axis.Name] = axis;

    public static void Unregister(VirtualAxis axis)
    {
        if (axes.TryGetValue(axis.Name, out var present) && ReferenceEquals(present, axis))
            axes.Remove(axis.Name);
    }

    public static float GetAxis(string name) => axes.TryGetValue(name, out var axis) ? axis.Value : Input.GetAxis(name);

    public static float GetAxisRaw(string name) => axes.TryGetValue(name, out var axis) ? axis.Value : Input.GetAxisRaw(name);

    public static void SetButton(string name, bool held)
    {
        var before = buttons.GetValueOrDefault(name, new(false, -1, -1));
        if (before.Held != held)
            buttons[name] = held ? before with { Held = true, PressedIn = Time.Frame } : before with { Held = false, ReleasedIn = Time.Frame };
    }

    public static bool GetButton(string name, KeyState keyState) => buttons.TryGetValue(name, out var button) && keyState switch
    {
        KeyState.Up => button.ReleasedIn == Time.Frame,
        KeyState.Down => button.PressedIn == Time.Frame,
        // A tap within one frame was held too.
        KeyState.Pressed => button.Held || button.PressedIn == Time.Frame,
        _ => false,
    };

    readonly record struct Button(bool Held, int PressedIn, int ReleasedIn);
}

/// <summary>One direction of a touch control, for those who read it by its name.</summary>
public sealed class VirtualAxis(string name)
{
    public string Name { get; } = name;

    public float Value { get; set; }
}
