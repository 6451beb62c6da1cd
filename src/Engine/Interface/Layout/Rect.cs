using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Place and size on the screen, in units of the canvas. The object's world position is the screen pixel of its pivot, so code that
/// moves <see cref="Transform"/> moves the element. Sizes are right at once after every change, except where a layout
/// above has the say: it works at the end of the frame, or when <see cref="Rebuild"/> asks.
/// </summary>
public sealed class Rect : Component, ITransformWatcher
{
    [Setting] Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    [Setting] Vector2 sizeDelta = new(100), size = new(100), least, flexible, anchorPoint;
    [Setting] float maxWidth;
    [Setting] bool fitWidth, fitHeight, free;

    // What sits on the same object; only enabled parts are entered.
    internal Layout? layout;
    internal IContent? content;
    internal Graphic? graphic;
    internal Mask? mask;
    internal CanvasGroup? group;
    internal Canvas? canvas;

    /// <summary>Pixels by which the whole subtree is drawn lower, as a pressed button is.</summary>
    internal float sink;

    /// <summary>How much of the subtree is seen, as far as the control here says.</summary>
    internal float alpha = 1;

    // Results of measuring, kept until something below changes.
    Vector2 wanted, narrowest, corner, settledSize = new(-1);
    bool stale, staleWidth = true, staleHeight = true;

    /// <summary>Anchors and pivot in one.</summary>
    public Anchor Anchor
    {
        get => new(anchorMin, anchorMax, pivot);
        set
        {
            var before = size;
            bool spansX = value.Min.X != value.Max.X, spansY = value.Min.Y != value.Max.Y;
            bool changedX = spansX != (anchorMin.X != anchorMax.X), changedY = spansY != (anchorMin.Y != anchorMax.Y);
            (anchorMin, anchorMax) = (value.Min, value.Max);
            // Stretching begins without margins and ends with the size as it was.
            if (changedX)
                sizeDelta.X = spansX ? 0 : before.X;
            if (changedY)
                sizeDelta.Y = spansY ? 0 : before.Y;
            Pivot = value.Pivot;
            Resolve();
        }
    }

    /// <summary>The point of the parent that the rectangle's lower left corner keeps to, as fractions of the parent's size.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            anchorMin = value;
            Resolve();
        }
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            anchorMax = value;
            Resolve();
        }
    }

    /// <summary>The rectangle's own point that stands at the object's position, as fractions of its size.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value)
                return;
            pivot = value;
            settledSize = new(-1);
            Resolve();
            Settle();
            if (layout is not null || IsLaidOut)
                Invalidate();
        }
    }

    /// <summary>From the anchor to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get
        {
            if (Object is null)
                return -anchorPoint;
            var local = Transform.LocalPosition;
            return new Vector2(local.X, local.Y) - FindAnchorPoint();
        }
        set
        {
            if (Object is null)
            {
                // Settled with the first look at the parent.
                anchorPoint = -value;
                return;
            }
            anchorPoint = FindAnchorPoint();
            Transform.LocalPosition = new(anchorPoint + value, Transform.LocalPosition.Z);
        }
    }

    /// <summary>Width and height as they are now. Setting them ends the fitting to the content.</summary>
    public Vector2 Size
    {
        get => size;
        set => SizeDelta = value - ParentSize * (anchorMax - anchorMin);
    }

    public float Width
    {
        get => size.X;
        set => SetSizeDelta(new(value - ParentSize.X * (anchorMax.X - anchorMin.X), sizeDelta.Y), false, fitHeight);
    }

    public float Height
    {
        get => size.Y;
        set => SetSizeDelta(new(sizeDelta.X, value - ParentSize.Y * (anchorMax.Y - anchorMin.Y)), fitWidth, false);
    }

    /// <summary>The size without what the anchors span: the same as <see cref="Size"/> unless stretched.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => SetSizeDelta(value, false, false);
    }

    /// <summary>Distances from the parent's edges, for stretched rectangles.</summary>
    public Edges Margins
    {
        get
        {
            var position = AnchoredPosition;
            Vector2 low = position - pivot * sizeDelta, high = position + (Vector2.One - pivot) * sizeDelta;
            return new(low.X, -high.X, -high.Y, low.Y);
        }
        set
        {
            Vector2 low = new(value.Left, value.Bottom), high = new(-value.Right, -value.Top);
            SizeDelta = high - low;
            AnchoredPosition = low + pivot * sizeDelta;
        }
    }

    /// <summary>As wide as what it contains. When that ends, it stays as wide as it is.</summary>
    public bool FitWidth
    {
        get => fitWidth;
        set
        {
            if (fitWidth == value)
                return;
            fitWidth = value;
            if (!value)
                sizeDelta.X = size.X - ParentSize.X * (anchorMax.X - anchorMin.X);
            Invalidate();
        }
    }

    public bool FitHeight
    {
        get => fitHeight;
        set
        {
            if (fitHeight == value)
                return;
            fitHeight = value;
            if (!value)
                sizeDelta.Y = size.Y - ParentSize.Y * (anchorMax.Y - anchorMin.Y);
            Invalidate();
        }
    }

    /// <summary>A layout gives it no less.</summary>
    public float MinWidth
    {
        get => least.X;
        set
        {
            least.X = value;
            Invalidate();
        }
    }

    public float MinHeight
    {
        get => least.Y;
        set
        {
            least.Y = value;
            Invalidate();
        }
    }

    /// <summary>It asks for no more than that, however much it contains: long texts are broken. 0: no limit.</summary>
    public float MaxWidth
    {
        get => maxWidth;
        set
        {
            maxWidth = value;
            Invalidate();
        }
    }

    /// <summary>Its share of what a layout has left over; 0 takes none.</summary>
    public float FlexibleWidth
    {
        get => flexible.X;
        set
        {
            flexible.X = value;
            Invalidate();
        }
    }

    public float FlexibleHeight
    {
        get => flexible.Y;
        set
        {
            flexible.Y = value;
            Invalidate();
        }
    }

    /// <summary>Stands free by its own anchors, though its parent lays out the others.</summary>
    public bool IgnoreLayout
    {
        get => free;
        set
        {
            if (free == value)
                return;
            free = value;
            Rejoin();
            ParentRect?.Invalidate();
        }
    }

    /// <summary>Lower left corner, seen from the pivot.</summary>
    public Vector2 Min => -pivot * size;

    /// <summary>Upper right corner, seen from the pivot.</summary>
    public Vector2 Max => (Vector2.One - pivot) * size;

    /// <summary>The pivot's pixel on the screen.</summary>
    public Vector2 ScreenPosition
    {
        get
        {
            var position = Transform.Position;
            return new(position.X, position.Y);
        }
        set => Transform.Position = new(value, Transform.Position.Z);
    }

    /// <summary>Pixels that a unit of this element covers.</summary>
    public float PixelsPerUnit
    {
        get
        {
            ref readonly var matrix = ref Transform.LocalToWorld;
            return MathF.Sqrt(MathF.Abs(matrix.M11 * matrix.M22 - matrix.M12 * matrix.M21));
        }
    }

    public bool Contains(Vector2 screenPoint)
    {
        var point = ToLocal(screenPoint);
        Vector2 min = Min, max = Max;
        return point.X >= min.X && point.Y >= min.Y && point.X < max.X && point.Y < max.Y;
    }

    /// <summary>From a pixel of the screen to units from the pivot. Far away when the element is squeezed flat.</summary>
    public Vector2 ToLocal(Vector2 screenPoint)
    {
        ref readonly var matrix = ref Transform.LocalToWorld;
        float determinant = matrix.M11 * matrix.M22 - matrix.M12 * matrix.M21;
        if (MathF.Abs(determinant) < 1e-12f)
            return new(float.MaxValue);
        float x = screenPoint.X - matrix.M41, y = screenPoint.Y - matrix.M42;
        return new((x * matrix.M22 - y * matrix.M21) / determinant, (y * matrix.M11 - x * matrix.M12) / determinant);
    }

    public Vector2 ToScreen(Vector2 localPoint)
    {
        var point = Transform.ToWorld(new(localPoint, 0));
        return new(point.X, point.Y);
    }

    /// <summary>Runs the layouts that wait, so that sizes and positions can be read right away.</summary>
    public void Rebuild() => Interface.Rebuild();

    internal Rect? ParentRect => Object?.Transform.Parent?.Object.rect;

    /// <summary>The rectangle of the canvas that this one is drawn with.</summary>
    internal Rect Topmost => ParentRect?.Topmost ?? this;

    internal bool IsLaidOut => !free && ParentRect?.layout is not null;

    internal Vector2 Wanted => wanted;

    internal Vector2 Narrowest => narrowest;

    Vector2 ParentSize => ParentRect?.size ?? default;

    protected internal override void OnEnable()
    {
        Transform.AddWatcher(this);
        Rejoin();
        ParentRect?.Invalidate();
        Interface.Redraw();
    }

    protected internal override void OnDisable()
    {
        Transform.RemoveWatcher(this);
        LeaveRoom();
    }

    ITransformWatcher? ITransformWatcher.NextWatcher { get; set; }

    void ITransformWatcher.TransformChanged() => Interface.Redraw();

    /// <summary>Gone or hidden: the others close up.</summary>
    internal void LeaveRoom()
    {
        if (IsLaidOut)
            ParentRect!.Invalidate();
        Interface.Redraw();
    }

    /// <summary>Keeps its distance from the anchor below the new parent.</summary>
    internal void ParentChanged()
    {
        Resolve();
        Rejoin();
    }

    void Rejoin()
    {
        stale = false;
        Invalidate();
    }

    void SetSizeDelta(Vector2 value, bool fitX, bool fitY)
    {
        if (sizeDelta == value && fitWidth == fitX && fitHeight == fitY)
            return;
        (sizeDelta, fitWidth, fitHeight) = (value, fitX, fitY);
        var before = size;
        size = Span();
        Settle();
        if (layout is not null || IsLaidOut || before != size && content is not null)
            Invalidate();
    }

    /// <summary>The size that anchors and own size make, fitted sides as they are.</summary>
    Vector2 Span()
    {
        var span = sizeDelta + ParentSize * (anchorMax - anchorMin);
        if (FitsWidth)
            span.X = size.X;
        if (FitsHeight)
            span.Y = size.Y;
        return span;
    }

    bool FitsWidth => fitWidth && anchorMin.X == anchorMax.X;

    bool FitsHeight => fitHeight && anchorMin.Y == anchorMax.Y;

    Vector2 FindAnchorPoint() => ParentRect is { } parent
        ? parent.Min + parent.size * (anchorMin + (anchorMax - anchorMin) * pivot)
        : default;

    /// <summary>The parent's size or the own anchors changed.</summary>
    void Resolve()
    {
        if (Object is null)
            return;
        var point = FindAnchorPoint();
        if (point != anchorPoint)
        {
            Transform.LocalPosition += new Vector3(point - anchorPoint, 0);
            anchorPoint = point;
        }
        if (IsLaidOut)
            return;
        var span = Span();
        if (span == size)
            return;
        size = span;
        Settle();
        if (layout is not null || content is not null && (FitsWidth || FitsHeight))
            Invalidate();
    }

    /// <summary>Hands a new size on to what depends on it.</summary>
    void Settle()
    {
        if (settledSize == size || Object is null)
            return;
        settledSize = size;
        graphic?.Rebuild();
        foreach (var child in Transform.children)
            if (child.Object.rect is { } rect && (layout is null || rect.free))
                rect.Resolve();
        Interface.Redraw();
    }

    /// <summary>The layout here stopped: children that waited for it look after themselves.</summary>
    internal void ReleaseChildren()
    {
        foreach (var child in Transform.children)
            if (child.Object.rect is { stale: true } rect)
                rect.Rejoin();
    }

    /// <summary>Something changed that decides about sizes: everything up to where nobody depends on it is laid out anew.</summary>
    internal void Invalidate()
    {
        // What is hidden is laid out when it's shown.
        if (Object is not { IsActive: true })
            return;
        for (var place = this; !place.stale; place = place.ParentRect!)
        {
            place.stale = place.staleWidth = place.staleHeight = true;
            if (place.IsLaidOut)
                continue;
            Interface.AddWaiting(place);
            return;
        }
    }

    /// <summary>Lays out this element, whose size no layout above decides, and all that hang on it.</summary>
    internal void LayOut()
    {
        if (!stale || !Object.IsActive)
            return;
        if (IsLaidOut)
        {
            Rejoin();
            return;
        }
        MeasureWidth();
        if (FitsWidth)
            size.X = wanted.X;
        ArrangeWidth(size.X);
        MeasureHeight();
        if (FitsHeight)
            size.Y = wanted.Y;
        ArrangeHeight(size.Y);
        Settle();
    }

    internal void MeasureWidth()
    {
        if (!staleWidth)
            return;
        staleWidth = false;
        float want = sizeDelta.X, narrow = want;
        if (layout is not null)
        {
            layout.Measure(0, out float layoutWant, out float layoutNarrow);
            if (fitWidth)
                (want, narrow) = (layoutWant, layoutNarrow);
        }
        else if (fitWidth && content is not null)
        {
            (want, narrow) = (content.WantedWidth, content.LeastWidth);
        }
        if (maxWidth > 0)
            (want, narrow) = (MathF.Min(want, maxWidth), MathF.Min(narrow, maxWidth));
        wanted.X = MathF.Max(want, least.X);
        narrowest.X = MathF.Max(narrow, least.X);
    }

    internal void ArrangeWidth(float width)
    {
        if (size.X == width && !stale)
            return;
        if (size.X != width)
            staleHeight = stale = true;
        size.X = width;
        layout?.Arrange(0);
    }

    internal void MeasureHeight()
    {
        if (!staleHeight)
            return;
        staleHeight = false;
        float want = sizeDelta.Y, narrow = want;
        if (layout is not null)
        {
            layout.Measure(1, out float layoutWant, out float layoutNarrow);
            if (fitHeight)
                (want, narrow) = (layoutWant, layoutNarrow);
        }
        else if (fitHeight && content is not null)
        {
            want = narrow = content.GetWantedHeight(size.X);
        }
        wanted.Y = MathF.Max(want, least.Y);
        narrowest.Y = MathF.Max(narrow, least.Y);
    }

    internal void ArrangeHeight(float height)
    {
        if (size.Y == height && !stale)
            return;
        stale = false;
        size.Y = height;
        layout?.Arrange(1);
    }

    /// <summary>A layout gives the element its room; <paramref name="start"/> counts from the parent's left or top edge.</summary>
    internal void Place(int axis, float start, float length)
    {
        if (axis == 0)
        {
            corner.X = start;
            ArrangeWidth(length);
            return;
        }
        corner.Y = start;
        ArrangeHeight(length);
        var parent = ParentRect!;
        var place = new Vector3(parent.Min.X + corner.X + pivot.X * size.X, parent.Max.Y - corner.Y - (1 - pivot.Y) * size.Y, Transform.LocalPosition.Z);
        if (Transform.LocalPosition != place)
            Transform.LocalPosition = place;
        anchorPoint = FindAnchorPoint();
        Settle();
    }
}
