using Pavuro.Client.UI;

namespace Pavuro.Client.RoleScreens;

/// <summary>
/// A row of classes, of which one is selected by dragging, mouse wheel, arrow keys or clicking. If the row is wider than the view, it
/// scrolls to center the selected class as far as possible. Attached beside the scroll view.
/// </summary>
public sealed class SpawnRoleCarousel : Component, IDragInputReciever, IScroll
{
    /// <summary>Tolerance for touchpads that report thirds of a notch, whose sum can be slightly less than 1.</summary>
    const float NotchSlack = 0.01f;

    readonly List<SpawnRoleSelectionElement> elements = [];
    float centeredAt, dragStart, viewWidth, turned;
    bool isDragged;

    /// <summary>Called when another class is selected.</summary>
    public event Action? OnSelected;

    /// <summary>Called when the selected class is clicked.</summary>
    public event Action? OnActivated;

    public required ScrollView View { get; set; }

    /// <summary>The drag events of the view.</summary>
    public required DragInputHandler Drags { get; set; }

    /// <summary>Has a <see cref="SpawnRoleSelectionElement"/>.</summary>
    public required SceneObject ElementTemplate { get; set; }

    public float ElementWidth { get; set; } = 300;

    public float ElementSpacing { get; set; } = 24;

    public int SelectedIndex { get; private set; } = -1;

    public SpawnRoleSelectionElement? Selected => SelectedIndex >= 0 ? elements[SelectedIndex] : null;

    public IReadOnlyList<SpawnRoleSelectionElement> Elements => elements;

    public void Show(List<SpawnRole> roles)
    {
        foreach (var role in roles)
        {
            int index = elements.Count;
            var element = ElementTemplate.Copy(View.Content.Object).Get<SpawnRoleSelectionElement>()!;
            elements.Add(element);
            element.Initialize(role);
            element.Button.Clicked += () => Press(index);
            element.OnChosen += () => Choose(index);
        }
        if (elements.Count == 0)
            return;
        Select(0);
        // Skips the scroll animation.
        centeredAt = Time.Now - 1;
    }

    public void Select(int index)
    {
        Highlight(index);
        centeredAt = Time.Now;
        OnSelected?.Invoke();
    }

    public void OnBeginDrag()
    {
        isDragged = Overhang > 0;
        dragStart = View.HorizontalPosition;
    }

    public void OnDrag()
    {
        if (isDragged)
            Highlight(FindNearest(elements.Count, ElementWidth, ElementSpacing, View.HorizontalPosition, dragStart));
    }

    public void OnEndDrag()
    {
        if (isDragged)
            Select(SelectedIndex);
        isDragged = false;
    }

    /// <summary>Selects the next class for each notch. Touchpads send many events per second with small fractions of a notch.</summary>
    public void OnScroll(PointerEvent e)
    {
        float turn = MathF.Abs(e.Wheel.X) > MathF.Abs(e.Wheel.Y) ? e.Wheel.X : -e.Wheel.Y;
        // Changing the direction discards the previous fraction.
        turned = turn * turned < 0 ? turn : turned + turn;
        int notches = (int)(turned + MathF.CopySign(NotchSlack, turned));
        turned -= notches;
        if (notches != 0 && elements.Count > 0)
            Select(Math.Clamp(SelectedIndex + notches, 0, elements.Count - 1));
    }

    /// <summary>Returns the element that a drag selects. A short drag is sufficient for the next one.</summary>
    /// <param name="position">The scroll position: 0 if the first element is centered, 1 if the last one is.</param>
    /// <param name="start">The scroll position at the start of the drag.</param>
    public static int FindNearest(int count, float width, float spacing, float position, float start)
    {
        if (count < 2)
            return 0;
        float first = width * 0.5f + spacing, last = first + (count - 1) * (width + spacing);
        float place = (first + position * (last - first) - first * 0.5f) / last * (count - 1);
        return (int)MathF.Floor(Math.Clamp(place + (position >= start ? 0.8f : 0.2f), 0, count - 1));
    }

    protected override void OnCreate() => Drags.AddInputReciever(this);

    /// <summary>The difference between the widths of the row and the view.</summary>
    float Overhang => elements.Count * (ElementWidth + ElementSpacing) + ElementSpacing - View.Rect.Size.X;

    protected override void LateUpdate()
    {
        if (elements.Count == 0)
            return;
        FitEdges();
        float position = View.HorizontalPosition;
        if (!isDragged)
        {
            float middle = ElementSpacing + SelectedIndex * (ElementWidth + ElementSpacing) + ElementWidth / 2 - viewWidth / 2;
            float target = Overhang > 0 ? Math.Clamp(middle / Overhang, 0, 1) : 0;
            float seconds = Math.Clamp(Time.Now - centeredAt, 0, 1);
            position = seconds < 1 ? position + (target - position) * TunedFrame.Share(seconds / TunedFrame.Seconds) : target;
            View.HorizontalPosition = position;
        }
        // Only draws the classes in view.
        float left = position * MathF.Max(0, Overhang), right = left + viewWidth, step = ElementWidth + ElementSpacing;
        for (int i = 0; i < elements.Count; i++)
            elements[i].Previewer.Enabled = (i + 1) * step > left && i * step + ElementSpacing < right;
        KeepKeys();
    }

    /// <summary>Keeps the selected class focused, so that the arrow keys continue from there, unless another window is in front.</summary>
    void KeepKeys()
    {
        var middle = Selected!.Object;
        if (FindAbove<IUIStack>() is { } stack && !ReferenceEquals(stack.Peak(), FindAbove<SpawnRoleMenu>()?.Object))
        {
            if (ReferenceEquals(Interface.Selected, middle))
                Interface.Selected = null;
        }
        else if (Interface.Selected == null || Interface.Selected.Get<SpawnRoleSelectionElement>() is not null)
        {
            Interface.Selected = middle;
        }
    }

    /// <summary>Centers the row if it is narrower than the view.</summary>
    void FitEdges()
    {
        float width = View.Rect.Size.X;
        if (width == viewWidth)
            return;
        viewWidth = width;
        View.Content.Get<HorizontalLayout>()!.Padding = new(ElementSpacing + MathF.Max(0, -Overhang / 2), 0);
        View.HorizontalBar!.Object.SetActive(Overhang > 0);
    }

    void Press(int index)
    {
        if (index == SelectedIndex)
            OnActivated?.Invoke();
        else
            Select(index);
    }

    void Choose(int index)
    {
        if (index != SelectedIndex)
            Select(index);
    }

    void Highlight(int index)
    {
        if (index == SelectedIndex)
            return;
        Selected.OrNull()?.SetSelected(false);
        SelectedIndex = index;
        Selected!.SetSelected(true);
    }
}
