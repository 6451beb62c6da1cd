using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Sorts the lamps in view into cells of the picture (columns, rows and slices of distance), so that a pixel looks only at
/// the few that can reach it, however many there are.
/// </summary>
sealed class LampGrid
{
    internal const int Columns = 32, Rows = 18, Slices = 16;
    const int Cells = Columns * Rows * Slices, MostInCell = 255, MostEntries = 60000;

    /// <summary>Distance at which the last slice begins.</summary>
    const float Depth = 400;

    readonly int[] counts = new int[Cells];
    readonly (Light Light, int X0, int X1, int Y0, int Y1, int Z0, int Z1)[] seen = new (Light, int, int, int, int, int, int)[1024];
    int seenCount;

    /// <summary>Two vectors for each lamp: its place with the inverse of its squared reach, its colour.</summary>
    internal Vector4[] Lamps { get; } = new Vector4[2048];

    internal int LampCount => seenCount;

    /// <summary>For each cell where its list begins and how long it is, then the lists.</summary>
    internal int[] Lists { get; } = new int[Cells + MostEntries];

    internal int ListLength { get; private set; }

    internal static float DepthScale { get; } = Slices / MathF.Log(Depth);

    /// <summary>Finds the lamps in view.</summary>
    /// <param name="farthest">They fade away up to this distance.</param>
    internal void Build(in Matrix4x4 view, in Matrix4x4 projection, in Frustum frustum, float farthest)
    {
        seenCount = 0;
        Array.Clear(counts);
        foreach (var light in Light.All)
        {
            if (light.Kind != LightKind.Point || light.Intensity <= 0 || light.Range <= 0 || seenCount == seen.Length)
                continue;
            var position = light.Transform.Position;
            if (frustum.Sees(new(position, light.Range)))
                Place(light, position, view, projection, farthest);
        }
        // Nearer and farther slices than the lamps reach are empty.
        int first = Cells, end = 0, start = 0;
        for (int lamp = 0; lamp < seenCount; lamp++)
        {
            first = Math.Min(first, seen[lamp].Z0 * Rows * Columns);
            end = Math.Max(end, (seen[lamp].Z1 + 1) * Rows * Columns);
        }
        Array.Clear(Lists, 0, first);
        Array.Clear(Lists, end, Cells - end);
        for (int cell = first; cell < end; cell++)
        {
            int count = Math.Min(counts[cell], Math.Min(MostInCell, MostEntries - start));
            Lists[cell] = start << 8;
            counts[cell] = count;
            start += count;
        }
        ListLength = Cells + start;
        for (int lamp = 0; lamp < seenCount; lamp++)
        {
            var (_, x0, x1, y0, y1, z0, z1) = seen[lamp];
            for (int z = z0; z <= z1; z++)
                for (int y = y0; y <= y1; y++)
                {
                    var lists = Row(Lists, y, z, x0, x1);
                    var most = Row(counts, y, z, x0, x1);
                    for (int x = 0; x < lists.Length && x < most.Length; x++)
                    {
                        int length = lists[x] & 255;
                        if (length == most[x])
                            continue;
                        Lists[Cells + (lists[x] >> 8) + length] = lamp;
                        lists[x]++;
                    }
                }
        }
    }

    /// <summary>The lamps in view that light something in the box.</summary>
    internal LampSet Reach(Vector4 center, Vector3 extents)
    {
        var middle = center.AsVector3();
        var found = new LampSet();
        for (int lamp = 0; lamp < seenCount; lamp++)
        {
            var way = Vector3.Max(Vector3.Abs(Lamps[lamp * 2].AsVector3() - middle) - extents, Vector3.Zero);
            if (way.LengthSquared() * Lamps[lamp * 2].W < 1)
                found.Add(lamp);
        }
        return found;
    }

    void Place(Light light, Vector3 position, in Matrix4x4 view, in Matrix4x4 projection, float farthest)
    {
        var center = Vector3.Transform(position, view);
        float distance = center.Length();
        if (distance >= farthest)
            return;
        float strength = light.Intensity * Math.Min(1, 4 * (1 - distance / farthest));
        bool flat = projection.M44 == 1;
        float range = light.Range, near = Math.Max(0.1f, center.Z - range), far = center.Z + range;
        var (x0, x1) = Span(center.X, projection.M11, Columns);
        var (y0, y1) = Span(center.Y, projection.M22, Rows);
        int z0 = Slice(near), z1 = Slice(far);

        Lamps[seenCount * 2] = new(position, 1 / (range * range));
        Lamps[seenCount * 2 + 1] = (light.Color * strength).ToVector();
        seen[seenCount++] = (light, x0, x1, y0, y1, z0, z1);
        for (int z = z0; z <= z1; z++)
            for (int y = y0; y <= y1; y++)
                foreach (ref int count in Row(counts, y, z, x0, x1))
                    count++;

        (int, int) Span(float along, float scale, int cells)
        {
            // Around the camera, and where there is no perspective, a lamp may reach everywhere.
            if (near <= 0.1f || flat)
                return (0, cells - 1);
            float low = along - range, high = along + range;
            low = scale * low / (low < 0 ? near : far);
            high = scale * high / (high > 0 ? near : far);
            return (Cell(low), Cell(high));

            int Cell(float place) => Math.Clamp((int)((place * 0.5f + 0.5f) * cells), 0, cells - 1);
        }
    }

    static Span<int> Row(int[] cells, int y, int z, int x0, int x1) => cells.AsSpan((z * Rows + y) * Columns + x0, x1 - x0 + 1);

    static int Slice(float distance) => Math.Clamp((int)(MathF.Log(Math.Max(0.01f, distance)) * DepthScale), 0, Slices - 1);
}

/// <summary>Some lamps by their numbers, as long as they are few.</summary>
record struct LampSet
{
    internal const int Most = 4;

    ulong numbers;

    internal int Count { get; private set; }

    internal readonly int this[int index] => (int)(numbers >> 16 * index & 0xffff);

    internal void Add(int lamp)
    {
        if (Count < Most)
            numbers |= (ulong)lamp << 16 * Count;
        Count++;
    }
}
