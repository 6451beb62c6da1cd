using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Converts the device events since the last frame into pointer events, in the same order.</summary>
static class Pointers
{
    const double DoubleClickTime = 0.35;

    /// <summary>The element that was pressed last. It may belong to a session that has ended.</summary>
    static readonly WeakReference<SceneObject?> lastPressed = new(null);

    static readonly Pointer mouse = new(-1);
    static readonly List<Pointer> fingers = [];

    /// <summary>Whether touch was used after the mouse. If so, the mouse hovers over nothing until it moves.</summary>
    static bool fingersLast;

    static (Vector2 Position, double Time, int Frame, bool IsOnElement) lastPress;

    /// <summary>
    /// Pixels that a pressed pointer can move before it starts to drag. On high-resolution displays, hands move it by more pixels.
    /// </summary>
    internal static float DragThreshold => 8 * Screen.Scale;

    /// <summary>The next press is no double click.</summary>
    internal static void ForgetPress() => lastPress = default;

    internal static void Step()
    {
        var changes = Input.Changes;
        // At low frame rates, players type and click within one frame. What they typed before the click belongs to the previous field.
        int typed = Math.Max(0, changes.FindIndex(static change =>
            change.Kind == InputChangeKind.TouchBegan || change.Kind == InputChangeKind.Press && ButtonOf(change.Key) is not null));
        var former = typed > 0 ? InputField.Active : null;
        former?.Type(changes, 0, typed);
        Follow();
        var field = InputField.Active;
        // Text input also works with a locked cursor. After the Tab key, it continues in the next field.
        int tab = Interface.KeyboardNavigation
            ? changes.FindLastIndex(static change => change is { Kind: InputChangeKind.Press, Key: Key.Tab })
            : -1;
        field?.Type(changes, typed, tab < typed ? changes.Count : tab);
        KeyboardNavigator.Step(changes, field ?? former);
        if (tab >= typed && field is not null)
            InputField.Active?.Type(changes, tab + 1, changes.Count);
    }

    static void Follow()
    {
        if (Input.CursorLocked)
        {
            mouse.Cancel();
            foreach (var finger in fingers)
                finger.Cancel();
            fingers.Clear();
            return;
        }
        foreach (var change in Input.Changes)
        {
            Take(change);
            // A click can lock the cursor. The other events are then ignored.
            if (Input.CursorLocked)
                return;
        }
        if (fingersLast)
            mouse.Cancel();
        else
            mouse.MoveTo(Input.LastPointer);
    }

    static void Take(InputChange change)
    {
        if (change.Kind is InputChangeKind.Move or InputChangeKind.Motion or InputChangeKind.TouchBegan)
            fingersLast = change.Kind == InputChangeKind.TouchBegan;
        switch (change.Kind)
        {
            case InputChangeKind.Move:
                mouse.Position = change.Vector;
                break;
            case InputChangeKind.Motion when !Input.CursorHeld:
                mouse.Position = Vector2.Clamp(mouse.Position + change.Vector, default, new(Screen.Width - 1, Screen.Height - 1));
                break;
            case InputChangeKind.Press when ButtonOf(change.Key) is { } button && !change.Repeat:
                mouse.Press(button);
                break;
            case InputChangeKind.Release when ButtonOf(change.Key) is { } button:
                mouse.Release(button, drops: true);
                break;
            case InputChangeKind.Wheel:
                mouse.Scroll(change.Vector);
                break;
            case InputChangeKind.TouchBegan:
                var began = new Pointer(change.Id) { Position = change.Vector };
                fingers.Add(began);
                began.Press(PointerButton.Left);
                break;
            case InputChangeKind.TouchMoved or InputChangeKind.TouchEnded or InputChangeKind.TouchCanceled:
                int index = fingers.FindIndex(finger => finger.Id == change.Id);
                if (index < 0)
                    break;
                var moved = fingers[index];
                moved.MoveTo(change.Vector);
                if (change.Kind == InputChangeKind.TouchMoved)
                    break;
                if (change.Kind == InputChangeKind.TouchEnded)
                    moved.Release(PointerButton.Left, drops: true);
                // A lifted finger is no longer over anything.
                moved.Cancel();
                fingers.Remove(moved);
                break;
        }
    }

    /// <summary>
    /// Whether a press belongs to a double click whose first click has removed or covered the pressed element. The player hasn't aimed at
    /// what is there now. In slow frames, both clicks were made before it became visible.
    /// </summary>
    static bool IsOutdated(Vector2 position)
    {
        bool isRepeated = (Time.Real - lastPress.Time < DoubleClickTime || Time.Frame <= lastPress.Frame + 1)
            && Vector2.Distance(position, lastPress.Position) < DragThreshold;
        return isRepeated && lastPress.IsOnElement
            && !(lastPressed.TryGetTarget(out var pressed) && ReferenceEquals(FindElement(Interface.Pick(lastPress.Position)), pressed));
    }

    static SceneObject? FindElement(SceneObject? under) =>
        Interface.FindHandler<IPointerDown>(under) ?? Interface.FindHandler<IPointerClick>(under);

    static PointerButton? ButtonOf(Key key) => key switch
    {
        Key.MouseLeft => PointerButton.Left,
        Key.MouseRight => PointerButton.Right,
        Key.MouseMiddle => PointerButton.Middle,
        _ => null,
    };

    /// <summary>The mouse or a finger.</summary>
    sealed class Pointer(int id)
    {
        readonly PointerEvent[] buttons =
        [
            new() { Id = id, Button = PointerButton.Left },
            new() { Id = id, Button = PointerButton.Right },
            new() { Id = id, Button = PointerButton.Middle },
        ];

        /// <summary>Objects that were notified that the pointer has entered them, innermost first.</summary>
        readonly List<SceneObject> entered = [], now = [];

        readonly PointerEvent hover = new() { Id = id };
        SceneObject? under;
        Vector2 pickedAt;
        int pickedVersion = -1;

        internal int Id => id;

        internal Vector2 Position { get; set; }

        internal void MoveTo(Vector2 position)
        {
            Position = position;
            if (pickedAt != position || pickedVersion != Interface.Placement)
            {
                (pickedAt, pickedVersion) = (position, Interface.Placement);
                Hover(Interface.Pick(position));
            }
            foreach (var e in buttons)
                Drag(e);
        }

        internal void Press(PointerButton button)
        {
            MoveTo(Position);
            bool isOutdated = IsOutdated(Position);
            if (under is not null || isOutdated)
                Interface.PressedIn = Time.Frame;
            if (isOutdated)
                return;
            var element = FindElement(under);
            lastPressed.SetTarget(element);
            lastPress = (Position, Time.Real, Time.Frame, element is not null);
            var e = Prepare(buttons[(int)button]);
            bool isRepeated = Time.Real - e.PressTime < DoubleClickTime && Vector2.Distance(Position, e.PressPosition) < DragThreshold;
            e.ClickCount = isRepeated ? e.ClickCount + 1 : 1;
            e.PressPosition = Position;
            e.IsDragging = false;
            e.PressTime = Time.Real;
            if (!ReferenceEquals(Interface.FindHandler<ISelect>(under), Interface.Selected))
                Interface.Selected = null;
            e.ClickTarget = Interface.FindHandler<IPointerClick>(under);
            e.Dragged = Interface.FindHandler<IDrag>(under);
            e.Pressed = Interface.FindHandler<IPointerDown>(under) ?? Interface.FindHandler<IPointerUp>(under);
            Interface.Raise<IPointerDown>(under, e);
        }

        internal void Release(PointerButton button, bool drops)
        {
            if (drops)
                MoveTo(Position);
            var e = Prepare(buttons[(int)button]);
            // Builders drag the same handle several times in a row, and it's a new one each time.
            if (Vector2.Distance(Position, e.PressPosition) >= DragThreshold)
                ForgetPress();
            var (pressed, clicked, dragged) = (e.Pressed.OrNull(), e.ClickTarget.OrNull(), e.Dragged.OrNull());
            if (pressed is not null)
                Interface.RaiseOn<IPointerUp>(pressed, e);
            if (drops && clicked is not null && ReferenceEquals(Interface.FindHandler<IPointerClick>(under), clicked))
                Interface.RaiseOn<IPointerClick>(clicked, e);
            if (e.IsDragging && dragged is not null)
            {
                if (drops)
                    Interface.Raise<IDrop>(under, e);
                if (dragged.OrNull() is not null)
                    Interface.RaiseOn<IEndDrag>(dragged, e);
            }
            // Don't keep references to objects that may be destroyed later.
            (e.Pressed, e.ClickTarget, e.Dragged, e.Under, e.IsDragging) = (null, null, null, null, false);
        }

        internal void Scroll(Vector2 notches)
        {
            MoveTo(Position);
            var e = Prepare(hover);
            e.Wheel = notches;
            Interface.Raise<IScroll>(under, e);
            e.Wheel = default;
        }

        /// <summary>Releases everything without a click or a drop.</summary>
        internal void Cancel()
        {
            foreach (var e in buttons)
                if (e.Pressed is not null || e.Dragged is not null || e.ClickTarget is not null)
                    Release(e.Button, drops: false);
            Hover(null);
            pickedVersion = -1;
        }

        PointerEvent Prepare(PointerEvent e)
        {
            e.Delta = Position - e.Position;
            e.Position = Position;
            e.Under = under;
            return e;
        }

        void Drag(PointerEvent e)
        {
            if (e.Dragged is null || Position == e.Position && !e.IsDragging)
                return;
            if (e.Dragged.OrNull() is not { IsActive: true } dragged)
            {
                e.Dragged = null;
                return;
            }
            if (!e.IsDragging)
            {
                if (Vector2.Distance(Position, e.PressPosition) < DragThreshold)
                    return;
                // Many players click while the mouse is still moving.
                if (this == mouse && dragged.Get<ScrollView>() is { CanMove: false })
                {
                    e.Dragged = null;
                    return;
                }
                Prepare(e);
                e.IsDragging = true;
                Interface.RaiseOn<IBeginDrag>(dragged, e);
                // Another object that was pressed (such as a button in a list that now scrolls) is released, but not clicked.
                if (!ReferenceEquals(e.Pressed, dragged) && e.Pressed is not null)
                {
                    if (e.Pressed.OrNull() is { } pressed)
                        Interface.RaiseOn<IPointerUp>(pressed, e);
                    e.Pressed = null;
                }
                if (!ReferenceEquals(e.ClickTarget, dragged))
                    e.ClickTarget = null;
            }
            else if (Position == e.Position)
            {
                return;
            }
            else
            {
                Prepare(e);
            }
            if (dragged.OrNull() is not null)
                Interface.RaiseOn<IDrag>(dragged, e);
        }

        void Hover(SceneObject? target)
        {
            if (ReferenceEquals(target, under))
                return;
            under = target;
            now.Clear();
            for (var place = target; place is not null; place = place.Parent)
                now.Add(place);
            var e = Prepare(hover);
            for (int i = 0; i < entered.Count; i++)
            {
                var place = entered[i];
                if (now.Contains(place))
                    continue;
                entered.RemoveAt(i--);
                if (!place.IsDestroyed)
                    Interface.RaiseOn<IPointerExit>(place, e);
            }
            for (int i = 0; i < now.Count; i++)
            {
                if (entered.Contains(now[i]))
                    continue;
                entered.Insert(Math.Min(i, entered.Count), now[i]);
                Interface.RaiseOn<IPointerEnter>(now[i], e);
            }
        }
    }
}
