namespace Pavuro.Foundation;

/// <summary>
/// The game's input: controls, mapped by the current mode's input map, and axes from mouse and keyboard or touch controls. Menus and text
/// fields suppress input by calling a Suppress method in every frame.
/// </summary>
public static class QBInputWrapper
{
    /// <summary>In seconds. Systems repeat held keys a little later.</summary>
    const double LetterTime = 0.4;

    static PerSession Present => SessionState.Get<PerSession>();

    /// <summary>The player's sensitivity setting, a factor on all axes.</summary>
    public static float MouseSensitivityModifier
    {
        get => Present.MouseSensitivityModifier;
        set => Present.MouseSensitivityModifier = value;
    }

    public static bool IsAllInputSuppressed => IsRecent(Present.AllSuppressed);

    public static bool IsShortcutKeysSuppressed => IsRecent(Present.ShortcutKeysSuppressed) || IsAllInputSuppressed;

    /// <summary>Suppresses moving and looking around.</summary>
    public static bool IsInGameInputSuppressed => IsRecent(Present.InGameSuppressed) || IsAllInputSuppressed;

    /// <summary>The only control that reacts to its keys at the moment, or null.</summary>
    public static PavuroControls? KeysTakenBy => IsRecent(Present.KeysTaken) ? Present.KeysTakenBy : null;

    /// <summary>Reserves the control's keys for it in this frame and the next.</summary>
    public static void TakeKeysFor(PavuroControls control) => (Present.KeysTaken, Present.KeysTakenBy) = (Time.Frame, control);

    public static void SuppressAllInput() => Present.AllSuppressed = Time.Frame;

    public static void SuppressShortcutKeys() => Present.ShortcutKeysSuppressed = Time.Frame;

    public static void SuppressInGameInput() => Present.InGameSuppressed = Time.Frame;

    /// <summary>
    /// Whether the player has been holding a key for walking for longer than typing a letter takes, even while input is suppressed.
    /// </summary>
    public static bool IsDirectionHeld => Input.SinceKeyPress > LetterTime
        && (Input.GetAxisRaw("Horizontal") != 0 || Input.GetAxisRaw("Vertical") != 0);

    public static void SetInputMap(IPavuroInputMap? map) => Present.InputMap = map;

    /// <summary>
    /// Selecting with the pointer and Escape work even while all input is suppressed, because menus need them. Callers that read shortcuts
    /// or movement check the other suppressions themselves.
    /// </summary>
    public static bool GetBooleanControl(PavuroControls control, KeyState keyState) =>
        (!IsAllInputSuppressed || control is PavuroControls.PointerSelect or PavuroControls.PointerSelectAlt or PavuroControls.Escape)
        && Present.InputMap is { } map && map.GetBooleanControl(control, keyState);

    /// <summary>Whether the control is held.</summary>
    public static bool GetBooleanControl(PavuroControls control) => GetBooleanControl(control, KeyState.Pressed);

    public static bool GetBooleanControlDown(PavuroControls control) => GetBooleanControl(control, KeyState.Down);

    /// <summary>Whether the control was pressed while no window that blocks the game is open.</summary>
    public static bool GetShortcutDown(PavuroControls control) => !IsShortcutKeysSuppressed && GetBooleanControlDown(control);

    public static bool GetBooleanControlUp(PavuroControls control) => GetBooleanControl(control, KeyState.Up);

    /// <summary>
    /// Whether a mouse button was held during the pointer movement of this frame. Movement before the press doesn't belong to the drag. At
    /// low frame rates, it is large.
    /// </summary>
    public static bool IsDragging(PavuroControls control) =>
        !GetBooleanControlDown(control) && (GetBooleanControl(control) || GetBooleanControlUp(control));

    /// <summary>In pixels from the lower left corner.</summary>
    public static Vector3 GetPointerPosition() => new(Input.PointerPosition, 0);

    public static float GetAxis(string name) => GetAxisWithoutSensitivity(name) * MouseSensitivityModifier;

    public static float GetAxisRaw(string name) => GetAxisRawWithoutSensitivity(name) * MouseSensitivityModifier;

    public static float GetAxisWithoutSensitivity(string name) => IsInGameInputSuppressed ? 0 : VirtualInput.GetAxis(name);

    public static float GetAxisRawWithoutSensitivity(string name) => IsInGameInputSuppressed ? 0 : VirtualInput.GetAxisRaw(name);

    // Reads keys directly, ignoring suppression and mapping.

    public static bool DebugGetKeyDown(Key key) => Input.WentDown(key);

    public static bool DebugGetKey(Key key) => Input.IsHeld(key);

    public static bool DebugGetKeyUp(Key key) => Input.WentUp(key);

    public static bool InputCharActive(Key key) => Input.IsHeld(key);

    public static bool InputCharActiveDown(Key key) => Input.WentDown(key);

    /// <summary>The characters typed in this frame.</summary>
    public static string GetStringInput() => Input.Typed;

    // Input that was suppressed late in one frame must stay suppressed in the next.
    static bool IsRecent(int frame) => Time.Frame - frame < 2;

    sealed class PerSession
    {
        // The last frames in which each kind of input was suppressed.
        public int AllSuppressed = -2, ShortcutKeysSuppressed = -2, InGameSuppressed = -2, KeysTaken = -2;
        public PavuroControls KeysTakenBy;
        public IPavuroInputMap? InputMap;
        public float MouseSensitivityModifier = 1;
    }
}

/// <summary>Maps controls to keys or buttons.</summary>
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
