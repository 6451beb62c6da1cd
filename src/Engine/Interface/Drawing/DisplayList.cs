/*
 * Flattens the trees of objects under the root canvases into one array, which is drawn from its
 * start and searched for the pointer from its end. Reading the items compares the stored
 * arrangement number with the interface's current one and walks the trees again only if they
 * differ. The walk passes clip, opacity, offset and pointer blocking down from parent to child.
 * The array is shared and reused, so a span from an earlier read shouldn't be kept across a
 * rebuild.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// All visible elements of the interface, from back to front. Rebuilt only when some were added, removed or clipped differently.
/// </summary>
static class DisplayList
{
    static readonly Vector4 everything = new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);
    static DisplayItem[] items = new DisplayItem[256];
    static int count, made = -1;

    internal static ReadOnlySpan<DisplayItem> Items
    {
        get
        {
            if (made != Interface.Arrangement)
                Make();
            return items.AsSpan(0, count);
        }
    }

    /// <summary>The frontmost element at a pixel that receives the pointer.</summary>
    internal static SceneObject? Pick(Vector2 pixel)
    {
        var list = Items;
        SceneObject? otherwise = null;
        // Goes from front to back. The first hit that gives way is only remembered, and returned
        // if nothing behind it takes the pointer.
        for (int i = list.Length - 1; i >= 0; i--)
        {
            ref readonly var item = ref list[i];
            if (!item.ReceivesPointer || pixel.X < item.Clip.X || pixel.Y < item.Clip.Y || pixel.X >= item.Clip.Z || pixel.Y >= item.Clip.W
                || !item.Rect.Contains(pixel))
                continue;
            if (!item.Graphic.GivesWay)
                return item.Rect.Object;
            otherwise ??= item.Rect.Object;
        }
        return otherwise;
    }

    static void Make()
    {
        made = Interface.Arrangement;
        int before = count;
        count = 0;
        foreach (var canvas in Canvas.All)
            if (canvas.Rect.ParentRect is null)
                Add(canvas.Transform, new() { Clip = everything, Alpha = 1, Blocks = true, PixelPerfect = canvas.PixelPerfect });
        // If the list shrinks from 10 to 7 items, this clears places 7 to 9, which would otherwise
        // keep removed graphics in memory.
        if (count < before)
            Array.Clear(items, count, before - count);
    }

    /// <summary>
    /// Passed by value, so what an object changes reaches its descendants but not its siblings.
    /// </summary>
    struct Inherited
    {
        internal Vector4 Clip;
        internal float Alpha, Sink;
        internal bool Blocks, PixelPerfect;
    }

    static void Add(Transform place, Inherited state)
    {
        if (place.Object is not { IsActive: true, IsDoomed: false })
            return;
        if (place.Object.rect is { } rect)
        {
            if (rect.group is { } group)
            {
                // With 0.5 from above and 0.5 here, the result is 0.25, or 0.5 if the group
                // ignores its parents. Clip and sink are inherited either way.
                state.Alpha = group.IgnoresParents ? group.Alpha : state.Alpha * group.Alpha;
                state.Blocks = group.BlocksPointer && (state.Blocks || group.IgnoresParents);
            }
            state.Sink += rect.sink;
            state.Alpha *= rect.alpha;
            if (rect.graphic is { } graphic)
            {
                if (count == items.Length)
                    Array.Resize(ref items, count * 2);
                items[count++] = new(graphic, rect, state.Clip, state.Alpha, state.Sink, graphic.ReceivesPointer && state.Blocks,
                    state.PixelPerfect);
            }
            // Comes after the item was added, so a mask clips its descendants but not its own
            // graphic.
            if (rect.mask is not null)
                state.Clip = Intersect(state.Clip, rect);
        }
        foreach (var child in place.children)
            Add(child, state);
    }

    /// <summary>
    /// Without overlap, left ends up beyond right: a clip from 0 to 100 and a rect from 150 to 200
    /// give 150 and 100. No pixel passes the test in Pick then.
    /// </summary>
    static Vector4 Intersect(Vector4 clip, Rect rect)
    {
        Vector2 a = rect.ToScreen(rect.Min), b = rect.ToScreen(rect.Max);
        Vector2 low = Vector2.Min(a, b), high = Vector2.Max(a, b);
        // Whole pixels, like the visible edges of the boxes around it.
        return new(MathF.Max(clip.X, MathF.Round(low.X)), MathF.Max(clip.Y, MathF.Round(low.Y)),
            MathF.Min(clip.Z, MathF.Round(high.X)), MathF.Min(clip.W, MathF.Round(high.Y)));
    }
}

/// <summary>
/// A graphic to draw, with the values that it inherits from its ancestors. <paramref name="Clip"/>: left, bottom, right, top in pixels.
/// </summary>
readonly record struct DisplayItem(Graphic Graphic, Rect Rect, Vector4 Clip, float Alpha, float Sink, bool ReceivesPointer,
    bool PixelPerfect);
