/*
 * Keeps boxes in a tree whose nodes refer to each other by index into one array. Leaves hold item
 * numbers, inner nodes hold child nodes, and a node's own box is stored in its parent. Insert
 * descends to a leaf and calls Put, which appends or splits, and a split can climb up to the root.
 * Remove and Move find the leaf through nodeOfItem, and Take shrinks or releases nodes on the way
 * up. Ray and Box pass items to a visitor, which must not change the tree meanwhile, because the
 * search holds on to nodes.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Pavuro.Engine;

/// <summary>
/// Numbered boxes that can be found by ray or by box (a bounding volume hierarchy, BVH). Every node stores sixteen boxes side by side, so
/// one pass tests all of them. Boxes can be added, removed and moved at any time.
/// </summary>
sealed unsafe class BoxTree
{
    const int Width = 16, None = -1, CacheLine = 64;

    /// <summary>Enough for any tree: it only gets another level when a root with sixteen nodes overflows.</summary>
    const int MaxLevels = 16;

    struct Node
    {
        /// <summary>
        /// Lane i of these six vectors is box i. Lanes from Count on hold leftovers, so results of
        /// vector tests must be masked.
        /// </summary>
        public Vector512<float> MinX, MinY, MinZ, MaxX, MaxY, MaxZ;
        /// <summary>
        /// Item numbers in a leaf, node indices in an inner node.
        /// </summary>
        public fixed int Child[Width];
        /// <summary>
        /// In a released node, Parent is the next free node instead.
        /// </summary>
        public int Count, Parent;
        public bool IsLeaf;
    }

    /// <summary>A node above the current one, with the children that a ray still has to visit.</summary>
    struct Level
    {
        /// <summary>
        /// Where the ray enters each child. Kept so that the children can be checked again if the
        /// length has shrunk in the meantime.
        /// </summary>
        public Vector512<float> Near;
        public int Place;
        public uint Around, Ahead;
    }

    [InlineArray(MaxLevels)]
    struct Levels
    {
        Level top;
    }

    /// <summary>
    /// One box taken out of the vectors, on its way into or between nodes. Child means the same as
    /// in the node.
    /// </summary>
    struct Entry
    {
        public Vector3 Min, Max;
        public int Child;
    }

    /// <summary>Read through <see cref="At"/>, which skips some bytes for alignment. That's why there is one more node than used.</summary>
    Node[] nodes = [];
    /// <summary>
    /// Bytes from the start of the array to the first aligned address, 0 to 63. Belongs to the
    /// current array, so both must be replaced together.
    /// </summary>
    nint start;
    /// <summary>
    /// The leaf that holds each item, or None. It doesn't store the slot, so entries can change
    /// places within a leaf without an update here.
    /// </summary>
    int[] nodeOfItem = new int[64];
    /// <summary>
    /// Nodes below used have been handed out at least once. Released ones form a list that begins
    /// at free.
    /// </summary>
    int used, free = None, root;

    internal BoxTree()
    {
        // An empty tree is an empty leaf, so inserting and searching need no special case.
        root = Allocate(isLeaf: true);
        Array.Fill(nodeOfItem, None);
    }

    internal interface IVisitor
    {
        /// <summary>Returns false to end the search.</summary>
        bool Visit(int item);
    }

    /// <summary>
    /// The item must not be in the tree yet, because nodeOfItem can only remember one leaf for it.
    /// </summary>
    internal void Insert(int item, Vector3 min, Vector3 max)
    {
        if (item >= nodeOfItem.Length)
        {
            int before = nodeOfItem.Length;
            Array.Resize(ref nodeOfItem, Math.Max(item + 1, before * 2));
            // Only the new part is filled. Left at 0, it would point to node 0. Example: item 64
            // grows the array from 64 to 128, and 64 to 127 become None.
            Array.Fill(nodeOfItem, None, before, nodeOfItem.Length - before);
        }
        int place = root;
        // The boxes on the way down aren't changed here. Put widens them from the bottom up, once
        // the entry has its place.
        while (!At(place).IsLeaf)
            place = At(place).Child[BestChild(At(place), min, max)];
        Put(place, new() { Min = min, Max = max, Child = item });
    }

    /// <summary>
    /// The item must be in the tree, since its leaf is looked up without a check.
    /// </summary>
    internal void Remove(int item)
    {
        int place = nodeOfItem[item];
        nodeOfItem[item] = None;
        Take(place, item);
    }

    /// <summary>Updates a box in place if it stays within its node's bounds. Otherwise removes and inserts it again.</summary>
    internal void Move(int item, Vector3 min, Vector3 max)
    {
        int place = nodeOfItem[item];
        ref var node = ref At(place);
        // A root has no stored box that could become too small, so its items can be written in
        // place.
        if (node.Parent != None)
        {
            ref var parent = ref At(node.Parent);
            var whole = Read(parent, SlotOf(parent, place));
            // True if the new box sticks out on any axis. Example: with a node from 0 to 10, a box
            // from 9 to 11 gives the maximum 11, which isn't 10.
            if (Vector3.Min(whole.Min, min) != whole.Min || Vector3.Max(whole.Max, max) != whole.Max)
            {
                Remove(item);
                Insert(item, min, max);
                return;
            }
        }
        // The node's box in the parent may now be larger than needed. Searches stay correct, they
        // just test more.
        Write(ref node, SlotOf(node, item), min, max);
    }

    // Skip clearing the stack, which took longer than the search.

    /// <summary>
    /// Visits boxes that a box of half size <paramref name="margin"/> touches on its path, starting with those around its start. The length
    /// may be infinite. A visitor that has found something may reduce it.
    /// </summary>
    [SkipLocalsInit]
    internal void Ray<T>(Vector3 origin, Vector3 direction, ref float length, Vector3 margin, ref T visitor)
    where T : IVisitor, allows ref struct
    {
        Unsafe.SkipInit(out Levels above);
        // Directions of 0 are replaced by a tiny value, which avoids infinity times 0.
        var inverse = Vector3.One / (direction + Vector3.CopySign(new(1e-20f), direction));
        // One millimeter more, because these products are rounded.
        var reach = margin + new Vector3(0.001f);
        // Growing each box by the reach is the same as moving its sides, so it is folded into
        // these offsets. Example on one axis: origin 0, reach 1, direction 1 and a box from 5 to 7
        // give low -1 and high 1, so the ray is inside from 4 to 8.
        Vector3 from = origin - reach, to = origin + reach, low = -to * inverse, high = -from * inverse;
        int place = root, depth = 0;
        while (true)
        {
            ref var node = ref At(place);
            // Computed separately, because most rays need no other boxes: the processor can already follow these while it computes the
            // rest.
            uint around = Touching(node, from, to);
            Vector512<float> stepX = Vector512.Create(inverse.X), stepY = Vector512.Create(inverse.Y), stepZ = Vector512.Create(inverse.Z);
            var lowX = Vector512.MultiplyAddEstimate(node.MinX, stepX, Vector512.Create(low.X));
            var highX = Vector512.MultiplyAddEstimate(node.MaxX, stepX, Vector512.Create(high.X));
            var lowY = Vector512.MultiplyAddEstimate(node.MinY, stepY, Vector512.Create(low.Y));
            var highY = Vector512.MultiplyAddEstimate(node.MaxY, stepY, Vector512.Create(high.Y));
            var lowZ = Vector512.MultiplyAddEstimate(node.MinZ, stepZ, Vector512.Create(low.Z));
            var highZ = Vector512.MultiplyAddEstimate(node.MaxZ, stepZ, Vector512.Create(high.Z));
            // The ray is inside a box once it has entered on all three axes, so the latest entry
            // counts. The inner minimum handles negative directions, where the sides swap, and the
            // zero excludes what lies behind the start.
            var near = Vector512.MaxNative(
                Vector512.MaxNative(Vector512.MinNative(lowX, highX), Vector512.MinNative(lowY, highY)),
                Vector512.MaxNative(Vector512.MinNative(lowZ, highZ), Vector512<float>.Zero));
            // The earliest exit counts, or the end of the ray if that comes first.
            var far = Vector512.MinNative(
                Vector512.MinNative(Vector512.MaxNative(lowX, highX), Vector512.MaxNative(lowY, highY)),
                Vector512.MinNative(Vector512.MaxNative(lowZ, highZ), Vector512.Create(length)));
            // Boxes around the start are taken out, or they would be visited twice.
            uint ahead = (uint)Vector512.LessThanOrEqual(near, far).ExtractMostSignificantBits() & All(node) & ~around;
            // Takes one child at a time, those around the start first, since early hits can
            // shorten the length for the rest. Breaks only to descend into a child.
            while (true)
            {
                int slot;
                if (around != 0)
                {
                    slot = BitOperations.TrailingZeroCount(around);
                    // Clears the lowest bit: 1010 gives slot 1 and leaves 1000.
                    around &= around - 1;
                }
                else if (ahead != 0)
                {
                    slot = BitOperations.TrailingZeroCount(ahead);
                    ahead &= ahead - 1;
                }
                else if (depth > 0)
                {
                    ref var last = ref above[--depth];
                    (place, near, around) = (last.Place, last.Near, last.Around);
                    // The length may have shrunk further down, so children that begin beyond it
                    // are dropped.
                    ahead = last.Ahead & Within(near, length);
                    node = ref At(place);
                    continue;
                }
                else
                    return;
                int child = node.Child[slot];
                if (!node.IsLeaf)
                {
                    // Saves the remaining children before descending. Levels are written here
                    // before they are read, which is why the stack needn't be cleared.
                    ref var level = ref above[depth++];
                    (level.Place, level.Around, level.Ahead, level.Near) = (place, around, ahead, near);
                    place = child;
                    break;
                }
                if (!visitor.Visit(child))
                    return;
                // The visitor may have reduced the length through the caller's variable.
                ahead &= Within(near, length);
            }
        }
    }

    /// <summary>The boxes that touch the given one, one bit each.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static uint Touching(in Node node, Vector3 min, Vector3 max) => All(node) & (uint)(
        Vector512.LessThanOrEqual(node.MinX, Vector512.Create(max.X)) & Vector512.GreaterThanOrEqual(node.MaxX, Vector512.Create(min.X))
        & Vector512.LessThanOrEqual(node.MinY, Vector512.Create(max.Y)) & Vector512.GreaterThanOrEqual(node.MaxY, Vector512.Create(min.Y))
        & Vector512.LessThanOrEqual(node.MinZ, Vector512.Create(max.Z)) & Vector512.GreaterThanOrEqual(node.MaxZ, Vector512.Create(min.Z)))
        .ExtractMostSignificantBits();

    /// <summary>
    /// One bit per used slot: 3 boxes give 111. A full node gives 16 bits, which still fits the
    /// shift.
    /// </summary>
    static uint All(in Node node) => (1u << node.Count) - 1;

    /// <summary>
    /// Includes unused lanes, so the result must be combined with a mask of valid children.
    /// </summary>
    static uint Within(Vector512<float> near, float length) =>
        (uint)Vector512.LessThanOrEqual(near, Vector512.Create(length)).ExtractMostSignificantBits();

    /// <summary>Visits boxes that touch the given one.</summary>
    [SkipLocalsInit]
    internal void Box<T>(Vector3 min, Vector3 max, ref T visitor) where T : IVisitor, allows ref struct
    {
        // The last node added is taken first. Each step down replaces one node with at most 16, so
        // 16 levels leave at most 1 + 15 * 15 = 226 waiting, and 256 fit.
        Span<int> waiting = stackalloc int[MaxLevels * Width];
        int count = 0;
        waiting[count++] = root;
        while (count > 0)
        {
            ref var node = ref At(waiting[--count]);
            if (!Follow(ref node, Touching(node, min, max), waiting, ref count, ref visitor))
                return;
        }
    }

    /// <summary>
    /// Visits the found items of a leaf, or queues the found children of an inner node. False means
    /// that the visitor has ended the search.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool Follow<T>(ref Node node, uint found, scoped Span<int> waiting, ref int count, ref T visitor)
    where T : IVisitor, allows ref struct
    {
        if (node.IsLeaf)
        {
            for (; found != 0; found &= found - 1)
                if (!visitor.Visit(node.Child[BitOperations.TrailingZeroCount(found)]))
                    return false;
        }
        else
        {
            for (; found != 0; found &= found - 1)
                waiting[count++] = node.Child[BitOperations.TrailingZeroCount(found)];
        }
        return true;
    }

    /// <summary>The child whose surface grows least.</summary>
    static int BestChild(in Node node, Vector3 min, Vector3 max)
    {
        var before = HalfSurface(node.MaxX - node.MinX, node.MaxY - node.MinY, node.MaxZ - node.MinZ);
        var after = HalfSurface(
            Vector512.Max(node.MaxX, Vector512.Create(max.X)) - Vector512.Min(node.MinX, Vector512.Create(min.X)),
            Vector512.Max(node.MaxY, Vector512.Create(max.Y)) - Vector512.Min(node.MinY, Vector512.Create(min.Y)),
            Vector512.Max(node.MaxZ, Vector512.Create(max.Z)) - Vector512.Min(node.MinZ, Vector512.Create(min.Z)));
        var growth = after - before;
        int best = 0;
        // With equal growth, such as 0 when several children already contain the box, the smaller
        // child wins. The loop ends at Count, because the other lanes are leftovers.
        for (int i = 1; i < node.Count; i++)
            if (growth[i] < growth[best] || growth[i] == growth[best] && before[i] < before[best])
                best = i;
        return best;

        static Vector512<float> HalfSurface(Vector512<float> x, Vector512<float> y, Vector512<float> z) => x * y + y * z + z * x;
    }

    /// <summary>
    /// Adds an entry to a leaf or an inner node. If it is full, Split calls this again for the
    /// parent, so an overflow climbs until a node has room or the root is split.
    /// </summary>
    void Put(int place, Entry entry)
    {
        if (At(place).Count < Width)
        {
            Append(place, entry);
            Widen(place, entry.Min, entry.Max);
            return;
        }
        Split(place, entry);
    }

    /// <summary>
    /// Needs a free slot. Also updates the link back from the item or child node, but not the boxes
    /// above, which is up to the caller.
    /// </summary>
    void Append(int place, in Entry entry)
    {
        ref var node = ref At(place);
        int slot = node.Count++;
        node.Child[slot] = entry.Child;
        Write(ref node, slot, entry.Min, entry.Max);
        if (node.IsLeaf)
            nodeOfItem[entry.Child] = place;
        else
            At(entry.Child).Parent = place;
    }

    void Widen(int place, Vector3 min, Vector3 max)
    {
        for (int above = At(place).Parent; above != None; place = above, above = At(place).Parent)
        {
            ref var parent = ref At(above);
            int slot = SlotOf(parent, place);
            var box = Read(parent, slot);
            var (newMin, newMax) = (Vector3.Min(box.Min, min), Vector3.Max(box.Max, max));
            // Boxes further up contain this one, so they already contain the new box too.
            if (newMin == box.Min && newMax == box.Max)
                return;
            Write(ref parent, slot, newMin, newMax);
        }
    }

    /// <summary>
    /// Distributes a full node's entries and the extra one among two nodes, with the cut that gives the two boxes the smallest surface.
    /// </summary>
    void Split(int place, in Entry extra)
    {
        Span<Entry> entries = stackalloc Entry[Width + 1], best = stackalloc Entry[Width + 1];
        for (int i = 0; i < Width; i++)
            entries[i] = Read(At(place), i);
        entries[Width] = extra;
        float minSurface = float.PositiveInfinity;
        int cut = 0;
        for (int axis = 0; axis < 3; axis++)
        {
            for (int i = 1; i <= Width; i++)
            {
                var moving = entries[i];
                // Twice the center, which sorts the same: a box from 2 to 6 has the key 8.
                float key = moving.Min[axis] + moving.Max[axis];
                int j = i;
                for (; j > 0 && entries[j - 1].Min[axis] + entries[j - 1].Max[axis] > key; j--)
                    entries[j] = entries[j - 1];
                entries[j] = moving;
            }
            // Leaves at least 3 of the 17 entries on each side, from 3 and 14 to 14 and 3.
            for (int size = 3; size <= Width - 2; size++)
            {
                // Weighted by the number of entries: surfaces of 6 with 5 entries and 10 with 12
                // cost 30 + 120 = 150.
                float surface = Surface(entries[..size]) * size + Surface(entries[size..]) * (Width + 1 - size);
                if (surface >= minSurface)
                    continue;
                minSurface = surface;
                cut = size;
                // Copied, because the next axis sorts the entries again.
                entries.CopyTo(best);
            }
        }
        if (cut == 0)
        {
            // The boxes have no comparable size, because they aren't finite.
            cut = Width / 2;
            entries.CopyTo(best);
        }

        int parent = At(place).Parent;
        // This may replace the array, so no reference to a node may be kept across it. The first
        // part stays in the old node, which keeps its slot in the parent.
        int twin = Allocate(At(place).IsLeaf);
        At(place).Count = 0;
        foreach (ref var entry in best[..cut])
            Append(place, entry);
        foreach (ref var entry in best[cut..])
            Append(twin, entry);
        var first = Union(best[..cut], place);
        var second = Union(best[cut..], twin);
        if (parent == None)
        {
            // The only place where the tree gets a level. Append links both halves to the new
            // root.
            root = Allocate(isLeaf: false);
            Append(root, first);
            Append(root, second);
            return;
        }
        ref var above = ref At(parent);
        // Must come before Put, which may split the parent and would then distribute the outdated
        // box.
        Write(ref above, SlotOf(above, place), first.Min, first.Max);
        Put(parent, second);
        // The parent is read again, because Put may have moved this node to another one. Its own
        // slot is already right, so widening starts one level higher.
        Widen(At(place).Parent, first.Min, first.Max);
    }

    void Take(int place, int child)
    {
        ref var node = ref At(place);
        int slot = SlotOf(node, child), last = --node.Count;
        // The last entry fills the gap, so used slots stay contiguous. Removing slot 1 of 4 moves
        // slot 3 there.
        if (slot != last)
        {
            var moved = Read(node, last);
            node.Child[slot] = moved.Child;
            Write(ref node, slot, moved.Min, moved.Max);
        }
        int parent = node.Parent;
        if (parent == None)
        {
            // A root with a single child is replaced by that child.
            while (!At(root).IsLeaf && At(root).Count == 1)
            {
                int heir = At(root).Child[0];
                Release(root);
                root = heir;
                At(root).Parent = None;
            }
            return;
        }
        // Nodes are only released when empty, not merged when nearly so. The parent was read
        // before, because Release overwrites it with the free list's link.
        if (node.Count == 0)
        {
            Release(place);
            Take(parent, place);
            return;
        }
        // Shrinks the boxes above to what is left, and stops at the first that stays the same,
        // since those above depend on it.
        for (; parent != None; place = parent, parent = At(place).Parent)
        {
            var whole = Whole(place);
            ref var above = ref At(parent);
            int own = SlotOf(above, place);
            var before = Read(above, own);
            if (before.Min == whole.Min && before.Max == whole.Max)
                return;
            Write(ref above, own, whole.Min, whole.Max);
        }
    }

    int Allocate(bool isLeaf)
    {
        int place = free;
        if (place != None)
            free = At(place).Parent;
        else
        {
            // One element stays spare for the alignment offset. The first call reserves 17
            // elements for 16 nodes, and the 17th node triggers the next growth.
            if (used + 1 >= nodes.Length)
                Reserve(Math.Max(16, used * 2));
            place = used++;
        }
        At(place) = new() { Parent = None, IsLeaf = isLeaf };
        return place;
    }

    void Reserve(int count)
    {
        // Pinned, because the offset is only right as long as the array keeps its address.
        var larger = GC.AllocateArray<Node>(count + 1, pinned: true);
        // The distance to the next multiple of 64: an address that is 16 past one gives 48.
        nint newStart = -(nint)Unsafe.AsPointer(ref larger[0]) & CacheLine - 1;
        for (int i = 0; i < used; i++)
            Unsafe.AddByteOffset(ref larger[i], newStart) = At(i);
        (nodes, start) = (larger, newStart);
    }

    /// <summary>Aligns nodes with cache lines. Without this, each of their vectors would span two lines.</summary>
    ref Node At(int place) => ref Unsafe.AddByteOffset(ref nodes[place], start);

    void Release(int place)
    {
        At(place).Parent = free;
        free = place;
    }

    /// <summary>
    /// Computes a node's box from its entries. The node must not be empty, because Union starts
    /// with the first entry.
    /// </summary>
    Entry Whole(int place)
    {
        Span<Entry> entries = stackalloc Entry[Width];
        ref var node = ref At(place);
        for (int i = 0; i < node.Count; i++)
            entries[i] = Read(node, i);
        return Union(entries[..node.Count], place);
    }

    static Entry Union(ReadOnlySpan<Entry> entries, int child)
    {
        var union = entries[0];
        foreach (ref readonly var entry in entries[1..])
            (union.Min, union.Max) = (Vector3.Min(union.Min, entry.Min), Vector3.Max(union.Max, entry.Max));
        union.Child = child;
        return union;
    }

    /// <summary>
    /// Half the surface, which is enough for comparing: sides of 2, 3 and 4 give 6 + 12 + 8 = 26.
    /// </summary>
    static float Surface(ReadOnlySpan<Entry> entries)
    {
        var box = Union(entries, 0);
        var size = box.Max - box.Min;
        return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
    }

    /// <summary>
    /// Throws if the links between nodes, or between items and leaves, have come apart.
    /// </summary>
    static int SlotOf(in Node node, int child)
    {
        for (int i = 0; i < node.Count; i++)
            if (node.Child[i] == child)
                return i;
        throw new InvalidOperationException("The node doesn't contain this box.");
    }

    static Entry Read(in Node node, int slot) => new()
    {
        Min = new(node.MinX[slot], node.MinY[slot], node.MinZ[slot]),
        Max = new(node.MaxX[slot], node.MaxY[slot], node.MaxZ[slot]),
        Child = node.Child[slot],
    };

    /// <summary>
    /// Changes only the box in this slot. Child, Count and the boxes above are up to the caller.
    /// </summary>
    static void Write(ref Node node, int slot, Vector3 min, Vector3 max)
    {
        Lane(ref node.MinX, slot) = min.X;
        Lane(ref node.MinY, slot) = min.Y;
        Lane(ref node.MinZ, slot) = min.Z;
        Lane(ref node.MaxX, slot) = max.X;
        Lane(ref node.MaxY, slot) = max.Y;
        Lane(ref node.MaxZ, slot) = max.Z;
    }

    /// <summary>
    /// Treats the vector as 16 floats in memory, to write one without rebuilding the vector. The
    /// slot isn't checked and must be 0 to 15.
    /// </summary>
    static ref float Lane(ref Vector512<float> lanes, int slot) => ref Unsafe.Add(ref Unsafe.As<Vector512<float>, float>(ref lanes), slot);
}
