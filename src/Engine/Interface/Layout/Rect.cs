using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Place and size on the screen, in units of the canvas. The object's world position is the screen pixel of its pivot, so code that
/// moves <see cref="Transform"/> moves the element. Sizes are right at once after every change, except where a layout
/// above has the say: it works at the end of the frame, or when <see cref="Rebuild"/> asks.
/// </summary>
public sealed partial class Rect : Component, ITransformWatcher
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

    /// <summary>
    /// From the left edge of its parent so far, in parts of the parent's width: a bar that shows how much there is of something.
    /// </summary>
    public void ReachTo(float part)
    {
        // At 0 it would be as wide as its content, or as it was.
        SizeDelta = new(0, SizeDelta.Y);
        AnchorMax = new(part, AnchorMax.Y);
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

    void ITransformWatcher.TransformChanged()
    {
        if (mask is not null)
            Interface.Redraw();
        else if (graphic is not null)
            Interface.Move(graphic);
    }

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
}
