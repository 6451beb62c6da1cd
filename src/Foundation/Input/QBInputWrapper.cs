namespace Pavuro.Foundation;

/// <summary>
/// Where the game reads what the player does: controls through the map that the mode installed, and axes, which mouse and keyboard
/// or the touch controls feed. Menus and text fields switch input off by saying so in every frame in which they want it off.
/// </summary>
public static class QBInputWrapper
{
    static Kept Present => SessionState.Get<Kept>();

    /// <summary>The player's own factor on all axes.</summary>
    public static float MouseSensitivityModifier
    {
        get => Present.MouseSensitivityModifier;
        set => Present.MouseSensitivityModifier = value;
    }

    public static bool IsAllInputSuppressed => IsRecent(Present.AllSuppressed);

    public static bool IsShortcutKeysSuppressed => IsRecent(Present.ShortcutKeysSuppressed) || IsAllInputSuppressed;

    /// <summary>Moving and looking.</summary>
    public static bool IsInGameInputSuppressed => IsRecent(Present.InGameSuppressed) || IsAllInputSuppressed;

    /// <summary>The control whose keys do nothing else now. Null if there is none.</summary>
    public static PavuroControls? KeysTakenBy => IsRecent(Present.KeysTaken) ? Present.KeysTakenBy : null;

    /// <summary>For this frame and the next, as those below.</summary>
    public static void TakeKeysFor(PavuroControls control) => (Present.KeysTaken, Present.KeysTakenBy) = (Time.Frame, control);

    /// <inheritdoc cref="TakeKeysFor"/>
    public static void SuppressAllInput() => Present.AllSuppressed = Time.Frame;

    public static void SuppressShortcutKeys() => Present.ShortcutKeysSuppressed = Time.Frame;

    public static void SuppressInGameInput() => Present.InGameSuppressed = Time.Frame;

    public static void SetInputMap(IPavuroInputMap? map) => Present.InputMap = map;

    /// <summary>
    /// Selecting with the pointer and going back work even while all input is off: menus live by it. The other suppressions are for those
    /// who read shortcuts and movement to respect.
    /// </summary>
    public static bool GetBooleanControl(PavuroControls control, KeyState keyState) =>
        (!IsAllInputSuppressed || control is PavuroControls.PointerSelect or PavuroControls.PointerSelectAlt or PavuroControls.Escape)
        && Present.InputMap is { } map && map.GetBooleanControl(control, keyState);

    /// <summary>Held.</summary>
    public static bool GetBooleanControl(PavuroControls control) => GetBooleanControl(control, KeyState.Pressed);

    public static bool GetBooleanControlDown(PavuroControls control) => GetBooleanControl(control, KeyState.Down);

    public static bool GetBooleanControlUp(PavuroControls control) => GetBooleanControl(control, KeyState.Up);

    /// <summary>In pixels from the lower left.</summary>
    public static Vector3 GetPointerPosition() => new(Input.PointerPosition, 0);

    public static float GetAxis(string name) => GetAxisWithoutSensitivity(name) * MouseSensitivityModifier;

    public static float GetAxisRaw(string name) => GetAxisRawWithoutSensitivity(name) * MouseSensitivityModifier;

    public static float GetAxisWithoutSensitivity(string name) => IsInGameInputSuppressed ? 0 : VirtualInput.GetAxis(name);

    public static float GetAxisRawWithoutSensitivity(string name) => IsInGameInputSuppressed ? 0 : VirtualInput.GetAxisRaw(name);

    // Keys as they are, whatever is suppressed or mapped.

    public static bool DebugGetKeyDown(Key key) => Input.WentDown(key);

    public static bool DebugGetKey(Key key) => Input.IsHeld(key);

    public static bool DebugGetKeyUp(Key key) => Input.WentUp(key);

    public static bool InputCharActive(Key key) => Input.IsHeld(key);

    public static bool InputCharActiveDown(Key key) => Input.WentDown(key);

    /// <summary>The characters typed in this frame.</summary>
    public static string GetStringInput() => Input.Typed;

    // A stamp made late in one frame has to cover the next one's reads.
    static bool IsRecent(int frame) => Time.Frame - frame < 2;

    sealed class Kept
    {
        // Frames in which somebody asked for silence.
        public int AllSuppressed = -2, ShortcutKeysSuppressed = -2, InGameSuppressed = -2, KeysTaken = -2;
        public PavuroControls KeysTakenBy;
        public IPavuroInputMap? InputMap;
        public float MouseSensitivityModifier = 1;
    }
}

/// <summary>Which keys or buttons serve which control.</summary>
public interface IPavuroInputMap
{
    bool GetBooleanControl(PavuroControls control, KeyState keyState);
}

public enum KeyState
{
    /// <summary>Released in this frame.</summary>
    Up,

    /// <summary>Pressed in this frame.</summary>
    Down,

    /// <summary>Held.</summary>
    Pressed,

    Size,
}
