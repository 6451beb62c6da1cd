using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>Finds the cubes that an ellipsoid at rest overlaps. Only checks cube models, no other colliders.</summary>
public static class QBElipsoidOverlapCheck
{
    /// <summary>Whether the ellipsoid overlaps any cube.</summary>
    public static bool ElipsoidOverlapCheckBool(Vector3 radius, Vector3 position, Quaternion rotation, int layerMask, HashSet<int>? ignore)
    {
        var search = new Search(radius, position, rotation, ignore, null);
        Colliders.VisitNear(Around(position, radius, rotation), layerMask, ref search);
        return search.Found;
    }

    /// <summary>Finds all overlapped cubes, with one entry per world object. The caller owns the returned list.</summary>
    public static List<QBOverlapResult> ElipsoidOverlapCheckSector(Vector3 radius, Vector3 position, Quaternion rotation, int layerMask,
        HashSet<int>? ignore)
    {
        var results = new List<QBOverlapResult>();
        var search = new Search(radius, position, rotation, ignore, results);
        Colliders.VisitNear(Around(position, radius, rotation), layerMask, ref search);
        return results;
    }

    /// <summary>Checks the ellipsoid that fills a box in a scene object's local space, with the object moved to a position.</summary>
    public static bool ElipsoidOverlapCheckBool(Vector3 position, Transform transform, Bounds localBounds, int layerMask,
        HashSet<int>? ignore) =>
        ElipsoidOverlapCheckBool(localBounds.Extents * transform.LocalScale, Shift(position, transform, localBounds), transform.Rotation,
            layerMask, ignore);

    /// <inheritdoc cref="ElipsoidOverlapCheckBool(Vector3, Transform, Bounds, int, HashSet{int}?)"/>
    public static List<QBOverlapResult> ElipsoidOverlapCheckSector(Vector3 position, Transform transform, Bounds localBounds, int layerMask,
        HashSet<int>? ignore) =>
        ElipsoidOverlapCheckSector(localBounds.Extents * transform.LocalScale, Shift(position, transform, localBounds), transform.Rotation,
            layerMask, ignore);

    /// <summary>
    /// Computes the shortest way out of the surface that an upright ellipsoid overlaps most deeply; zero if it touches none.
    /// </summary>
    /// <param name="isBuried">Whether the center is inside a cube.</param>
    internal static Vector3 PushOut(Vector3 radius, Vector3 position, int layerMask, HashSet<int>? ignore, out bool isBuried)
    {
        var search = new Deepest(radius, position, ignore);
        Colliders.VisitNear(new(position, radius * 2), layerMask, ref search);
        isBuried = search.Depth >= 1;
        return search.Push;
    }

    static Bounds Around(Vector3 position, Vector3 radius, Quaternion rotation) =>
        new(position, rotation.IsIdentity ? radius * 2 : new(2 * Vectors.MaxComponent(radius)));

    static Vector3 Shift(Vector3 position, Transform transform, Bounds localBounds) =>
        position + transform.ToWorld(localBounds.Center) - transform.Position;

    struct Search(Vector3 radius, Vector3 position, Quaternion rotation, HashSet<int>? ignore, List<QBOverlapResult>? results)
        : IColliderVisitor
    {
        public bool Found { get; private set; }

        public bool Visit(Collider collider, object? meaning)
        {
            if (meaning is not ChunkShape chunk || !chunk.IsMet(ignore))
                return true;
            if (results is null)
                return !(Found = chunk.Overlaps(position, radius, rotation, null));

            int id = chunk.Model.Id, known = results.Count - 1;
            while (known >= 0 && results[known].WoId != id)
                known--;
            var cells = known >= 0 ? results[known].LocalCubePos : [];
            if (chunk.Overlaps(position, radius, rotation, cells) && known < 0)
                results.Add(new(id, cells));
            return true;
        }
    }

    struct Deepest(Vector3 radius, Vector3 position, HashSet<int>? ignore) : IColliderVisitor
    {
        public float Depth;
        public Vector3 Push;

        public bool Visit(Collider collider, object? meaning)
        {
            if (meaning is ChunkShape chunk && chunk.IsMet(ignore))
                chunk.PushOut(position, radius, ref Depth, ref Push);
            return Depth < 1;
        }
    }
}

/// <summary>The cubes of one world object that a shape overlaps.</summary>
/// <param name="WoId">Id of the world object.</param>
/// <param name="LocalCubePos">Cells in the model's grid. At least one.</param>
public readonly record struct QBOverlapResult(int WoId, List<IntVector> LocalCubePos);
