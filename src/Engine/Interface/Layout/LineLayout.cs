/*
 * Sizes and places the children of a row (lineAxis 0) or a column (lineAxis 1). Measure adds sizes
 * along the line and takes the largest across it. Rect measures an axis before arranging it,
 * because Arrange reads the Wanted and Narrowest values which that left in each child. Both passes
 * skip the same children through Member, so sums and gaps agree.
 */
namespace Pavuro.Engine;

/// <summary>
/// Arranges children in a row or column. Each gets its preferred size. Remaining space goes to flexible children. If there is too little
/// space, children shrink as far as they can.
/// </summary>
public abstract class LineLayout(int lineAxis) : Layout
{
    [Setting] float spacing;
    [Setting] bool stretch;

    public float Spacing
    {
        get => spacing;
        set => Change(ref spacing, value);
    }

    /// <summary>Whether every child is as high as the row, or as wide as the column.</summary>
    public bool Stretch
    {
        get => stretch;
        set => Change(ref stretch, value);
    }

    internal override void Measure(int axis, out float wanted, out float least)
    {
        wanted = least = 0;
        int count = 0;
        foreach (var child in Transform.children)
        {
            if (Member(child) is not { } member)
                continue;
            if (axis == 0)
                member.MeasureWidth();
            else
                member.MeasureHeight();
            float want = member.Wanted[axis], narrow = member.Narrowest[axis];
            if (axis == lineAxis)
            {
                wanted += want;
                least += narrow;
                count++;
            }
            else
            {
                wanted = MathF.Max(wanted, want);
                least = MathF.Max(least, narrow);
            }
        }
        // Across the line count stays 0, so only the padding is added there.
        float fixedRoom = PaddingOf(axis) + spacing * Math.Max(0, count - 1);
        wanted += fixedRoom;
        least += fixedRoom;
    }

    internal override void Arrange(int axis)
    {
        float room = Rect.Size[axis] - PaddingOf(axis);
        if (axis == lineAxis)
            ArrangeAlong(axis, room);
        else
            ArrangeAcross(axis, room);
    }

    void ArrangeAlong(int axis, float room)
    {
        float wanted = 0, least = 0, flexible = 0;
        int count = 0;
        foreach (var child in Transform.children)
        {
            if (Member(child) is not { } member)
                continue;
            wanted += member.Wanted[axis];
            least += member.Narrowest[axis];
            flexible += Flexible(member, axis);
            count++;
        }
        room -= spacing * Math.Max(0, count - 1);
        float left = room - wanted;
        // Flexible values are weights: 90 left over for weights 1 and 2 gives a share of 30, so
        // those children grow by 30 and 60.
        float share = left > 0 && flexible > 0 ? left / flexible : 0;
        // The fraction of its slack that each child gives up. With wanted 300, least 200 and room
        // 250 it is 0.5, so a child between 60 and 100 gets 80. Capped at 1, so a line that is
        // still too long overflows.
        float shrink = left < 0 && wanted > least ? MathF.Min(1, -left / (wanted - least)) : 0;
        float place = PaddingBefore(axis) + (left > 0 && flexible == 0 ? left * AlignOf(axis) : 0);
        foreach (var child in Transform.children)
        {
            if (Member(child) is not { } member)
                continue;
            float length = member.Wanted[axis] + share * Flexible(member, axis) - shrink * (member.Wanted[axis] - member.Narrowest[axis]);
            member.Place(axis, place, length);
            place += length + spacing;
        }
    }

    void ArrangeAcross(int axis, float room)
    {
        foreach (var child in Transform.children)
        {
            if (Member(child) is not { } member)
                continue;
            // Narrowest wins over the room: in a room of 50, a child with Narrowest 80 and Wanted
            // 120 gets 80.
            float length = stretch || Flexible(member, axis) > 0 ? MathF.Max(room, member.Narrowest[axis])
                : MathF.Min(member.Wanted[axis], MathF.Max(room, member.Narrowest[axis]));
            // The difference is negative for such a child, so centering shifts it by -15 and it
            // overflows both sides equally.
            member.Place(axis, PaddingBefore(axis) + (room - length) * AlignOf(axis), length);
        }
    }

    static float Flexible(Rect member, int axis) => axis == 0 ? member.FlexibleWidth : member.FlexibleHeight;
}
