namespace Pavuro.Engine;

/// <summary>
/// Gives the object's children their places, in child order. Inactive and destroyed children and those that
/// <see cref="Rect.IgnoreLayout">stand free</see> take no room.
/// </summary>
public abstract class Layout : Component
{
    [Setting] Edges padding;
    [Setting] Align align;

    /// <summary>Free room inside the edges.</summary>
    public Edges Padding
    {
        get => padding;
        set => Change(ref padding, value);
    }

    /// <summary>Where the children stand in room that they don't fill.</summary>
    public Align Align
    {
        get => align;
        set => Change(ref align, value);
    }

    /// <summary>How much the children want along an axis, 0 being the width; heights are asked for when the widths stand.</summary>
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

    /// <summary>The child's rectangle if it takes part.</summary>
    private protected static Rect? Member(Transform child) =>
        child.Object is { ActiveSelf: true, IsDoomed: false, rect: { IgnoreLayout: false } rect } ? rect : null;

    private protected float PaddingBefore(int axis) => axis == 0 ? padding.Left : padding.Top;

    private protected float PaddingOf(int axis) => axis == 0 ? padding.Left + padding.Right : padding.Top + padding.Bottom;

    /// <summary>0 at the left or top, 1 at the right or bottom.</summary>
    private protected float AlignOf(int axis) => (axis == 0 ? (int)align % 3 : (int)align / 3) * 0.5f;
}

/// <summary>Where contents stand in a room that is larger than they are.</summary>
public enum Align
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Centre,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
}

/// <summary>Children from left to right.</summary>
public sealed class HorizontalLayout() : LineLayout(0);

/// <summary>Children from top to bottom.</summary>
public sealed class VerticalLayout() : LineLayout(1);

/// <summary>Something on an object that knows how much room it would like: a text, a picture.</summary>
interface IContent
{
    float WantedWidth { get; }

    /// <summary>Narrower than this it can't be.</summary>
    float LeastWidth { get; }

    float GetWantedHeight(float width);
}
