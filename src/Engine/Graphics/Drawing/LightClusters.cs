using System.Numerics;
using System.Runtime.Intrinsics;

namespace Pavuro.Engine;

/// <summary>
/// Sorts the lights in view into clusters (columns, rows and depth slices), so that each pixel only checks the few lights that can reach
/// it, regardless of their total number.
/// </summary>
sealed class LightClusters
{
    internal const int Columns = 20, Rows = 12, Slices = 16;
    const int Cells = Columns * Rows * Slices, MaxPerCell = 255, MaxEntries = 60000, Together = 16;

    /// <summary>Lights with at least this range are meant to be seen from far away.</summary>
    const float Large = 20;

    /// <summary>The distance at which the last slice begins.</summary>
    const float Depth = 400;

    readonly int[] counts = new int[Cells];
    readonly (int First, int Last)[] slices = new (int, int)[1024];

    /// <summary>The cells that a light reaches in each slice.</summary>
    readonly Part[] parts = new Part[1024 * Slices];
    int seenCount;

    /// <summary>The distance at which each slice begins. The last one has no end.</summary>
    static readonly float[] distances = [0, .. Enumerable.Range(1, Slices - 1).Select(slice => MathF.Pow(Depth, slice / (float)Slices)),
        float.PositiveInfinity];

    readonly record struct Part(byte X0, byte X1, byte Y0, byte Y1)
    {
        internal static Part Whole => new(0, Columns - 1, 0, Rows - 1);
    }

    /// <summary>
    /// The positions by coordinate, and the inverse of the squared range, so that many lights can be checked at the same time.
    /// </summary>
    readonly float[] xs = new float[1024], ys = new float[1024], zs = new float[1024], inverses = new float[1024];

    /// <summary>Two vectors per light: the position with the inverse of the squared range, and the color.</summary>
    internal Vector4[] Lamps { get; } = new Vector4[2048];

    internal int LampCount => seenCount;

    /// <summary>The start and length of each cell's list, followed by the lists.</summary>
    internal int[] Lists { get; } = new int[Cells + MaxEntries];

    internal int ListLength { get; private set; }

    internal static float DepthScale { get; } = Slices / MathF.Log(Depth);

    /// <summary>Finds the lights in view.</summary>
    /// <param name="farthest">Lights fade out up to this distance, except for large ones. 0: no lights at all.</param>
    internal void Build(in Matrix4x4 view, in Matrix4x4 projection, in Frustum frustum, float farthest)
    {
        // Clear the cells that the previous image's lights reached.
        var (first, end) = FindSlices();
        Array.Clear(counts, first, end - first);
        Array.Clear(Lists, first, end - first);
        seenCount = 0;
        foreach (var light in Light.All)
        {
            if (light.Kind != LightKind.Point || light.Intensity <= 0 || light.Range <= 0 || seenCount == slices.Length)
                continue;
            var position = light.Transform.Position;
            if (frustum.Sees(new(position, light.Range)))
                Place(light, position, view, projection, farthest);
        }
        // The unused entries of the last group never reach anything.
        for (int lamp = seenCount; lamp % Together != 0; lamp++)
            inverses[lamp] = float.PositiveInfinity;
        int start = 0;
        for (int lamp = 0; lamp < seenCount; lamp++)
        {
            for (int z = slices[lamp].First; z <= slices[lamp].Last; z++)
            {
                var (x0, x1, y0, y1) = parts[lamp * Slices + z];
                for (int y = y0; y <= y1; y++)
                {
                    var lists = Row(Lists, y, z, x0, x1);
                    var most = Row(counts, y, z, x0, x1);
                    for (int x = 0; x < lists.Length && x < most.Length; x++)
                    {
                        // The first light that reaches a cell reserves space for all of them. The remaining space is counted as a negative
                        // number.
                        if (most[x] > 0)
                        {
                            int count = Math.Min(most[x], Math.Min(MaxPerCell, MaxEntries - start));
                            (lists[x], most[x]) = (start << 8, -count);
                            start += count;
                        }
                        if (most[x] == 0)
                            continue;
                        most[x]++;
                        Lists[Cells + (lists[x] >> 8) + (lists[x] & 255)] = lamp;
                        lists[x]++;
                    }
                }
            }
        }
        ListLength = Cells + start;
    }

    /// <summary>The cells between the nearest and the farthest slice that the lights in view reach.</summary>
    (int First, int End) FindSlices()
    {
        int first = Slices, end = 0;
        for (int lamp = 0; lamp < seenCount; lamp++)
            (first, end) = (Math.Min(first, slices[lamp].First), Math.Max(end, slices[lamp].Last + 1));
        return first < end ? (first * Rows * Columns, end * Rows * Columns) : default;
    }

    /// <summary>The lights in view that reach the box. If there are too many for a set, some are missing.</summary>
    internal LightSet Reach(Vector4 center, Vector3 extents)
    {
        var found = new LightSet();
        for (int lamp = 0; lamp < seenCount && found.Count <= LightSet.MaxCount; lamp += Together)
        {
            Vector512<float> x = Way(xs, lamp, center.X, extents.X), y = Way(ys, lamp, center.Y, extents.Y),
                z = Way(zs, lamp, center.Z, extents.Z);
            var reaches = Vector512.LessThan((x * x + y * y + z * z) * Vector512.Create(inverses, lamp), Vector512<float>.One);
            for (ulong bits = reaches.ExtractMostSignificantBits(); bits != 0; bits &= bits - 1)
                found.Add(lamp + BitOperations.TrailingZeroCount(bits));
        }
        return found;

        // The distance from the box to several lights along one axis.
        static Vector512<float> Way(float[] places, int lamp, float middle, float extent) =>
            Vector512.MaxNative(Vector512.Abs(Vector512.Create(places, lamp) - Vector512.Create(middle)) - Vector512.Create(extent),
                Vector512<float>.Zero);
    }

    void Place(Light light, Vector3 position, in Matrix4x4 view, in Matrix4x4 projection, float farthest)
    {
        var center = Vector3.Transform(position, view);
        float distance = center.Length();
        if (farthest > 0 && light.Range >= Large)
            farthest = float.PositiveInfinity;
        if (distance >= farthest)
            return;
        float strength = light.Intensity * Math.Min(1, 4 * (1 - distance / farthest));
        bool flat = projection.M44 == 1;
        float range = light.Range, near = Math.Max(0.1f, center.Z - range), far = center.Z + range;
        int first = Slice(near), last = Slice(far);

        (xs[seenCount], ys[seenCount], zs[seenCount], inverses[seenCount]) = (position.X, position.Y, position.Z, 1 / (range * range));
        Lamps[seenCount * 2] = new(position, 1 / (range * range));
        Lamps[seenCount * 2 + 1] = (light.Color * strength).ToVector();
        slices[seenCount] = (first, last);
        for (int z = first; z <= last; z++)
        {
            // If a sphere ends exactly between two cells, rounding may put its end before its start.
            float from = Math.Max(near, distances[z]);
            var part = FindPart(from, Math.Max(from, Math.Min(far, distances[z + 1])), projection);
            parts[seenCount * Slices + z] = part;
            for (int y = part.Y0; y <= part.Y1; y++)
                AddOne(Row(counts, y, z, part.X0, part.X1));
        }
        seenCount++;

        // Between two distances, the sphere is treated as a disk with its maximum radius there.
        Part FindPart(float from, float to, in Matrix4x4 projection)
        {
            // Very close to the camera, and without perspective, a light may reach everything.
            if (from <= 0.1f || flat)
                return Part.Whole;
            float off = center.Z - Math.Clamp(center.Z, from, to), radius = MathF.Sqrt(Math.Max(0, range * range - off * off));
            return new(Cell(center.X - radius, -1, projection.M11, Columns), Cell(center.X + radius, 1, projection.M11, Columns),
                Cell(center.Y - radius, -1, projection.M22, Rows), Cell(center.Y + radius, 1, projection.M22, Rows));

            // The outermost cell on this side in which the light is visible.
            byte Cell(float place, int side, float scale, int cells) =>
                (byte)Math.Clamp((int)((scale * place / (place * side > 0 ? from : to) * 0.5f + 0.5f) * cells), 0, cells - 1);
        }
    }

    static void AddOne(Span<int> cells)
    {
        for (; cells.Length >= Vector128<int>.Count; cells = cells[Vector128<int>.Count..])
            (Vector128.Create<int>(cells) + Vector128<int>.One).CopyTo(cells);
        foreach (ref int cell in cells)
            cell++;
    }

    static Span<int> Row(int[] cells, int y, int z, int x0, int x1) => cells.AsSpan((z * Rows + y) * Columns + x0, x1 - x0 + 1);

    static int Slice(float distance) => Math.Clamp((int)(MathF.Log(Math.Max(0.01f, distance)) * DepthScale), 0, Slices - 1);
}

/// <summary>A few lights by index. If there are too many, only the count is complete.</summary>
record struct LightSet
{
    internal const int MaxCount = 4;

    ulong numbers;

    internal int Count { get; private set; }

    internal readonly int this[int index] => (int)(numbers >> 16 * index & 0xffff);

    internal void Add(int lamp)
    {
        if (Count < MaxCount)
            numbers |= (ulong)lamp << 16 * Count;
        Count++;
    }
}
