namespace Pavuro.Engine;

/// <summary>
/// Arranges the object's children in order. Inactive and destroyed children and those with <see cref="Rect.IgnoreLayout"/> take no space.
/// </summary>
public abstract class Layout : Component
{
    [Setting] Edges padding;
    [Setting] Align align;

    /// <summary>The space between the edges and the children.</summary>
    public Edges Padding
    {
        get => padding;
        set => Change(ref padding, value);
    }

    /// <summary>The position of the children if they don't fill the space.</summary>
    public Align Align
    {
        get => align;
        set => Change(ref align, value);
    }

    /// <summary>
    /// Computes the preferred and minimum size of the children along an axis (0: width, 1: height). Heights are measured when the widths
    /// are final.
    /// </summary>
    internal abstract void Measure(int axis, out float wanted, out float least);

    internal abstract void Arrange(int axis);

    protected internal override void OnEnable()
    {
        Rect.layout = this;
        Rect.Invalidate();
    }

    protected internal override void OnDisable()
    {
        if (ReferenceEquals(Rect.layout, this))
            Rect.layout = null;
        Rect.ReleaseChildren();
        Rect.Invalidate();
    }

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (Object is { } owner)
            owner.rect?.Invalidate();
    }

    /// <summary>The child's rectangle, or null if the layout ignores it.</summary>
    private protected static Rect? Member(Transform child) =>
        child.Object is { ActiveSelf: true, IsDoomed: false, rect: { IgnoreLayout: false } rect } ? rect : null;

    private protected float PaddingBefore(int axis) => axis == 0 ? padding.Left : padding.Top;

    private protected float PaddingOf(int axis) => axis == 0 ? padding.Left + padding.Right : padding.Top + padding.Bottom;

    /// <summary>0 at the left or top, 1 at the right or bottom.</summary>
    private protected float AlignOf(int axis) => (axis == 0 ? (int)align % 3 : (int)align / 3) * 0.5f;
}

/// <summary>The position of content in a larger space.</summary>
public enum Align
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
}

/// <summary>Arranges children from left to right.</summary>
public sealed class HorizontalLayout() : LineLayout(0);

/// <summary>Arranges children from top to bottom.</summary>
public sealed class VerticalLayout() : LineLayout(1);

/// <summary>A component with a preferred size: a text or an image.</summary>
interface IContent
{
    float WantedWidth { get; }

    /// <summary>The minimum width.</summary>
    float MinWidth { get; }

    float GetWantedHeight(float width);
}
