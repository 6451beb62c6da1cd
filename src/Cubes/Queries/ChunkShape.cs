using System.Runtime.CompilerServices;

namespace Pavuro.Cubes;

/// <summary>
/// The collision shape of a cube model's chunk, for rays and bodies. Attached to the chunk's collider, so that queries that hit its box
/// have direct access to the cubes. Cells start at 0 within the chunk, centered on integer coordinates.
/// </summary>
public sealed partial class ChunkShape(ICubeModelCollider model, CubeModelChunk chunk, BoxCollider collider)
{
    readonly IntVector first = chunk.FirstCell;
    readonly Transform transform = collider.Transform;
    int transformVersion = -1;
    bool isFlat;
    Matrix4x4 toWorld, toCells;

    /// <summary>The world normals of full faces.</summary>
    Vector3[] normals = [];

    public ICubeModelCollider Model => model;

    /// <summary>The id of the model's world object.</summary>
    public int Id { get; } = model.Id;

    public BoxCollider Collider => collider;

    public CellGrid Cells { get; } = chunk.Cells;

    /// <summary>The cell's position in the model's grid.</summary>
    public IntVector CellAt(int x, int y, int z) => first + new IntVector(x, y, z);

    /// <summary>Whether queries can hit the model. Models that aren't part of the world, such as previews, are ignored.</summary>
    public bool IsMet(HashSet<int>? ignore) => (ignore is null || !ignore.Contains(Id)) && model.IsInWorld;

    // This isn't inlined, and neither is code for rare rays: the traversal is only fast while all its values stay in registers.

    /// <summary>
    /// Finds the first cube on a ray, if it is nearer than <paramref name="contact"/>. A cube that contains the start of the ray is
    /// ignored.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public bool Cast(in Ray ray, float length, ref CubeContact contact)
    {
        if (!UpdateMatrices())
            return false;
        length = float.MinNative(length, contact.Distance);
        var walk = WalkAlong(in ray, length);
        if (!walk.FindCube(Cells.Solid))
            return false;
        if (walk.IsStart || !Cells.IsFull(walk.X, walk.Y, walk.Z))
            return CastOn(in ray, length, ref contact);
        SetContact(in walk, ref contact);
        return true;
    }

    /// <summary>Handles rays that start in a cube or hit a cut one.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    bool CastOn(in Ray ray, float length, ref CubeContact contact)
    {
        // Rays that start inside solid ground ignore faces between two cubes. Other rays can't hit these faces, even with rounding errors.
        bool isBuried = false;
        for (var walk = WalkAlong(in ray, length); walk.FindCube(Cells.Solid); walk.Step())
        {
            if (!Cells.IsFull(walk.X, walk.Y, walk.Z))
            {
                if (CastCut(walk.X, walk.Y, walk.Z, in ray, length, ref contact))
                    return true;
            }
            else if (!walk.IsStart && !(isBuried && Cells.IsHidden(walk.X, walk.Y, walk.Z, walk.Face)))
            {
                SetContact(in walk, ref contact);
                return true;
            }
            isBuried |= walk.IsStart;
        }
        return false;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    CellRayTraversal WalkAlong(in Ray ray, float length)
    {
        // Not normalized: one step is one world unit.
        var step = Vector3.TransformNormal(ray.Direction, toCells);
        // Replaces 0 components with a tiny step, to avoid infinity times 0.
        return new(Vector3.Transform(ray.Origin, toCells), step + Vector3.CopySign(new(1e-20f), step), length);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    void SetContact(in CellRayTraversal walk, ref CubeContact contact)
    {
        contact.Shape = this;
        (contact.X, contact.Y, contact.Z, contact.Face) = (walk.X, walk.Y, walk.Z, walk.Face);
        contact.Distance = walk.Distance;
        contact.Normal = default;
    }

    /// <summary>Finds the first cube that a moving ellipsoid hits, if it is nearer than <paramref name="contact"/>.</summary>
    public bool Sweep(Ray ray, Vector3 radius, Quaternion rotation, float length, ref CubeContact contact)
    {
        if (!UpdateMatrices())
            return false;
        var sweep = new ChunkSweep(Cells, new(toWorld, toCells, ray.Origin, radius, rotation),
            Vector3.TransformNormal(ray.Direction, toCells) * length);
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

    /// <summary>Adds the cells of all cubes that an ellipsoid overlaps. Without a list, only returns whether there is one.</summary>
    public bool Overlaps(Vector3 position, Vector3 radius, Quaternion rotation, List<IntVector>? found)
    {
        if (!UpdateMatrices())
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
    /// Finds the movement that takes an ellipsoid out of the surface, if it is deeper inside than <paramref name="depth"/>. Depth is
    /// relative to its radii; 1 means that its center is inside.
    /// </summary>
    public void PushOut(Vector3 position, Vector3 radius, ref float depth, ref Vector3 push)
    {
        if (!UpdateMatrices())
            return;
        var overlap = new ChunkOverlap(Cells, new(toWorld, toCells, position, radius, Quaternion.Identity));
        bool found = false;
        foreach (var (x, y, z) in overlap.Candidates(surfaceOnly: false))
            found |= overlap.Deeper(x, y, z, ref depth, ref push);
        if (found)
            push = Vector3.TransformNormal(push, toWorld);
    }

    bool CastCut(int x, int y, int z, in Ray ray, float length, ref CubeContact contact)
    {
        Vector3 start = Vector3.Transform(ray.Origin, toCells), step = Vector3.TransformNormal(ray.Direction, toCells);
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
                if (!(distance > 0) || distance > length || !IsWithin(offset + step * distance, a, b, c, normal)
                    || Cells.IsHidden(x, y, z, face))
                    continue;
                length = distance;
                found = true;
                contact = new() { Shape = this, X = x, Y = y, Z = z, Face = face, Distance = distance, Normal = normal };
            }
        }
        return found;
    }

    /// <summary>Updates the matrices. Returns false for a chunk without volume.</summary>
    bool UpdateMatrices()
    {
        // Each movement after the matrix was read changes the version.
        if (transformVersion != transform.Version)
            ComputeMatrices();
        return !isFlat;
    }

    void ComputeMatrices()
    {
        toWorld = Matrix4x4.CreateTranslation(first.ToVector3()) * transform.LocalToWorld;
        isFlat = !Matrix4x4.Invert(toWorld, out toCells);
        if (normals.Length == 0)
            normals = new Vector3[6];
        for (var face = Face.Top; face <= Face.Right; face++)
            normals[(int)face] = NormalToWorld(Cube.GetFaceAxis(face));
        transformVersion = transform.Version;
    }

    public Vector3 NormalOf(Face face) => normals[(int)face];

    /// <summary>Normals stay perpendicular to their surface when a model is stretched.</summary>
    public Vector3 NormalToWorld(Vector3 normal) => Vector3.Normalize(new(
        Vector3.Dot(normal, new(toCells.M11, toCells.M12, toCells.M13)),
        Vector3.Dot(normal, new(toCells.M21, toCells.M22, toCells.M23)),
        Vector3.Dot(normal, new(toCells.M31, toCells.M32, toCells.M33))));

    public static void ReadCorners(ulong bytes, Span<Vector3> corners)
    {
        for (int i = 0; i < 8; i++, bytes >>= 8)
            corners[i] = CubeDataPacker.ByteToVector3((byte)bytes);
    }

    /// <summary>Returns one of the two triangles of a face. Their clockwise side is outside.</summary>
    public static (Vector3 A, Vector3 B, Vector3 C) Half(ReadOnlySpan<Vector3> corners, Corner[] order, int half) => half == 0
        ? (corners[(int)order[0]], corners[(int)order[3]], corners[(int)order[2]])
        : (corners[(int)order[2]], corners[(int)order[1]], corners[(int)order[0]]);

    // Points on an edge belong to both triangles, so that nothing passes between them.
    static bool IsWithin(Vector3 point, Vector3 a, Vector3 b, Vector3 c, Vector3 normal)
    {
        float slack = -1e-5f * normal.LengthSquared();
        return Vector3.Dot(Vector3.Cross(b - a, point - a), normal) >= slack
            && Vector3.Dot(Vector3.Cross(c - b, point - b), normal) >= slack
            && Vector3.Dot(Vector3.Cross(a - c, point - c), normal) >= slack;
    }
}
