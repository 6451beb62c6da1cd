namespace Pavuro.Foundation;

/// <summary>Axes and buttons by name. If a touch control provides an axis, its value is used; otherwise mouse and keyboard are.</summary>
public static class VirtualInput
{
    static Dictionary<string, VirtualAxis> Axes => SessionState.Get<PerSession>().Axes;

    static Dictionary<string, Button> Buttons => SessionState.Get<PerSession>().Buttons;

    /// <summary>If several axes have the same name, the last one registered is used.</summary>
    public static void Register(VirtualAxis axis) => Axes[axis.Name] = axis;

    public static void Unregister(VirtualAxis axis)
    {
        if (Axes.TryGetValue(axis.Name, out var present) && ReferenceEquals(present, axis))
            Axes.Remove(axis.Name);
    }

    public static float GetAxis(string name) => Axes.TryGetValue(name, out var axis) ? axis.Value : Input.GetAxis(name);

    public static float GetAxisRaw(string name) => Axes.TryGetValue(name, out var axis) ? axis.Value : Input.GetAxisRaw(name);

    public static void SetButton(string name, bool held)
    {
        var before = Buttons.GetValueOrDefault(name, new(false, -1, -1));
        if (before.Held != held)
            Buttons[name] = held ? before with { Held = true, PressedIn = Time.Frame }
                : before with { Held = false, ReleasedIn = Time.Frame };
    }

    public static bool GetButton(string name, KeyState keyState) => Buttons.TryGetValue(name, out var button) && keyState switch
    {
        KeyState.Up => button.ReleasedIn == Time.Frame,
        KeyState.Down => button.PressedIn == Time.Frame,
        // A tap within a single frame also counts as held.
        KeyState.Pressed => button.Held || button.PressedIn == Time.Frame,
        _ => false,
    };

    readonly record struct Button(bool Held, int PressedIn, int ReleasedIn);

    sealed class PerSession
    {
        public readonly Dictionary<string, VirtualAxis> Axes = [];
        public readonly Dictionary<string, Button> Buttons = [];
    }
}

/// <summary>One direction of a touch control, which is read by name.</summary>
public sealed class VirtualAxis(string name)
{
    public string Name { get; } = name;

    public float Value { get; set; }
}
