using System.Numerics;
using System.Text;

namespace Pavuro.Engine;

/// <summary>
/// Keyboard, mouse, touch and gamepad as they stand in this frame. The window feeds what happens; tests and the stage feed the same way.
/// What is fed shows from the next frame on, and a key that goes down and up between two frames still counts as pressed in one.
/// </summary>
public static class Input
{
    /// <summary>Units of the axes "Mouse X" and "Mouse Y" for a pixel of movement.</summary>
    public const float UnitsPerPixel = 0.2f;

    /// <summary>Units of the axis "Mouse ScrollWheel" for a notch.</summary>
    public const float UnitsPerNotch = 0.1f;

    const int KeyCount = 560;

    /// <summary>So far from the middle a stick may rest.</summary>
    const float StickRest = 0.2f;

    static readonly Dictionary<string, Axis> axes = new()
    {
        ["Mouse X"] = new(() => motion.X * UnitsPerPixel, Axis.Kind.Movement),
        ["Mouse Y"] = new(() => motion.Y * UnitsPerPixel, Axis.Kind.Movement),
        ["Mouse ScrollWheel"] = new(() => wheel.Y * UnitsPerNotch, Axis.Kind.Movement),
        ["Horizontal"] = new(() => Direction(Key.D, Key.Right, Key.A, Key.Left, GamepadAxis.LeftX), Axis.Kind.Direction),
        ["Vertical"] = new(() => Direction(Key.W, Key.Up, Key.S, Key.Down, GamepadAxis.LeftY), Axis.Kind.Direction),
    };

    static readonly bool[] held = new bool[KeyCount];
    static readonly byte[] presses = new byte[KeyCount], releases = new byte[KeyCount];
    static readonly float[] gamepad = new float[Enum.GetValues<GamepadAxis>().Length];
    static readonly List<Touch> touches = [];
    static readonly StringBuilder typed = new();
    static List<InputChange> waiting = [], changes = [];
    static Vector2 motion, wheel;

    /// <summary>How far the pointer has gone since it was clicked in this frame.</summary>
    static Vector2 wayOn;

    static bool isClicked, cursorVisible = true, cursorLocked, cursorHeld, keepsCursorHeld, captured, textInput;
    static string clipboard = "";

    static Input() => Loop.InputStep += BeginFrame;

    /// <summary>The window, if there is one.</summary>
    public static IInputHost? Host { get; set; }

    /// <summary>
    /// In pixels from the lower left; goes on following the mouse while the cursor is hidden, and rests while it is locked or held. In a
    /// frame with a click it is where that was, and goes on in the next: where frames take long, the mouse is far away by then.
    /// </summary>
    public static Vector2 PointerPosition { get; private set; }

    /// <summary>Where the pointer has come to, whatever was clicked on the way.</summary>
    internal static Vector2 LastPointer { get; private set; }

    /// <summary>Movement of the mouse in this frame, in pixels, up being positive.</summary>
    public static Vector2 PointerMotion => motion;

    /// <summary>Notches turned in this frame; up and right are positive.</summary>
    public static Vector2 Wheel => wheel;

    /// <summary>Characters typed in this frame; the Return key counts as "\n", Backspace as "\b".</summary>
    public static string Typed { get; private set; } = "";

    public static IReadOnlyList<Touch> Touches => touches;

    public static bool HasFocus { get; private set; } = true;

    /// <summary>The window gained or lost the focus.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>The cursor was locked or freed, by code or from outside.</summary>
    public static event Action<bool>? CursorLockChanged;

    /// <summary>Everything that happened to the devices since the last frame, in order.</summary>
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

    /// <summary>Locked: the mouse only turns and the interface doesn't react.</summary>
    public static bool CursorLocked
    {
        get => cursorLocked;
        set => SetCursorLocked(value, notify: true);
    }

    /// <summary>Where the locked cursor will come free; otherwise that is where it was.</summary>
    public static void PlaceLockedCursor(Vector2 pixel)
    {
        if (cursorLocked)
            PointerPosition = LastPointer = pixel;
    }

    /// <summary>
    /// The mouse only turns something, however far it goes, and the cursor waits where it was. Comes free by itself as soon as nobody says
    /// so any more in every frame.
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

    /// <summary>Whether key presses make text; on while a text field has the focus.</summary>
    public static bool TextInput
    {
        get => textInput;
        set => SetTextInput(value, PointerPosition);
    }

    /// <summary>The letter or sign on a key; null where there is none, or nobody knows the keyboard.</summary>
    public static string? PrintedOn(Key key) => Host?.PrintedOn(key);

    /// <summary>
    /// What was written in this frame after a key that begins the writing: nobody has told these keys yet that they make text.
    /// </summary>
    public static string WrittenAfter(Key key)
    {
        int start = changes.FindIndex(change => change.Kind == InputChangeKind.Press && change.Key == key);
        return start < 0 ? "" : string.Concat(changes.Skip(start + 1)
            .Where(static change => change is { Kind: InputChangeKind.Press, Repeat: false })
            .Select(static change => change.Key == Key.Space ? " " : PrintedOn(change.Key)?.ToLowerInvariant()));
    }

    /// <summary>Went down in this frame.</summary>
    public static bool WentDown(Key key) => presses[(int)key] > 0;

    /// <summary>Is held, or was for a moment since the last frame.</summary>
    public static bool IsHeld(Key key) => held[(int)key] || presses[(int)key] > 0;

    /// <summary>Was released in this frame.</summary>
    public static bool WentUp(Key key) => releases[(int)key] > 0;

    /// <summary>How often the key went down in this frame.</summary>
    public static int PressCount(Key key) => presses[(int)key];

    public static bool AnyKeyWentDown { get; private set; }

    /// <summary>Somebody is there: in this frame something was moved, typed or held, whoever listens to it.</summary>
    public static bool IsUsed => motion != default || wheel != default || Typed.Length > 0 || touches.Count > 0 || AnyKeyWentDown
        || held.AsSpan().Contains(true)
        || gamepad.AsSpan().ContainsAnyExceptInRange(-StickRest, StickRest);

    /// <summary>
    /// "Mouse X", "Mouse Y", "Mouse ScrollWheel", "Horizontal" or "Vertical", without jumps. Mouse axes are movements of one frame.
    /// </summary>
    public static float GetAxis(string name) => Find(name).Smooth;

    /// <summary>The same as the device tells it.</summary>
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

    /// <summary>Turns typing on or off and tells the input method where the caret is.</summary>
    public static void SetTextInput(bool on, Vector2 caret)
    {
        if (on || textInput)
            Host?.SetTextInput(on, caret);
        textInput = on;
    }

    /// <param name="printed">What stands on the key, if that is a letter: "Copy" is where the C is.</param>
    public static void FeedKey(Key key, bool down, bool repeat = false, Key printed = Key.None)
    {
        if ((uint)key < KeyCount && key != Key.None)
            waiting.Add(new(down ? InputChangeKind.Press : InputChangeKind.Release, key, Repeat: repeat, Printed: printed));
    }

    public static void FeedText(string text) => waiting.Add(new(InputChangeKind.Text, Text: text));

    /// <summary>The pointer stands at a pixel, counted from the lower left.</summary>
    public static void FeedPointer(Vector2 position) => waiting.Add(new(InputChangeKind.Move, Vector: position));

    /// <summary>The mouse moved by so many pixels, up being positive; for captured pointers.</summary>
    public static void FeedMotion(Vector2 pixels) => waiting.Add(new(InputChangeKind.Motion, Vector: pixels));

    public static void FeedWheel(Vector2 notches) => waiting.Add(new(InputChangeKind.Wheel, Vector: notches));

    public static void FeedTouch(int id, Vector2 position, TouchPhase phase) => waiting.Add(new(phase switch
    {
        TouchPhase.Began => InputChangeKind.TouchBegan,
        TouchPhase.Ended => InputChangeKind.TouchEnded,
        TouchPhase.Cancelled => InputChangeKind.TouchCancelled,
        _ => InputChangeKind.TouchMoved,
    }, Vector: position, Id: id));

    public static void FeedGamepad(GamepadAxis axis, float value) => gamepad[(int)axis] = value;

    /// <summary>A window in the background holds no keys and no lock.</summary>
    public static void FeedFocus(bool focused)
    {
        if (HasFocus == focused)
            return;
        HasFocus = focused;
        if (!focused)
        {
            ReleaseAll();
            SetCursorLocked(false, notify: true);
        }
        Loop.Tell(FocusChanged, focused);
    }

    /// <summary>Everything let go and forgotten: a clean start between tests.</summary>
    public static void Reset()
    {
        waiting.Clear();
        changes.Clear();
        touches.Clear();
        Array.Clear(held);
        Array.Clear(presses);
        Array.Clear(releases);
        Array.Clear(gamepad);
        (motion, wayOn, wheel, PointerPosition, LastPointer, Typed) = (default, default, default, default, default, "");
        (isClicked, cursorVisible, cursorLocked, captured, textInput, HasFocus, AnyKeyWentDown) =
            (false, true, false, false, false, true, false);
        cursorHeld = keepsCursorHeld = false;
        foreach (var axis in axes.Values)
            axis.Reset();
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
        Host?.ShowCursor(cursorVisible && !cursorLocked && !cursorHeld);
        bool capture = cursorLocked || cursorHeld || !cursorVisible;
        if (capture == captured)
            return;
        captured = capture;
        Host?.CapturePointer(capture, LastPointer);
    }

    /// <summary>The way to where the mouse was clicked turns nobody's view.</summary>
    static void ForgetMotion()
    {
        waiting.RemoveAll(change => change.Kind is InputChangeKind.Move or InputChangeKind.Motion);
        motion = wayOn = default;
        foreach (var axis in axes.Values)
            axis.ForgetMovement();
    }

    static void ReleaseAll()
    {
        // Presses that wait to be seen count too: their keys would hang for ever.
        var down = (bool[])held.Clone();
        foreach (var change in waiting)
            if (change.Kind is InputChangeKind.Press or InputChangeKind.Release)
                down[(int)change.Key] = change.Kind == InputChangeKind.Press;
        for (int key = 0; key < KeyCount; key++)
            if (down[key])
                FeedKey((Key)key, false);
        foreach (var touch in touches)
            FeedTouch(touch.Id, touch.Position, TouchPhase.Cancelled);
    }

    static void BeginFrame()
    {
        SetCursorHeld(keepsCursorHeld);
        keepsCursorHeld = false;
        (changes, waiting) = (waiting, changes);
        waiting.Clear();
        Array.Clear(presses);
        Array.Clear(releases);
        (motion, wayOn, wheel, AnyKeyWentDown) = (wayOn, default, default, false);
        (PointerPosition, isClicked) = (LastPointer, false);
        typed.Clear();
        RestTouches();
        foreach (var change in changes)
            Apply(change);
        Typed = typed.Length == 0 ? "" : typed.ToString();
        foreach (var axis in axes.Values)
            axis.Step(Time.RealDelta);
    }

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
                AnyKeyWentDown = true;
                if (presses[key] < byte.MaxValue)
                    presses[key]++;
                isClicked |= IsPointing(change.Key);
                break;
            case InputChangeKind.Release when held[key]:
                held[key] = false;
                isClicked |= IsPointing(change.Key);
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
                // The first finger does for the world what the mouse does.
                if (touches.Count == 0)
                {
                    PointerPosition = LastPointer = change.Vector;
                    Apply(new(InputChangeKind.Press, Key.MouseLeft));
                }
                touches.Add(new(change.Id, change.Vector, default, TouchPhase.Began));
                break;
            case InputChangeKind.TouchMoved or InputChangeKind.TouchEnded or InputChangeKind.TouchCancelled:
                MoveTouch(change);
                break;
        }
    }

    static void Go(Vector2 way, Vector2 place)
    {
        LastPointer = place;
        if (isClicked)
            wayOn += way;
        else
            (motion, PointerPosition) = (motion + way, place);
    }

    /// <summary>While the mouse only turns, its buttons mean no place.</summary>
    static bool IsPointing(Key button) => !cursorLocked && !cursorHeld && button is >= Key.MouseLeft and <= Key.MouseForward;

    static void RestTouches()
    {
        for (int i = touches.Count - 1; i >= 0; i--)
        {
            if (touches[i].Phase is TouchPhase.Ended or TouchPhase.Cancelled)
                touches.RemoveAt(i);
            else
                touches[i] = touches[i] with { Phase = TouchPhase.Stationary, Delta = default };
        }
    }

    static void MoveTouch(InputChange change)
    {
        int index = touches.FindIndex(touch => touch.Id == change.Id);
        if (index < 0)
            return;
        var before = touches[index];
        var phase = change.Kind switch
        {
            InputChangeKind.TouchEnded => TouchPhase.Ended,
            InputChangeKind.TouchCancelled => TouchPhase.Cancelled,
            _ => before.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
        };
        touches[index] = new(change.Id, change.Vector, before.Delta + change.Vector - before.Position, phase);
        if (index > 0)
            return;
        Go(change.Vector - LastPointer, change.Vector);
        if (phase is TouchPhase.Ended or TouchPhase.Cancelled)
            Apply(new(InputChangeKind.Release, Key.MouseLeft));
    }

    static float Direction(Key more, Key alsoMore, Key less, Key alsoLess, GamepadAxis stick)
    {
        float keys = (IsHeld(more) || IsHeld(alsoMore) ? 1 : 0) - (IsHeld(less) || IsHeld(alsoLess) ? 1 : 0);
        return keys != 0 ? keys : MathF.Abs(gamepad[(int)stick]) > 0.2f ? gamepad[(int)stick] : 0;
    }

    /// <summary>A named value with its smoothed twin.</summary>
    sealed class Axis(Func<float> read, Axis.Kind kind)
    {
        /// <summary>Seconds over which a mouse movement is spread; nothing of it gets lost.</summary>
        const float SpreadTime = 0.02f;

        /// <summary>Units a second with which a direction follows the keys.</summary>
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
