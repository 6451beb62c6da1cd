using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Keyboard navigation: Tab and the arrow keys move from control to control, Return and the space bar press them. Every control that can be
/// clicked can be selected.
/// </summary>
static class KeyboardNavigator
{
    /// <summary>The distance between a control and the ring around it, in units.</summary>
    const float RingGap = 6, RingWidth = 3;

    /// <summary>The weight of a distance across the direction of movement, compared with one along it.</summary>
    const float SidewaysWeight = 3;

    /// <summary>For each window, the control that was selected when it opened, and the ancestors of that control.</summary>
    static readonly Dictionary<SceneObject, (Control Control, SceneObject[] Surroundings)> origins = [];

    /// <summary>The ancestors of the selected control.</summary>
    static SceneObject[] surroundings = [];

    static Control? held;

    /// <summary>The last key that was pressed for navigation. Keys that were pressed before, such as to walk, may still repeat.</summary>
    static Key pressed;

    /// <summary>The slider that an arrow key is moving.</summary>
    static Slider? moving;

    static SceneObject? ring;

    /// <summary>A window that has just opened. Its controls can't be reached until it is laid out.</summary>
    static SceneObject? opening;

    static bool inUse;

    static Control? Chosen => Interface.Selected?.Get<Control>();

    /// <param name="field">The field that had the keyboard focus when the keys were pressed.</param>
    internal static void Step(List<InputChange> changes, InputField? field)
    {
        if (!Interface.KeyboardNavigation || Input.CursorLocked)
        {
            if (ring is not null)
                Choose(null);
            // The key may be released while it controls something else.
            held.OrNull()?.ShowPress(false);
            ReleaseSlider();
            // The objects may be the last references to a session that has ended.
            (inUse, opening, held, pressed, surroundings) = (false, null, null, Key.None, []);
            origins.Clear();
            return;
        }
        foreach (var change in changes)
        {
            if (change.Kind == InputChangeKind.Press && (!change.Repeat || change.Key == pressed))
                Press(change.Key, change.Shift, field);
            else if (change.Kind == InputChangeKind.Release)
                Release(change.Key);
        }
        if (opening is { } window && (window.IsDestroyed || FirstWithin(window, Reachable()) is not null))
        {
            opening = null;
            if (inUse && !window.IsDestroyed)
                Choose(FirstWithin(window, Reachable()));
        }
        // After a window or list was closed, or a text was entered, continue with the nearest control.
        if (inUse && !IsChosenReachable())
            Choose(Nearest(field, changes.Exists(change => change is { Kind: InputChangeKind.Press, Key: Key.Escape })));
        if (ring.OrNull() is not null && !ReferenceEquals(ring!.Parent, Interface.Selected))
            HideRing();
    }

    static void Press(Key key, bool back, InputField? field)
    {
        pressed = key;
        // In other programs, these keys show the last message, move the caret or complete a name. The rest of the message must not press
        // buttons. Players who have selected the field with such a key can also leave it.
        if (!inUse && field is { StaysAfterReturn: true } && key is Key.Tab or Key.Up or Key.Down)
            return;
        // Other keys may lead away from the slider.
        if (key is not (Key.Left or Key.Right))
            ReleaseSlider();
        switch (key)
        {
            case Key.MouseLeft or Key.MouseRight or Key.MouseMiddle:
                inUse = false;
                break;
            case Key.Escape:
                Dropdown.Opened?.Close();
                break;
            case Key.Tab:
                Go(back ? -1 : 1);
                break;
            case Key.Up or Key.Down when field is not { MultiLine: true }:
                Go(new Vector2(0, key == Key.Up ? 1 : -1));
                break;
            case Key.Left or Key.Right when field is null:
                int direction = key == Key.Left ? -1 : 1;
                if (Chosen is Slider slider)
                    (moving = slider).Nudge(direction);
                else
                    Go(new Vector2(direction, 0));
                break;
            case Key.Return or Key.KeypadEnter or Key.Space when field is null && held is null:
                held = Chosen ?? (key == Key.Space ? null : Reachable().Find(control => control is Button { IsMain: true }));
                held?.ShowPress(true);
                break;
        }
    }

    static void Release(Key key)
    {
        if (key is Key.Left or Key.Right)
            ReleaseSlider();
        if (key is not (Key.Return or Key.KeypadEnter or Key.Space) || held is not { } control)
            return;
        held = null;
        if (control.IsDestroyed)
            return;
        control.ShowPress(false);
        // The key may have opened a text field instead.
        if (control is ClickControl clicked && IsReachable(control) && Chosen is not InputField)
            clicked.Act();
    }

    static void ReleaseSlider()
    {
        var moved = moving.OrNull();
        moving = null;
        moved?.Release();
    }

    /// <summary>Selects the next or previous control, in the order in which they were created.</summary>
    static void Go(int step)
    {
        var controls = Reachable();
        if (controls.Count == 0)
            return;
        int place = Chosen is { } chosen ? controls.IndexOf(chosen) : -1;
        Choose(place < 0 ? First() : controls[(place + step + controls.Count) % controls.Count]);
    }

    /// <summary>Selects the nearest control in a direction.</summary>
    static void Go(Vector2 direction)
    {
        if (Chosen is not { } chosen)
        {
            Choose(First());
            return;
        }
        var from = MiddleOf(chosen.Rect);
        Control? best = null;
        float shortest = float.MaxValue;
        foreach (var control in Reachable())
        {
            var way = MiddleOf(control.Rect) - from;
            float along = Vector2.Dot(way, direction), sideways = (way - along * direction).Length(),
                distance = along + SidewaysWeight * sideways;
            if (along < 1 || distance >= shortest || IsInAnother(control, chosen))
                continue;
            // Buttons at the bottom of a card are below its middle, not beside it.
            if (sideways > along && IsWithin(control.Object, chosen.Object))
                continue;
            (best, shortest) = (control, distance);
        }
        Choose(best ?? chosen);
    }

    /// <summary>Controls inside another control are reached from there.</summary>
    static bool IsInAnother(Control control, Control chosen) => control.Object.Parent?.GetAbove<Control>() is { } outer
        && !ReferenceEquals(outer, chosen) && !ReferenceEquals(outer, chosen.Object.Parent?.GetAbove<Control>());

    static Control? First() => FirstOf(Reachable());

    static Control? FirstOf(List<Control> controls) =>
        controls.Find(control => control is Button { IsMain: true }) ?? (controls.Count > 0 ? controls[0] : null);

    /// <param name="written">A field that must not get the focus again immediately.</param>
    /// <param name="escapes">Whether the player is leaving the fields. Otherwise, Escape would lead from one to the other forever.</param>
    static Control? Nearest(InputField? written, bool escapes)
    {
        var controls = Reachable();
        controls.RemoveAll(control => ReferenceEquals(control, written) || escapes && written is not null && control is InputField);
        return Nearest(surroundings, controls) ?? FirstOf(controls);
    }

    /// <summary>
    /// A control near the previous one, or near the one from which its window was opened. The latter may be in a closed window, too.
    /// </summary>
    static Control? Nearest(SceneObject[] surroundings, List<Control> controls)
    {
        foreach (var place in surroundings)
        {
            if (!place.IsDestroyed && FirstWithin(place, controls) is { } near)
                return near;
            if (origins.Remove(place, out var origin))
                return controls.Contains(origin.Control) ? origin.Control : Nearest(origin.Surroundings, controls);
        }
        return null;
    }

    static Control? FirstWithin(SceneObject place, List<Control> controls) =>
        FirstOf(controls.FindAll(control => IsWithin(control.Object, place)));

    /// <summary>If the keyboard is in use, selects a control in the new window, even if those behind it can still be reached.</summary>
    internal static void LeadTo(SceneObject window)
    {
        opening = inUse ? window : null;
        if (inUse && Chosen is { } chosen)
            origins[window] = (chosen, SurroundingsOf(chosen));
    }

    /// <summary>From the inside out.</summary>
    static SceneObject[] SurroundingsOf(Control control)
    {
        var all = new List<SceneObject>();
        for (var place = control.Object.Parent; place is not null; place = place.Parent)
            all.Add(place);
        return [.. all];
    }

    static bool IsWithin(SceneObject thing, SceneObject outer)
    {
        for (var place = thing; place is not null; place = place.Parent)
            if (ReferenceEquals(place, outer))
                return true;
        return false;
    }

    internal static void Choose(Control? control)
    {
        inUse = control is not null;
        HideRing();
        Interface.Selected = control?.Object;
        surroundings = control is null ? [] : SurroundingsOf(control);
        if (control is null)
            return;
        var list = control.Object.GetAbove<ScrollView>();
        list?.Reveal(control.Rect);
        // Text fields show the focus themselves.
        if (control is InputField)
            return;
        // A list would clip a ring around its entries.
        float gap = list is null ? RingGap : 0;
        var shape = new Picture("Chosen")
        {
            Anchor = Anchor.Fill, Margins = -gap, KeepAspect = false,
            Color = Color.Clear, BorderWidth = RingWidth, EdgeColor = Look.Accent, Radius = (control.Get<Image>()?.Radius ?? 0) + gap,
        };
        control.Object.Children.Add(shape);
        ring = shape;
    }

    static void HideRing()
    {
        ring.OrNull()?.Destroy();
        ring = null;
    }

    static List<Control> Reachable()
    {
        var controls = new List<Control>();
        foreach (var canvas in Canvas.All)
            canvas.Object.CollectBelow(controls);
        controls.RemoveAll(control => !IsReachable(control));
        return controls;
    }

    static bool IsReachable(Control control)
    {
        if (control is ScrollBar || control.IsForPointerOnly || !control.IsActiveAndEnabled || !control.IsInteractable)
            return false;
        if (IsUnder(control.Object, MiddleOf(control.Rect)))
            return true;
        // Scrolled out of view: selecting it scrolls back to it.
        return control.Object.GetAbove<ScrollView>() is { IsActiveAndEnabled: true } list && IsUnder(list.Object, MiddleOf(list.Rect));
    }

    static bool IsChosenReachable()
    {
        if (Chosen is not { } chosen)
            return false;
        if (IsReachable(chosen))
            return true;
        // It may only have moved, because something next to it was added or removed.
        Interface.Rebuild();
        return IsReachable(chosen);
    }

    static bool IsUnder(SceneObject thing, Vector2 pixel) => Interface.Pick(pixel) is { } front && IsWithin(front, thing);

    static Vector2 MiddleOf(Rect rect) => rect.ToScreen((rect.Min + rect.Max) / 2);
}
