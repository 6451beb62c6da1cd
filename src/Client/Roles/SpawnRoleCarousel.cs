using Pavuro.Client.UI;

namespace Pavuro.Client.Roles;

/// <summary>
/// A row of roles of which one is selected. A finger, the wheel, the arrow keys or a click select another one. A row that is wider than the
/// view scrolls, and the one that is selected comes as near to the middle as it can. Sits beside the view that scrolls it.
/// </summary>
public sealed class SpawnRoleCarousel : Component, IDragInputReciever, IScroll
{
    /// <summary>So many of them move at a time.</summary>
    const int Window = 10;

    /// <summary>Thirds of a notch, added up, may lack a little of a whole one.</summary>
    const float NotchSlack = 0.01f;

    readonly List<SpawnRoleSelectionElement> elements = [];
    float centredAt, dragStart, viewWidth, turned;
    bool isDragged;

    /// <summary>Another one is.</summary>
    public event Action? OnSelected;

    /// <summary>The one that is selected was clicked.</summary>
    public event Action? OnActivated;

    public required ScrollView View { get; set; }

    /// <summary>Of the view.</summary>
    public required DragInputHandler Drags { get; set; }

    /// <summary>With a <see cref="SpawnRoleSelectionElement"/>.</summary>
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
        // It needn't come from anywhere.
        centredAt = Time.Now - 1;
    }

    public void Select(int index)
    {
        Highlight(index);
        centredAt = Time.Now;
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

    /// <summary>One for each notch. Touchpads tell of small parts of one, many a second.</summary>
    public void OnScroll(PointerEvent e)
    {
        float turn = MathF.Abs(e.Wheel.X) > MathF.Abs(e.Wheel.Y) ? e.Wheel.X : -e.Wheel.Y;
        // Whoever turns back begins anew.
        turned = turn * turned < 0 ? turn : turned + turn;
        int notches = (int)(turned + MathF.CopySign(NotchSlack, turned));
        turned -= notches;
        if (notches != 0 && elements.Count > 0)
            Select(Math.Clamp(SelectedIndex + notches, 0, elements.Count - 1));
    }

    /// <summary>
    /// Which of several elements a drag means. It needn't come all the way: a short pull is enough for the next one.
    /// </summary>
    /// <param name="position">From 0, with the first in the middle, to 1, with the last.</param>
    /// <param name="start">The same when the drag began.</param>
    public static int FindNearest(int count, float width, float spacing, float position, float start)
    {
        if (count < 2)
            return 0;
        float first = width * 0.5f + spacing, last = first + (count - 1) * (width + spacing);
        float place = (first + position * (last - first) - first * 0.5f) / last * (count - 1);
        return (int)MathF.Floor(Math.Clamp(place + (position >= start ? 0.8f : 0.2f), 0, count - 1));
    }

    protected override void OnCreate() => Drags.AddInputReciever(this);

    /// <summary>Units by which the row is wider than the view.</summary>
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
            float seconds = Math.Clamp(Time.Now - centredAt, 0, 1);
            position = seconds < 1 ? position + (target - position) * TunedFrame.Share(seconds / TunedFrame.Seconds) : target;
            View.HorizontalPosition = position;
        }
        int from = (int)MathF.Floor(MathF.Floor(position * elements.Count) - Window * 0.5f);
        for (int i = 0; i < elements.Count; i++)
            elements[i].Previewer.Enabled = i >= from && i < from + Window;
        KeepKeys();
    }

    /// <summary>The arrow keys go on from the one in the middle, unless a window lies over it.</summary>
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

    /// <summary>A row that is seen whole stands in the middle.</summary>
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
        Selected.OrNone()?.SetSelected(false);
        SelectedIndex = index;
        Selected!.SetSelected(true);
    }
}
