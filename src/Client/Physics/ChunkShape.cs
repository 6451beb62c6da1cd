namespace Pavuro.Client.Physics;

/// <summary>
/// A chunk of a cube model as rays and bodies meet it. Its collider carries one, so that a search which comes upon the box has the
/// cubes at hand. Cells count from 0 within the chunk, centred on whole numbers.
/// </summary>
public sealed partial class ChunkShape(ICubeModelCollider model, CubeModelChunk chunk, BoxCollider collider)
{
    const int Last = CellGrid.Size - 1;

    readonly IntVector first = chunk.FirstCell;
    int placed = -1;
    bool isFlat;
    Matrix4x4 toWorld, toCells;

    public ICubeModelCollider Model => model;

    public BoxCollider Collider => collider;

    public CellGrid Cells { get; } = chunk.Cells;

    /// <summary>The cell's place in the model's grid.</summary>
    public IntVector CellAt(int x, int y, int z) => first + new IntVector(x, y, z);

    /// <summary>Models that are no part of the world, such as previews, are met by nobody.</summary>
    internal bool IsMet(HashSet<int>? ignore)
    {
        int id = model.Id;
        return ignore?.Contains(id) != true && (QBGameControllerBase.WOCM is not { } registry || ReferenceEquals(registry.GetWorldObjectClient(id), model));
    }

    /// <summary>The first cube on a ray, if it is nearer than <paramref name="contact"/>. A cube in which the ray starts isn't seen.</summary>
    internal bool Cast(Ray ray, float length, ref CubeContact contact)
    {
        if (!Settle())
            return false;
        // The step isn't made a unit vector: one of it is one unit of the world.
        Vector3 start = Vector3.Transform(ray.Origin, toCells), step = Vector3.TransformNormal(ray.Direction, toCells);
        // An axis that the ray doesn't follow gets a tiny step: no infinity times 0.
        var tiny = Vector3.Abs(step);
        step = new(tiny.X < 1e-20f ? 1e-20f : step.X, tiny.Y < 1e-20f ? 1e-20f : step.Y, tiny.Z < 1e-20f ? 1e-20f : step.Z);
        var inverse = Vector3.One / step;
        Vector3 a = (new Vector3(-0.5f) - start) * inverse, b = (new Vector3(Last + 0.5f) - start) * inverse;
        float enter = MathF.Max(0, Largest(Vector3.Min(a, b))), leave = MathF.Min(MathF.Min(length, contact.Distance), Smallest(Vector3.Max(a, b)));
        if (!(enter <= leave))
            return false;

        Vector3 from = start + step * enter, to = start + step * leave;
        Vector3 low = Vector3.Min(from, to), high = Vector3.Max(from, to);
        var walk = new CellWalk(from, step, CellOf(low), CellOf(high));
        // Half a cell against the ray, to where it enters a cube.
        var side = new Vector3(MathF.CopySign(0.5f, step.X), MathF.CopySign(0.5f, step.Y), MathF.CopySign(0.5f, step.Z));
        // Rays that start in solid ground see no face between two cubes. Others can't meet one, however the numbers are rounded.
        bool isBuried = false;
        while (walk.FindCube(Cells))
        {
            int x = walk.X, y = walk.Y, z = walk.Z;
            if (Cells.IsFull(x, y, z))
            {
                var enters = (new Vector3(x, y, z) - side - start) * inverse;
                float distance = Largest(enters);
                var face = distance == enters.X ? step.X > 0 ? Face.Left : Face.Right
                    : distance == enters.Y ? step.Y > 0 ? Face.Bottom : Face.Top
                    : step.Z > 0 ? Face.Front : Face.Back;
                if (distance <= 0)
                {
                    isBuried = true;
                }
                else if (!isBuried || !Cells.IsHidden(x, y, z, face))
                {
                    if (distance > leave)
                        return false;
                    contact = new() { Shape = this, X = x, Y = y, Z = z, Face = face, Distance = distance, Normal = NormalToWorld(Cube.GetFaceAxis(face)) };
                    return true;
                }
            }
            else if (CastCut(x, y, z, start, step, leave, ref contact))
            {
                return true;
            }
            else
            {
                isBuried |= enter == 0;
            }
            if (!walk.Step())
                return false;
        }
        return false;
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
            Point = Vector3.Transform(sweep.Point, toWorld), Normal = NormalToWorld(sweep.Normal),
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
                contact = new() { Shape = this, X = x, Y = y, Z = z, Face = face, Distance = distance, Normal = NormalToWorld(normal) };
            }
        }
        return found;
    }

    /// <summary>Brings the matrices up to date; false for a chunk without volume.</summary>
    bool Settle()
    {
        var place = collider.Transform;
        // Reading the matrix brings the version up to date.
        ref readonly var matrix = ref place.LocalToWorld;
        if (placed == place.Version)
            return !isFlat;
        placed = place.Version;
        toWorld = Matrix4x4.CreateTranslation(first.ToVector3()) * matrix;
        isFlat = !Matrix4x4.Invert(toWorld, out toCells);
        return !isFlat;
    }

    // Normals keep standing on their surface when a model is stretched; their length doesn't count.
    Vector3 NormalToWorld(Vector3 normal) => new(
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

    static IntVector CellOf(Vector3 point)
    {
        var cell = Vector3.Clamp(point + new Vector3(0.5f), Vector3.Zero, new(Last));
        return new((int)cell.X, (int)cell.Y, (int)cell.Z);
    }

    static float Largest(Vector3 v) => MathF.Max(v.X, MathF.Max(v.Y, v.Z));

    static float Smallest(Vector3 v) => MathF.Min(v.X, MathF.Min(v.Y, v.Z));
}
