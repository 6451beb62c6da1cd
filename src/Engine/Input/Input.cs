using System.Numerics;
using System.Text;

namespace Pavuro.Engine;

/// <summary>
/// The state of keyboard, mouse, touch and gamepad in the current frame. The window feeds events, and tests and <c>./stage</c> scripts feed
/// them in the same way. Events take effect in the next frame. A key that is pressed and released between two frames still counts as
/// pressed in one of them.
/// </summary>
public static class Input
{
    /// <summary>Units of the axes "Mouse X" and "Mouse Y" per pixel of movement.</summary>
    public const float UnitsPerPixel = 0.2f;

    /// <summary>Units of the axis "Mouse ScrollWheel" per notch.</summary>
    public const float UnitsPerNotch = 0.1f;

    const int KeyCount = 560;

    /// <summary>Dead zone of gamepad sticks. Many don't return to the center exactly: up to 0.24 is usual.</summary>
    const float StickRest = 0.25f;

    static readonly Dictionary<string, Axis> axes = new()
    {
        ["Mouse X"] = new(() => motion.X * UnitsPerPixel, Axis.Kind.Movement),
        ["Mouse Y"] = new(() => motion.Y * UnitsPerPixel, Axis.Kind.Movement),
        ["Mouse ScrollWheel"] = new(() => wheel.Y * UnitsPerNotch, Axis.Kind.Movement),
        ["Horizontal"] = new(() => Direction(Key.D, Key.Right, Key.A, Key.Left, GamepadAxis.LeftX), Axis.Kind.Direction),
        ["Vertical"] = new(() => Direction(Key.W, Key.Up, Key.S, Key.Down, GamepadAxis.LeftY), Axis.Kind.Direction),
    };

    static readonly bool[] held = new bool[KeyCount], typing = new bool[KeyCount];
    static readonly byte[] presses = new byte[KeyCount], releases = new byte[KeyCount];
    static readonly float[] gamepad = new float[Enum.GetValues<GamepadAxis>().Length];
    static readonly List<Touch> touches = [];
    static readonly StringBuilder typed = new();

    /// <summary>The pointer's positions in this frame, and those after a click, which belong to the next frame.</summary>
    static List<Vector2> path = [], pathAfterClick = [];
    static List<InputChange> waiting = [], changes = [];
    static Vector2 motion, wheel;

    /// <summary>The pointer's movement since it was clicked in this frame.</summary>
    static Vector2 motionAfterClick;

    static bool isClicked, cursorVisible = true, cursorLocked, cursorHeld, keepsCursorHeld, captured, textInput;
    static string clipboard = "";
    static double pressedAt = double.NegativeInfinity;

    static Input() => Loop.InputStep += BeginFrame;

    /// <summary>The window, or null.</summary>
    public static IInputHost? Host { get; set; }

    /// <summary>
    /// In pixels from the lower left. Follows the mouse while the cursor is hidden, but not while it is locked or held. In a frame with a
    /// click, this is the position of the click, and the remaining movement follows in the next frame: at low frame rates, the mouse is
    /// already far away from it.
    /// </summary>
    public static Vector2 PointerPosition { get; private set; }

    /// <summary>The pointer's latest position, regardless of clicks.</summary>
    internal static Vector2 LastPointer { get; private set; }

    /// <summary>
    /// The positions that the pointer has reached since the last frame, in order. At low frame rates, they are far from a straight line.
    /// </summary>
    public static IReadOnlyList<Vector2> PointerPath => path;

    /// <summary>The mouse movement in this frame in pixels. Up is positive.</summary>
    public static Vector2 PointerMotion => motion;

    /// <summary>The characters typed in this frame. Return is "\n", and Backspace is "\b".</summary>
    public static string Typed { get; private set; } = "";

    public static IReadOnlyList<Touch> Touches => touches;

    public static bool HasFocus { get; private set; } = true;

    /// <summary>Called when the window gains or loses the focus.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>Called when the cursor is locked or released, by code or by the system.</summary>
    public static event Action<bool>? CursorLockChanged;

    /// <summary>All device events since the last frame, in order.</summary>
    internal static List<InputChange> Changes => changes;

    public static bool CursorVisible
    {
        get => cursorVisible;
        set
        {
            if (cursorVisible == value)
                return;
            cursorVisible = value;
            ApplyCursor();
        }
    }

    /// <summary>While locked, the mouse only rotates the view, and the interface doesn't react.</summary>
    public static bool CursorLocked
    {
        get => cursorLocked;
        set => SetCursorLocked(value, notify: true);
    }

    /// <summary>Sets where the locked cursor reappears. By default, it reappears where it was.</summary>
    public static void PlaceLockedCursor(Vector2 pixel)
    {
        if (cursorLocked)
            PointerPosition = LastPointer = pixel;
    }

    /// <summary>
    /// The mouse only rotates something, with unlimited movement, while the cursor stays where it was. Must be set in every frame, or the
    /// cursor is released.
    /// </summary>
    public static bool CursorHeld
    {
        get => cursorHeld;
        set => SetCursorHeld(keepsCursorHeld = value);
    }

    public static string Clipboard
    {
        get => Host?.Clipboard ?? clipboard;
        set
        {
            clipboard = value;
            if (Host is { } host)
                host.Clipboard = value;
        }
    }

    /// <summary>Whether key presses produce text. On while a text field has the focus.</summary>
    public static bool TextInput
    {
        get => textInput;
        set => SetTextInput(value, PointerPosition);
    }

    /// <summary>The letter or symbol on a key. Null if it has none or the keyboard layout is unknown.</summary>
    public static string? PrintedOn(Key key) => Host?.PrintedOn(key);

    /// <summary>
    /// The text typed in this frame after one of these keys, which open a text field. Text input wasn't on yet, so these key presses
    /// produced no text events.
    /// </summary>
    public static string WrittenAfter(params Key[] keys)
    {
        int start = changes.FindIndex(change => change.Kind == InputChangeKind.Press && keys.Contains(change.Key));
        return start < 0 ? "" : string.Concat(changes.Skip(start + 1)
            .Where(static change => change is { Kind: InputChangeKind.Press, Repeat: false })
            .Select(static change => change.Key == Key.Space ? " " : PrintedOn(change.Key)?.ToLowerInvariant()));
    }

    /// <summary>Whether the key was pressed in this frame.</summary>
    public static bool WentDown(Key key) => presses[(int)key] > 0;

    /// <summary>Whether the key is held, or was held for a moment since the last frame.</summary>
    public static bool IsHeld(Key key) => held[(int)key] || presses[(int)key] > 0;

    /// <summary>Whether the key was released in this frame.</summary>
    public static bool WentUp(Key key) => releases[(int)key] > 0;

    /// <summary>
    /// Whether the last press of the key was meant for a text field. Fast typists often release the last letter after Return has closed the
    /// field.
    /// </summary>
    public static bool WasTyped(Key key) => typing[(int)key];

    /// <summary>How often the key was pressed in this frame.</summary>
    public static int PressCount(Key key) => presses[(int)key];

    public static bool AnyKeyWentDown { get; private set; }

    /// <summary>Seconds since any key was pressed.</summary>
    public static double SinceKeyPress => Time.Real - pressedAt;

    /// <summary>Whether the player moved, typed or held anything in this frame, even if it had no effect.</summary>
    public static bool IsUsed => motion != default || wheel != default || Typed.Length > 0 || touches.Count > 0 || AnyKeyWentDown
        || held.AsSpan().Contains(true)
        || gamepad.AsSpan().ContainsAnyExceptInRange(-StickRest, StickRest);

    /// <summary>
    /// The smoothed value of "Mouse X", "Mouse Y", "Mouse ScrollWheel", "Horizontal" or "Vertical". Mouse axes return the movement of one
    /// frame.
    /// </summary>
    public static float GetAxis(string name) => Find(name).Smooth;

    /// <summary>The same without smoothing.</summary>
    public static float GetAxisRaw(string name) => Find(name).Raw;

    public static void SetCursorLocked(bool locked, bool notify)
    {
        if (cursorLocked == locked)
            return;
        cursorLocked = locked;
        if (locked)
            ForgetMotion();
        ApplyCursor();
        if (notify)
            Loop.Tell(CursorLockChanged, locked);
    }

    /// <summary>Turns text input on or off and sets the caret's position for the input method.</summary>
    public static void SetTextInput(bool on, Vector2 caret)
    {
        if (on || textInput)
            Host?.SetTextInput(on, caret);
        textInput = on;
    }

    /// <param name="printed">The letter printed on the key, if any: "Copy" is on the key labeled C.</param>
    public static void FeedKey(Key key, bool down, bool repeat = false, Key printed = Key.None)
    {
        if ((uint)key < KeyCount && key != Key.None)
            waiting.Add(new(down ? InputChangeKind.Press : InputChangeKind.Release, key, Repeat: repeat, Printed: printed));
    }

    public static void FeedText(string text) => waiting.Add(new(InputChangeKind.Text, Text: text));

    /// <summary>Sets the pointer's position in pixels from the lower left.</summary>
    public static void FeedPointer(Vector2 position) => waiting.Add(new(InputChangeKind.Move, Vector: position));

    /// <summary>Moves the mouse by the given number of pixels, up being positive. For captured pointers.</summary>
    public static void FeedMotion(Vector2 pixels) => waiting.Add(new(InputChangeKind.Motion, Vector: pixels));

    public static void FeedWheel(Vector2 notches) => waiting.Add(new(InputChangeKind.Wheel, Vector: notches));

    public static void FeedTouch(int id, Vector2 position, TouchPhase phase) => waiting.Add(new(phase switch
    {
        TouchPhase.Began => InputChangeKind.TouchBegan,
        TouchPhase.Ended => InputChangeKind.TouchEnded,
        TouchPhase.Canceled => InputChangeKind.TouchCanceled,
        _ => InputChangeKind.TouchMoved,
    }, Vector: position, Id: id));

    public static void FeedGamepad(GamepadAxis axis, float value) => gamepad[(int)axis] = value;

    /// <summary>
    /// A window in the background releases all keys and the cursor lock. While the player is typing, the lock remains and works again when
    /// they return.
    /// </summary>
    public static void FeedFocus(bool focused)
    {
        if (HasFocus == focused)
            return;
        HasFocus = focused;
        if (!focused)
        {
            ReleaseAll();
            if (!textInput)
                SetCursorLocked(false, notify: true);
        }
        ApplyCursor();
        Loop.Tell(FocusChanged, focused);
    }

    /// <summary>Resets everything. For tests.</summary>
    public static void Reset()
    {
        waiting.Clear();
        changes.Clear();
        touches.Clear();
        path.Clear();
        pathAfterClick.Clear();
        Array.Clear(held);
        Array.Clear(typing);
        Array.Clear(presses);
        Array.Clear(releases);
        Array.Clear(gamepad);
        (motion, motionAfterClick, wheel, PointerPosition, LastPointer, Typed) = (default, default, default, default, default, "");
        (isClicked, cursorVisible, cursorLocked, captured, textInput, HasFocus, AnyKeyWentDown) =
            (false, true, false, false, false, true, false);
        cursorHeld = keepsCursorHeld = false;
        pressedAt = double.NegativeInfinity;
        foreach (var axis in axes.Values)
            axis.Reset();
        Pointers.ForgetPress();
    }

    static Axis Find(string name) =>
        axes.TryGetValue(name, out var axis) ? axis : throw new ArgumentException($"There is no axis \"{name}\".");

    static void SetCursorHeld(bool isHeld)
    {
        if (cursorHeld == isHeld)
            return;
        cursorHeld = isHeld;
        ApplyCursor();
    }

    static void ApplyCursor()
    {
        Host?.ShowCursor(!HasFocus || cursorVisible && !cursorLocked && !cursorHeld);
        bool capture = HasFocus && (cursorLocked || cursorHeld || !cursorVisible);
        if (capture == captured)
            return;
        captured = capture;
        Host?.CapturePointer(capture, LastPointer);
    }

    /// <summary>Movement before the cursor was locked must not rotate the view.</summary>
    static void ForgetMotion()
    {
        waiting.RemoveAll(change => change.Kind is InputChangeKind.Move or InputChangeKind.Motion);
        motion = motionAfterClick = default;
        foreach (var axis in axes.Values)
            axis.ForgetMovement();
    }

    static void ReleaseAll()
    {
        // Include key presses that haven't taken effect yet, or their keys would be stuck.
        var down = (bool[])held.Clone();
        foreach (var change in waiting)
            if (change.Kind is InputChangeKind.Press or InputChangeKind.Release)
                down[(int)change.Key] = change.Kind == InputChangeKind.Press;
        for (int key = 0; key < KeyCount; key++)
            if (down[key])
                FeedKey((Key)key, false);
        foreach (var touch in touches)
            FeedTouch(touch.Id, touch.Position, TouchPhase.Canceled);
    }

    static void BeginFrame()
    {
        SetCursorHeld(keepsCursorHeld);
        keepsCursorHeld = false;
        (changes, waiting) = (waiting, changes);
        waiting.Clear();
        Array.Clear(presses);
        Array.Clear(releases);
        (motion, motionAfterClick, wheel, AnyKeyWentDown) = (motionAfterClick, default, default, false);
        (PointerPosition, isClicked) = (LastPointer, false);
        (path, pathAfterClick) = (pathAfterClick, path);
        pathAfterClick.Clear();
        typed.Clear();
        RestTouches();
        InputChange pressed = default;
        for (int i = 0; i < changes.Count; i++)
        {
            if (IsClickElsewhere(changes[i]))
            {
                waiting.AddRange(changes[i..]);
                changes.RemoveRange(i, changes.Count - i);
                break;
            }
            if (changes[i].Kind == InputChangeKind.Press)
                pressed = changes[i];
            else if (changes[i].Kind == InputChangeKind.Text && IsOldRepeat(pressed))
                changes[i] = changes[i] with { Text = "" };
            Apply(changes[i]);
            changes[i] = changes[i] with
            {
                Shift = IsDown(Key.LeftShift, Key.RightShift),
                // On Windows, AltGr counts as Ctrl and Alt. It writes letters: Polish players type ą with AltGr and A.
                Command = IsDown(Key.LeftControl, Key.RightControl) && !IsDown(Key.LeftAlt, Key.RightAlt)
                    || OperatingSystem.IsMacOS() && IsDown(Key.LeftSystem, Key.RightSystem),
            };
        }
        Typed = typed.Length == 0 ? "" : typed.ToString();
        foreach (var axis in axes.Values)
            axis.Step(Time.RealDelta);
    }

    /// <summary>
    /// Whether a key repeats that was already held when a text field got the focus, for example to walk. It isn't meant for the field.
    /// </summary>
    internal static bool IsOldRepeat(InputChange press) => press.Repeat && !typing[(int)press.Key];

    /// <summary>
    /// Whether a mouse button was pressed or released far from the click that determines this frame's pointer position. It waits for the
    /// next frame, together with all later events. Otherwise, quick drags would be clicks, and the second of two clicks would be lost.
    /// </summary>
    static bool IsClickElsewhere(InputChange change) => isClicked
        && change.Kind is InputChangeKind.Press or InputChangeKind.Release && IsMouseButton(change.Key)
        && Vector2.Distance(PointerPosition, LastPointer) >= Pointers.DragThreshold;

    static bool IsDown(Key left, Key right) => held[(int)left] || held[(int)right];

    static void Apply(InputChange change)
    {
        int key = (int)change.Key;
        switch (change.Kind)
        {
            case InputChangeKind.Press:
                if (change.Key is Key.Return or Key.KeypadEnter)
                    typed.Append('\n');
                else if (change.Key is Key.Backspace)
                    typed.Append('\b');
                if (held[key])
                    break;
                held[key] = true;
                typing[key] = textInput && change.Key < Key.MouseLeft;
                (AnyKeyWentDown, pressedAt) = (true, Time.Real);
                if (presses[key] < byte.MaxValue)
                    presses[key]++;
                isClicked |= IsPointing(change.Key);
                break;
            case InputChangeKind.Release when held[key]:
                held[key] = false;
                // Movement after the release doesn't rotate anything.
                isClicked |= !cursorLocked && IsMouseButton(change.Key);
                if (releases[key] < byte.MaxValue)
                    releases[key]++;
                break;
            case InputChangeKind.Text:
                typed.Append(change.Text);
                break;
            case InputChangeKind.Move:
                Go(change.Vector - LastPointer, change.Vector);
                break;
            case InputChangeKind.Motion:
                Go(change.Vector, cursorLocked || cursorHeld ? LastPointer
                    : Vector2.Clamp(LastPointer + change.Vector, default, new(Screen.Width - 1, Screen.Height - 1)));
                break;
            case InputChangeKind.Wheel:
                wheel += change.Vector;
                break;
            case InputChangeKind.TouchBegan:
                // The first finger acts like the mouse.
                if (touches.TrueForAll(IsLifted))
                {
                    PointerPosition = LastPointer = change.Vector;
                    Apply(new(InputChangeKind.Press, Key.MouseLeft));
                }
                touches.Add(new(change.Id, change.Vector, default, TouchPhase.Began));
                break;
            case InputChangeKind.TouchMoved or InputChangeKind.TouchEnded or InputChangeKind.TouchCanceled:
                MoveTouch(change);
                break;
        }
    }

    static void Go(Vector2 way, Vector2 place)
    {
        if (place != LastPointer)
            (isClicked ? pathAfterClick : path).Add(place);
        LastPointer = place;
        if (isClicked)
            motionAfterClick += way;
        else
            (motion, PointerPosition) = (motion + way, place);
    }

    /// <summary>While the mouse only rotates, clicks have no position.</summary>
    static bool IsPointing(Key button) => !cursorLocked && !cursorHeld && IsMouseButton(button);

    static bool IsMouseButton(Key key) => key is >= Key.MouseLeft and <= Key.MouseForward;

    static void RestTouches()
    {
        for (int i = touches.Count - 1; i >= 0; i--)
        {
            if (IsLifted(touches[i]))
                touches.RemoveAt(i);
            else
                touches[i] = touches[i] with { Phase = TouchPhase.Stationary, Delta = default };
        }
    }

    static bool IsLifted(Touch touch) => touch.Phase is TouchPhase.Ended or TouchPhase.Canceled;

    static void MoveTouch(InputChange change)
    {
        // Some systems reuse the id of a finger that was lifted in this frame.
        int first = touches.FindIndex(static touch => !IsLifted(touch)),
            index = touches.FindIndex(touch => touch.Id == change.Id && !IsLifted(touch));
        if (index < 0)
            return;
        var before = touches[index];
        var phase = change.Kind switch
        {
            InputChangeKind.TouchEnded => TouchPhase.Ended,
            InputChangeKind.TouchCanceled => TouchPhase.Canceled,
            _ => before.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
        };
        touches[index] = new(change.Id, change.Vector, before.Delta + change.Vector - before.Position, phase);
        if (index > first)
            return;
        Go(change.Vector - LastPointer, change.Vector);
        if (phase is TouchPhase.Ended or TouchPhase.Canceled)
            Apply(new(InputChangeKind.Release, Key.MouseLeft));
    }

    static float Direction(Key more, Key alsoMore, Key less, Key alsoLess, GamepadAxis stick)
    {
        float keys = (IsHeld(more) || IsHeld(alsoMore) ? 1 : 0) - (IsHeld(less) || IsHeld(alsoLess) ? 1 : 0);
        return keys != 0 ? keys : MathF.Abs(gamepad[(int)stick]) > StickRest ? gamepad[(int)stick] : 0;
    }

    /// <summary>The value of an axis, with and without smoothing.</summary>
    sealed class Axis(Func<float> read, Axis.Kind kind)
    {
        /// <summary>Seconds over which a mouse movement is spread. The total movement stays the same.</summary>
        const float SpreadTime = 0.02f;

        /// <summary>Units per second at which a direction follows the keys.</summary>
        const float FollowSpeed = 3;

        float owed;

        internal enum Kind { Movement, Direction }

        internal float Raw { get; private set; }

        internal float Smooth { get; private set; }

        internal void Reset() => owed = Raw = Smooth = 0;

        internal void ForgetMovement()
        {
            if (kind == Kind.Movement)
                Reset();
        }

        internal void Step(float seconds)
        {
            Raw = read();
            if (kind == Kind.Movement)
            {
                owed += Raw;
                Smooth = MathF.Abs(owed) < 1e-4f ? owed : owed * (1 - MathF.Exp(-seconds / SpreadTime));
                owed -= Smooth;
                return;
            }
            if (Raw * Smooth < 0)
                Smooth = 0;
            Smooth += Math.Clamp(Raw - Smooth, -FollowSpeed * seconds, FollowSpeed * seconds);
        }
    }
}
