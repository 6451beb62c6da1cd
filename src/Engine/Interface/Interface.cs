using System.Numerics;

namespace Pavuro.Engine;

/// <summary>The interface above the world: layouts, drawing and pointer events of all canvases.</summary>
public static class Interface
{
    /// <summary>Maximum number of layouts in one pass, in case some keep changing each other.</summary>
    const int MaxLayouts = 100_000;

    /// <summary>If more graphics have changed, everything is drawn again.</summary>
    internal const int MaxRepainted = 60;

    static readonly List<Rect> waiting = [];
    static SceneObject? selected;

    static Interface()
    {
        Loop.PointerStep += Pointers.Step;
        Loop.LayoutStep += Step;
        GraphicsDevice.Overlay += InterfacePainter.Paint;
        SceneObject.HierarchyChanged += parent =>
        {
            if (parent.rect is not { } rect)
                return;
            if (rect.layout is not null)
                rect.Invalidate();
            Redraw();
        };
    }

    /// <summary>Incremented with every change that can be seen or touched.</summary>
    internal static int Version { get; private set; }

    /// <summary>Incremented when an element was added, removed or clipped differently.</summary>
    internal static int Arrangement { get; private set; }

    /// <summary>Also incremented when an element has moved, but not when only its appearance has changed.</summary>
    internal static int Placement { get; private set; }

    /// <summary>
    /// The graphics whose appearance has changed since the last frame. Contains at most one more than <see cref="MaxRepainted"/>.
    /// </summary>
    internal static List<Graphic> Repainted { get; } = [];

    /// <summary>The object with the keyboard focus, such as a text field. Objects are notified when they get or lose it.</summary>
    public static SceneObject? Selected
    {
        get => selected.OrNull();
        set
        {
            if (ReferenceEquals(selected, value))
                return;
            var before = selected.OrNull();
            selected = value;
            if (before is not null)
                Notify<IDeselect>(before, static handler => handler.OnDeselect());
            if (value is not null && ReferenceEquals(selected, value))
                Notify<ISelect>(value, static handler => handler.OnSelect());
        }
    }

    /// <summary>
    /// Whether Tab and the arrow keys select controls, and Return and the space bar press them. Off while these keys control something in
    /// the world.
    /// </summary>
    public static bool KeyboardNavigation { get; set; }

    /// <summary>Selects the first control in a window for keyboard navigation.</summary>
    public static void ChooseFirst(SceneObject window)
    {
        if (window.GetBelow<Control>() is { } first)
            KeyboardNavigator.Choose(first);
    }

    /// <summary>Must be called when a window opens. If keyboard navigation is in use, it continues in this window.</summary>
    public static void MoveFocusTo(SceneObject window) => KeyboardNavigator.LeadTo(window);

    /// <summary>Whether the keyboard focus is in a window.</summary>
    public static bool IsChosenWithin(SceneObject window)
    {
        for (var place = Selected; place != null; place = place.Parent)
            if (ReferenceEquals(place, window))
                return true;
        return false;
    }

    /// <summary>Whether Escape is needed by a text field with the focus, or by an open list.</summary>
    public static bool TakesEscape => InputField.Active is not null || Dropdown.Opened is not null;

    /// <summary>
    /// Whether the pointer is currently over an element that receives it, or has pressed one in this frame: a quick click may already have
    /// removed that element, and isn't meant for what was behind it. Otherwise always false while the cursor is locked.
    /// </summary>
    public static bool IsPointerOver => PressedIn == Time.Frame || UnderPointer is not null;

    public static SceneObject? UnderPointer => Input.CursorLocked ? null : Pick(Input.PointerPosition);

    /// <summary>The frontmost element at a pixel that receives the pointer.</summary>
    public static SceneObject? Pick(Vector2 pixel)
    {
        Rebuild();
        return DisplayList.Pick(pixel);
    }

    /// <summary>
    /// Finds the nearest object, from this one upward, with an enabled component that handles the event, and calls all such components of
    /// that object. Returns the object, or null if there is none.
    /// </summary>
    public static SceneObject? Raise<T>(SceneObject? from, PointerEvent e) where T : class, IPointerHandler<T>
    {
        var target = FindHandler<T>(from);
        if (target is not null)
            RaiseOn<T>(target, e);
        return target;
    }

    /// <summary>The nearest active object, from this one upward, with an enabled component of this type.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        for (var place = from.OrNull(); place is not null; place = place.Parent)
        {
            if (!place.IsActive)
                continue;
            foreach (var component in place.components)
                if (component is T && component.Enabled && !component.IsDestroyed)
                    return place;
        }
        return null;
    }

    /// <summary>Immediately runs the pending layouts, which otherwise happens at the end of the frame.</summary>
    public static void Rebuild()
    {
        if (waiting.Count == 0)
            return;
        for (int i = 0; i < waiting.Count; i++)
        {
            var rect = waiting[i];
            if (rect.IsDestroyed)
                continue;
            if (i == MaxLayouts)
            {
                Log.Error($"Stopped after {MaxLayouts} layouts: those around {rect.Object} keep changing each other.");
                break;
            }
            try
            {
                rect.LayOut();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, rect);
            }
        }
        waiting.Clear();
    }

    internal static void Redraw()
    {
        Arrangement++;
        Placement++;
        Version++;
        // Everything will be drawn again anyway. And if nothing is ever drawn, this list would keep removed objects and their session in
        // memory.
        ForgetRepainted();
    }

    internal static void ForgetRepainted()
    {
        foreach (var graphic in Repainted)
            graphic.IsRepainted = false;
        Repainted.Clear();
    }

    /// <summary>Like <see cref="Redraw"/>, if only this graphic has moved.</summary>
    internal static void Move(Graphic graphic)
    {
        Placement++;
        Repaint(graphic);
    }

    /// <summary>Like <see cref="Redraw"/>, if nothing has moved and only this graphic's appearance has changed.</summary>
    internal static void Repaint(Graphic graphic)
    {
        Version++;
        if (graphic.IsRepainted || Repainted.Count > MaxRepainted)
            return;
        graphic.IsRepainted = true;
        Repainted.Add(graphic);
    }

    /// <summary>The frame of the last press on an interface element.</summary>
    internal static int PressedIn { get; set; } = -1;

    internal static void AddWaiting(Rect rect) => waiting.Add(rect);

    internal static void RaiseOn<T>(SceneObject target, PointerEvent e) where T : class, IPointerHandler<T>
    {
        // A handler may add or remove components. New ones are called, too, as in the next frame.
        for (int i = 0; i < target.components.Count; i++)
        {
            if (target.components[i] is not T handler || !target.components[i].IsActiveAndEnabled)
                continue;
            try
            {
                T.Call(handler, e);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, target.components[i]);
            }
        }
    }

    static void Notify<T>(SceneObject target, Action<T> call) where T : class
    {
        for (int i = 0; i < target.components.Count; i++)
        {
            if (target.components[i] is not T handler || !target.components[i].Enabled)
                continue;
            try
            {
                call(handler);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, target.components[i]);
            }
        }
    }

    static void Step()
    {
        foreach (var canvas in Canvas.All)
            canvas.KeepScreen();
        ColorFades.Step(Time.RealDelta);
        Rebuild();
    }
}
