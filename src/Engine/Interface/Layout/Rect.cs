using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// The position and size on the screen, in units of the canvas. The object's world position is the screen pixel of its pivot, so moving
/// <see cref="Transform"/> moves the element. Sizes are updated immediately after every change, unless a layout above controls them: it
/// runs at the end of the frame, or when <see cref="Rebuild"/> is called.
/// </summary>
public sealed partial class Rect : Component, ITransformWatcher
{
    [Setting] Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    [Setting] Vector2 sizeDelta = new(100), size = new(100), least, flexible, anchorPoint;
    [Setting] float maxWidth;
    [Setting] bool fitWidth, fitHeight, free;

    // Enabled components on the same object.
    internal Layout? layout;
    internal IContent? content;
    internal Graphic? graphic;
    internal Mask? mask;
    internal CanvasGroup? group;
    internal Canvas? canvas;

    /// <summary>Pixels by which the element and its descendants are drawn lower, like a pressed button.</summary>
    internal float sink;

    /// <summary>The opacity of the element and its descendants, as set by the control on this object.</summary>
    internal float alpha = 1;

    // Measured values, cached until something below changes.
    Vector2 wanted, narrowest, corner, settledSize = new(-1);
    bool stale, staleWidth = true, staleHeight = true;

    /// <summary>The anchors and the pivot together.</summary>
    public Anchor Anchor
    {
        get => new(anchorMin, anchorMax, pivot);
        set
        {
            var before = size;
            bool spansX = value.Min.X != value.Max.X, spansY = value.Min.Y != value.Max.Y;
            bool changedX = spansX != (anchorMin.X != anchorMax.X), changedY = spansY != (anchorMin.Y != anchorMax.Y);
            (anchorMin, anchorMax) = (value.Min, value.Max);
            // A side that starts to stretch has no margins. A side that stops stretching keeps its size.
            if (changedX)
                sizeDelta.X = spansX ? 0 : before.X;
            if (changedY)
                sizeDelta.Y = spansY ? 0 : before.Y;
            Pivot = value.Pivot;
            Resolve();
        }
    }

    /// <summary>
    /// The point of the parent to which the rectangle's lower left corner is attached, as fractions of the parent's size.
    /// </summary>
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

    /// <summary>Makes it extend from the parent's left edge over the given fraction of the parent's width, like a progress bar.</summary>
    public void ReachTo(float part)
    {
        // Otherwise it would keep its width at 0, or fit its content.
        SizeDelta = new(0, SizeDelta.Y);
        AnchorMax = new(part, AnchorMax.Y);
    }

    /// <summary>The rectangle's own point that is at the object's position, as fractions of its size.</summary>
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

    /// <summary>The offset from the anchor to the pivot.</summary>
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
                // Applied when the parent is known.
                anchorPoint = -value;
                return;
            }
            anchorPoint = FindAnchorPoint();
            Transform.LocalPosition = new(anchorPoint + value, Transform.LocalPosition.Z);
        }
    }

    /// <summary>The current width and height. Setting them turns off fitting to the content.</summary>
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

    /// <summary>The size without the part that the anchors span. The same as <see cref="Size"/> unless stretched.</summary>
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

    /// <summary>Whether it is as wide as its content. When this is turned off, it keeps its width.</summary>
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

    /// <summary>The minimum width in a layout.</summary>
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

    /// <summary>The maximum preferred width. Longer texts are wrapped. 0: no limit.</summary>
    public float MaxWidth
    {
        get => maxWidth;
        set
        {
            maxWidth = value;
            Invalidate();
        }
    }

    /// <summary>Its share of a layout's remaining space. 0: none.</summary>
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

    /// <summary>Whether it is positioned by its own anchors although its parent has a layout.</summary>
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

    /// <summary>The lower left corner, relative to the pivot.</summary>
    public Vector2 Min => -pivot * size;

    /// <summary>The upper right corner, relative to the pivot.</summary>
    public Vector2 Max => (Vector2.One - pivot) * size;

    /// <summary>The screen pixel of the pivot.</summary>
    public Vector2 ScreenPosition
    {
        get
        {
            var position = Transform.Position;
            return new(position.X, position.Y);
        }
        set => Transform.Position = new(value, Transform.Position.Z);
    }

    /// <summary>Screen pixels per unit of this element.</summary>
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

    /// <summary>Converts a screen pixel to units from the pivot. Very far away if the element has no area.</summary>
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

    /// <summary>Immediately runs the pending layouts, so that sizes and positions can be read.</summary>
    public void Rebuild() => Interface.Rebuild();

    internal Rect? ParentRect => Object?.Transform.Parent?.Object.rect;

    /// <summary>The rectangle of the canvas that draws this one.</summary>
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

    void ITransformWatcher.TransformChanged()
    {
        if (mask is not null)
            Interface.Redraw();
        else if (graphic is not null)
            Interface.Move(graphic);
    }

    /// <summary>Called when the element is removed or hidden, so that the others can fill its space.</summary>
    internal void LeaveRoom()
    {
        if (IsLaidOut)
            ParentRect!.Invalidate();
        Interface.Redraw();
    }

    /// <summary>Keeps its distance from the anchor in the new parent.</summary>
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
}
