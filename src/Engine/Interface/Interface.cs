using System.Numerics;

namespace Pavuro.Engine;

/// <summary>What lies over the world: layouts, drawing and pointer events of all canvases together.</summary>
public static class Interface
{
    /// <summary>Layouts that keep changing each other are stopped after so many in one go.</summary>
    const int MostLayouts = 100_000;

    /// <summary>When more look otherwise, all is drawn anew.</summary>
    internal const int MostRepainted = 60;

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

    /// <summary>Grows with every change that can be seen or touched.</summary>
    internal static int Version { get; private set; }

    /// <summary>Grows when something came or went, or is cut off elsewhere.</summary>
    internal static int Arrangement { get; private set; }

    /// <summary>Grows also when something lies elsewhere; not with what only looks different.</summary>
    internal static int Placement { get; private set; }

    /// <summary>What has changed its looks since the last picture, and one more than <see cref="MostRepainted"/> at most.</summary>
    internal static List<Graphic> Repainted { get; } = [];

    /// <summary>The one thing that has the keyboard, such as a text field. It and others are told of the change.</summary>
    public static SceneObject? Selected
    {
        get => selected.OrNone();
        set
        {
            if (ReferenceEquals(selected, value))
                return;
            var before = selected.OrNone();
            selected = value;
            if (before is not null)
                Tell<IDeselect>(before, static handler => handler.OnDeselect());
            if (value is not null && ReferenceEquals(selected, value))
                Tell<ISelect>(value, static handler => handler.OnSelect());
        }
    }

    /// <summary>
    /// Tab and the arrows choose among the controls, Return and the space bar press them. Off while these keys steer something in the
    /// world.
    /// </summary>
    public static bool KeysChoose { get; set; }

    /// <summary>The keys go on with the first control there.</summary>
    public static void ChooseFirst(SceneObject window)
    {
        if (window.GetBelow<Control>() is { } first)
            KeyPointer.Choose(first);
    }

    /// <summary>A window opens: the keys go on in it when they are in use.</summary>
    public static void LeadKeysTo(SceneObject window) => KeyPointer.LeadTo(window);

    /// <summary>Whether the keys, or what is written, go to something there.</summary>
    public static bool IsChosenWithin(SceneObject window)
    {
        for (var place = Selected; place != null; place = place.Parent)
            if (ReferenceEquals(place, window))
                return true;
        return false;
    }

    /// <summary>Escape belongs to a field that is being written in, or to an open list.</summary>
    public static bool TakesEscape => InputField.Active is not null || Dropdown.Opened is not null;

    /// <summary>
    /// Whether the pointer is over something that catches it, at this very moment, or has pressed such a thing in this frame: a quick click
    /// may have taken that away already, and isn't meant for what lay behind. Otherwise never while the cursor is locked.
    /// </summary>
    public static bool IsPointerOver => PressedIn == Time.Frame || UnderPointer is not null;

    public static SceneObject? UnderPointer => Input.CursorLocked ? null : Pick(Input.PointerPosition);

    /// <summary>The frontmost thing at a pixel that catches the pointer.</summary>
    public static SceneObject? Pick(Vector2 pixel)
    {
        Rebuild();
        return DisplayList.Pick(pixel);
    }

    /// <summary>
    /// Calls the nearest enabled component, on the object or above, that handles the event; all such components of that object are called.
    /// Returns the object; null when nobody handles it.
    /// </summary>
    public static SceneObject? Raise<T>(SceneObject? from, PointerEvent e) where T : class, IPointerHandler<T>
    {
        var target = FindHandler<T>(from);
        if (target is not null)
            RaiseOn<T>(target, e);
        return target;
    }

    /// <summary>The nearest active object, from this one upwards, with an enabled component of that kind.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        for (var place = from.OrNone(); place is not null; place = place.Parent)
        {
            if (!place.IsActive)
                continue;
            foreach (var component in place.components)
                if (component is T && component.Enabled && !component.IsGone)
                    return place;
        }
        return null;
    }

    /// <summary>Runs the layouts that wait, which otherwise happens at the end of the frame.</summary>
    public static void Rebuild()
    {
        if (waiting.Count == 0)
            return;
        for (int i = 0; i < waiting.Count; i++)
        {
            var rect = waiting[i];
            if (rect.IsGone)
                continue;
            if (i == MostLayouts)
            {
                Log.Error($"The layouts around {rect.Object} don't come to rest.");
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
        // All is drawn anew anyhow, and what has gone isn't held on to, with its whole session, where nothing is drawn.
        ForgetRepainted();
    }

    internal static void ForgetRepainted()
    {
        foreach (var graphic in Repainted)
            graphic.IsRepainted = false;
        Repainted.Clear();
    }

    /// <summary>As <see cref="Redraw"/>, where only this lies elsewhere.</summary>
    internal static void Move(Graphic graphic)
    {
        Placement++;
        Repaint(graphic);
    }

    /// <summary>As <see cref="Redraw"/>, where everything stays in its place and only this looks otherwise.</summary>
    internal static void Repaint(Graphic graphic)
    {
        Version++;
        if (graphic.IsRepainted || Repainted.Count > MostRepainted)
            return;
        graphic.IsRepainted = true;
        Repainted.Add(graphic);
    }

    /// <summary>The frame of the last press that met something here.</summary>
    internal static int PressedIn { get; set; } = -1;

    internal static void AddWaiting(Rect rect) => waiting.Add(rect);

    internal static void RaiseOn<T>(SceneObject target, PointerEvent e) where T : class, IPointerHandler<T>
    {
        // A handler may add or remove components; those that come are called too, as they'd be in the next frame.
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

    static void Tell<T>(SceneObject target, Action<T> call) where T : class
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
        Fades.Step(Time.RealDelta);
        Rebuild();
    }
}
