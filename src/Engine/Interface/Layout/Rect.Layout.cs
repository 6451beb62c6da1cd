using System.Numerics;

namespace Pavuro.Engine;

public sealed partial class Rect
{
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

    /// <summary>The size that results from the anchors and the own size. Sides that fit their content stay as they are.</summary>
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

    /// <summary>Must be called when the parent's size or the own anchors have changed.</summary>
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

    /// <summary>Updates everything that depends on the size.</summary>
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

    /// <summary>Called when the layout was disabled. Children that waited for it now lay out themselves.</summary>
    internal void ReleaseChildren()
    {
        foreach (var child in Transform.children)
            if (child.Object.rect is { stale: true } rect)
                rect.Rejoin();
    }

    /// <summary>
    /// Must be called when something that affects sizes has changed. Everything up to the first ancestor without a layout above it is laid
    /// out again.
    /// </summary>
    internal void Invalidate()
    {
        // Hidden elements are laid out when they appear.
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

    /// <summary>Lays out this element, whose size doesn't depend on a layout above, and its descendants.</summary>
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
            (want, narrow) = (content.WantedWidth, content.MinWidth);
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

    /// <summary>
    /// Called by a layout to set the position and size along an axis. <paramref name="start"/> is relative to the parent's left or top
    /// edge.
    /// </summary>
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
        var place = new Vector3(parent.Min.X + corner.X + pivot.X * size.X, parent.Max.Y - corner.Y - (1 - pivot.Y) * size.Y,
            Transform.LocalPosition.Z);
        if (Transform.LocalPosition != place)
            Transform.LocalPosition = place;
        anchorPoint = FindAnchorPoint();
        Settle();
    }
}
