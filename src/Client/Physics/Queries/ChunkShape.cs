namespace Pavuro.Client.Physics;

/// <summary>
/// A chunk of a cube model as rays and bodies meet it. Its collider carries one, so that a search which comes upon the box has the
/// cubes at hand. Cells count from 0 within the chunk, centred on whole numbers.
/// </summary>
public sealed partial class ChunkShape(ICubeModelCollider model, CubeModelChunk chunk, BoxCollider collider)
{
    const int Last = CellGrid.Size - 1;

    /// <summary>
    /// Through which face a ray comes into a cell, by the axis of its step (times 8) and the directions that it follows upwards, one bit
    /// each. A table, for this is a different one with every ray, and no branch could foresee it.
    /// </summary>
    static readonly Face[] EntryFaces = [.. Enumerable.Range(0, 24).Select(i => (i / 8, (i >> i / 8 & 1) != 0) switch
    {
        (0, true) => Face.Left,
        (0, _) => Face.Right,
        (1, true) => Face.Bottom,
        (1, _) => Face.Top,
        (_, true) => Face.Front,
        _ => Face.Back,
    })];

    readonly IntVector first = chunk.FirstCell;
    readonly Transform place = collider.Transform;
    int placed = -1;
    bool isFlat;
    Matrix4x4 toWorld, toCells;

    public ICubeModelCollider Model => model;

    /// <summary>Of the model's world object.</summary>
    public int Id { get; } = model.Id;

    public BoxCollider Collider => collider;

    public CellGrid Cells { get; } = chunk.Cells;

    /// <summary>The cell's place in the model's grid.</summary>
    public IntVector CellAt(int x, int y, int z) => first + new IntVector(x, y, z);

    /// <summary>Models that are no part of the world, such as previews, are met by nobody.</summary>
    internal bool IsMet(HashSet<int>? ignore)
    {
        if (ignore is not null && ignore.Contains(Id))
            return false;
        return QBGameControllerBase.WOCM is not { } registry || ReferenceEquals(registry.GetWorldObjectClient(Id), model);
    }

    /// <summary>The first cube on a ray, if it is nearer than <paramref name="contact"/>. A cube in which the ray starts isn't seen.</summary>
    internal bool Cast(in Ray ray, float length, ref CubeContact contact)
    {
        if (!Settle())
            return false;
        // The step isn't made a unit vector: one of it is one unit of the world.
        Vector3 start = Vector3.Transform(ray.Origin, toCells), step = Vector3.TransformNormal(ray.Direction, toCells);
        // An axis that the ray doesn't follow gets a tiny step: no infinity times 0.
        step += Vector3.CopySign(new(1e-20f), step);
        var inverse = Vector3.One / step;
        // Half a cell along the ray: it leaves a cell there, and enters one on the other side.
        var side = Vector3.CopySign(new(0.5f), step);
        Vector3 middle = new(Last * 0.5f), reach = side * (Last + 1), near = (middle - reach - start) * inverse, far = (middle + reach - start) * inverse;
        float enter = float.MaxNative(near.X, float.MaxNative(near.Y, near.Z)), leave = float.MinNative(far.X, float.MinNative(far.Y, far.Z));
        leave = float.MinNative(leave, float.MinNative(length, contact.Distance));
        bool startsWithin = enter < 0;
        if (startsWithin)
            enter = 0;
        if (!(enter <= leave))
            return false;

        var cell = Vector3.Clamp(start + step * enter + new Vector3(0.5f), Vector3.Zero, new(Last));
        int x = (int)cell.X, y = (int)cell.Y, z = (int)cell.Z, stepX = step.X > 0 ? 1 : -1, stepY = step.Y > 0 ? 1 : -1, stepZ = step.Z > 0 ? 1 : -1;
        Vector3 next = (new Vector3(x, y, z) + side - start) * inverse, delta = Vector3.Abs(inverse);
        float nextX = next.X, nextY = next.Y, nextZ = next.Z;
        float entered = enter;
        int axis = -1, directions = (stepX + 1 | (stepY + 1) * 2 | (stepZ + 1) * 4) >> 1;
        var solid = Cells.Solid;
        // Rays that start in solid ground see no face between two cubes. Others can't meet one, however the numbers are rounded.
        bool isBuried = false;
        while (true)
        {
            if ((solid[CellGrid.RowOf(y, z)] >> x & 1) != 0)
            {
                if (!Cells.IsFull(x, y, z))
                {
                    if (CastCut(x, y, z, start, step, leave, ref contact))
                        return true;
                    isBuried |= startsWithin;
                }
                else if (startsWithin)
                {
                    isBuried = true;
                }
                else
                {
                    if (axis < 0)
                        axis = near.X == enter ? 0 : near.Y == enter ? 1 : 2;
                    var face = EntryFaces[axis * 8 + directions];
                    if (!isBuried || !Cells.IsHidden(x, y, z, face))
                    {
                        contact.Shape = this;
                        (contact.X, contact.Y, contact.Z, contact.Face) = (x, y, z, face);
                        contact.Distance = entered;
                        contact.Normal = default;
                        return true;
                    }
                }
            }
            startsWithin = false;
            if (nextX < nextY && nextX < nextZ)
            {
                (entered, axis) = (nextX, 0);
                x += stepX;
                nextX += delta.X;
            }
            else if (nextY < nextZ)
            {
                (entered, axis) = (nextY, 1);
                y += stepY;
                nextY += delta.Y;
            }
            else
            {
                (entered, axis) = (nextZ, 2);
                z += stepZ;
                nextZ += delta.Z;
            }
            if (entered > leave || (uint)(x | y | z) > Last)
                return false;
        }
    }

    /// <summary>The first cube that an ellipsoid meets on its way, if it is nearer than <paramref name="contact"/>.</summary>
    internal bool Sweep(Ray ray, Vector3 radius, Quaternion rotation, float length, ref CubeContact contact)
    {
        if (!Settle())
            return false;
        var sweep = new ChunkSweep(Cells, new(toWorld, toCells, ray.Origin, radius, rotation), Vector3.TransformNormal(ray.Direction, toCells) * length);
        sweep.Free = sweep.Length * MathF.Min(1, contact.Distance / length);
        if (!sweep.Run())
            return false;
        contact = new()
        {
            Shape = this, X = sweep.X, Y = sweep.Y, Z = sweep.Z, Face = sweep.Face, Distance = length * (sweep.Free / sweep.Length),
            Point = Vector3.Transform(sweep.Point, toWorld), Normal = sweep.Normal,
        };
        return true;
    }

    /// <summary>Adds the cells of cubes that an ellipsoid overlaps, or tells of the first one when there is no list.</summary>
    internal bool Overlaps(Vector3 position, Vector3 radius, Quaternion rotation, List<IntVector>? found)
    {
        if (!Settle())
            return false;
        var overlap = new ChunkOverlap(Cells, new(toWorld, toCells, position, radius, rotation));
        bool any = false;
        foreach (var (x, y, z) in overlap.Candidates(surfaceOnly: false))
        {
            if (!overlap.Touches(x, y, z))
                continue;
            any = true;
            if (found is null)
                break;
            found.Add(CellAt(x, y, z));
        }
        return any;
    }

    /// <summary>
    /// The way out for an ellipsoid that reaches deeper than <paramref name="depth"/> into the surface. That is measured in its own
    /// radii; 1 is a buried centre.
    /// </summary>
    internal void PushOut(Vector3 position, Vector3 radius, ref float depth, ref Vector3 push)
    {
        if (!Settle())
            return;
        var overlap = new ChunkOverlap(Cells, new(toWorld, toCells, position, radius, Quaternion.Identity));
        bool found = false;
        foreach (var (x, y, z) in overlap.Candidates(surfaceOnly: false))
            found |= overlap.Deeper(x, y, z, ref depth, ref push);
        if (found)
            push = Vector3.TransformNormal(push, toWorld);
    }

    bool CastCut(int x, int y, int z, Vector3 start, Vector3 step, float length, ref CubeContact contact)
    {
        Span<Vector3> corners = stackalloc Vector3[8];
        ReadCorners(Cells[x, y, z].Corners, corners);
        var offset = start - new Vector3(x, y, z);
        bool found = false;
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            var order = FaceShape.Corners[(int)face];
            for (int half = 0; half < 2; half++)
            {
                var (a, b, c) = Half(corners, order, half);
                var normal = Vector3.Cross(b - a, c - a);
                float approach = Vector3.Dot(normal, step);
                if (approach >= 0)
                    continue;
                float distance = Vector3.Dot(normal, a - offset) / approach;
                if (!(distance > 0) || distance > length || !IsWithin(offset + step * distance, a, b, c, normal) || Cells.IsHidden(x, y, z, face))
                    continue;
                length = distance;
                found = true;
                contact = new() { Shape = this, X = x, Y = y, Z = z, Face = face, Distance = distance, Normal = normal };
            }
        }
        return found;
    }

    /// <summary>Brings the matrices up to date; false for a chunk without volume.</summary>
    bool Settle()
    {
        // Whatever moves it after its matrix was read changes the version.
        if (placed != place.Version)
            Place();
        return !isFlat;
    }

    void Place()
    {
        toWorld = Matrix4x4.CreateTranslation(first.ToVector3()) * place.LocalToWorld;
        isFlat = !Matrix4x4.Invert(toWorld, out toCells);
        placed = place.Version;
    }

    /// <summary>Normals keep standing on their surface when a model is stretched; only their length changes.</summary>
    internal Vector3 NormalToWorld(Vector3 normal) => new(
        Vector3.Dot(normal, new(toCells.M11, toCells.M12, toCells.M13)),
        Vector3.Dot(normal, new(toCells.M21, toCells.M22, toCells.M23)),
        Vector3.Dot(normal, new(toCells.M31, toCells.M32, toCells.M33)));

    internal static void ReadCorners(ulong bytes, Span<Vector3> corners)
    {
        for (int i = 0; i < 8; i++, bytes >>= 8)
            corners[i] = CubeDataPacker.ByteToVector3((byte)bytes);
    }

    /// <summary>A face is two triangles, which show their clockwise side to the outside.</summary>
    internal static (Vector3 A, Vector3 B, Vector3 C) Half(ReadOnlySpan<Vector3> corners, Corner[] order, int half) => half == 0
        ? (corners[(int)order[0]], corners[(int)order[3]], corners[(int)order[2]])
        : (corners[(int)order[2]], corners[(int)order[1]], corners[(int)order[0]]);

    // Points on an edge belong to both sides of it: nothing slips through between two triangles.
    static bool IsWithin(Vector3 point, Vector3 a, Vector3 b, Vector3 c, Vector3 normal)
    {
        float slack = -1e-5f * normal.LengthSquared();
        return Vector3.Dot(Vector3.Cross(b - a, point - a), normal) >= slack && Vector3.Dot(Vector3.Cross(c - b, point - b), normal) >= slack
            && Vector3.Dot(Vector3.Cross(a - c, point - c), normal) >= slack;
    }
}
