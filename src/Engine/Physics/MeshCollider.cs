/*
 * Answers point, sphere, shape and ray queries against a mesh placed in the world. Place stores
 * the shared MeshShape and the world-to-local matrix that the queries work from; ClosestPoint
 * calls Settle before using them, the Touches and Cast methods don't. A query carries its search
 * volume into the mesh's own space, where the shape's tree picks nearby triangles, and a visitor
 * struct tests these and keeps the result in its fields. Apart from plain rays, the triangle tests
 * run in world space, where uneven scaling can't distort distances or radii.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Pavuro.Engine;

/// <summary>
/// The triangles of a mesh. A closed mesh is solid, an open one a sheet that can be met from both sides.
/// After changing the mesh's triangles, assign it again.
/// </summary>
public sealed class MeshCollider : Collider
{
    MeshShape? shape;
    Matrix4x4 toLocal;

    public Mesh? Mesh
    {
        get;
        set
        {
            // Not compared with the old value, because assigning the same mesh again must also
            // lead to a new placement.
            field = value;
            ShapeChanged();
        }
    }

    private protected override Bounds Place()
    {
        // Without a mesh, shape is null: the bounds shrink to the transform's position, and the
        // Touches and Cast methods answer false.
        shape = Mesh.OrNone() is { } mesh ? MeshShape.Of(mesh) : null;
        toLocal = Transform.WorldToLocal;
        return shape is null ? new(Transform.Position, default) : shape.Bounds.Transform(Transform.LocalToWorld);
    }

    public override Vector3 ClosestPoint(Vector3 worldPoint)
    {
        Settle();
        if (shape is null)
            return Transform.Position;
        if (shape.Contains(Vector3.Transform(worldPoint, toLocal)))
            return worldPoint;
        // The infinite limit lets the first triangle count, however far away it is.
        var nearest = new Nearest(shape, Transform.LocalToWorld, worldPoint, float.PositiveInfinity);
        // Everything within the distance to the box's far corner, so at least one triangle.
        float reach = Vector3.Distance(worldPoint, Bounds.Center) + Bounds.Extents.Length();
        shape.Visit(Around(worldPoint, reach), ref nearest);
        return nearest.Point;
    }

    internal override bool Touches(Vector3 point, float radius)
    {
        if (shape is null)
            return false;
        if (shape.Contains(Vector3.Transform(point, toLocal)))
            return true;
        // A surface has no thickness, so a bare point that isn't inside touches nothing.
        if (radius == 0)
            return false;
        // Nearest compares squared distances: radius 0.5 gives the limit 0.25, and a triangle at
        // exactly that distance still counts.
        var nearest = new Nearest(shape, Transform.LocalToWorld, point, radius * radius);
        shape.Visit(Around(point, radius), ref nearest);
        return nearest.Found;
    }

    internal override bool Touches<T>(in T other, Bounds around)
    {
        if (shape is null)
            return false;
        // A shape wholly inside a closed mesh may meet no triangle, so its center is tested first.
        other.GetCenter(out var center);
        if (shape.Contains(Vector3.Transform(new(center.X, center.Y, center.Z), toLocal)))
            return true;
        var meeting = new Meeting<T>(shape, Transform.LocalToWorld, other);
        shape.Visit(around.Transform(toLocal), ref meeting);
        return meeting.Found;
    }

    internal override bool Touches(Collider other)
    {
        if (shape is null)
            return false;
        var meeting = new ColliderMeeting(shape, Transform.LocalToWorld, other);
        shape.Visit(other.Bounds.Transform(toLocal), ref meeting);
        // If no triangle meets the other collider, it may still lie wholly inside this mesh. The
        // center of its bounds must then be inside both, because that center may be an empty spot
        // of the other collider, as with an open mesh.
        return meeting.Found || shape.Contains(Vector3.Transform(other.Bounds.Center, toLocal)) && other.Touches(other.Bounds.Center, 0);
    }

    internal override bool Cast(Ray ray, float radius, float length, ref RayHit hit)
    {
        if (shape is null)
            return false;
        var origin = Vector3.Transform(ray.Origin, toLocal);
        // Deliberately not normalized, so that a distance means the same in both spaces. At scale
        // 2, the world direction (1, 0, 0) becomes (0.5, 0, 0), and distance 4 leads to the same
        // point either way.
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        var path = new Path(shape, Transform.LocalToWorld, ray, origin, direction, radius, length);
        shape.Visit(origin, direction, length, Around(default, radius).Extents, ref path);
        if (path.Triangle < 0)
            return false;
        var center = ray.At(path.Distance);
        var (a, b, c) = shape.Corners(path.Triangle, Transform.LocalToWorld);
        hit.Distance = path.Distance;
        hit.Triangle = path.Triangle;
        hit.Point = radius == 0 ? center : Triangles.ClosestPoint(center, a, b, c);
        var outward = center - hit.Point;
        // A ray, or a sphere whose center lies on the triangle, gives no usable direction from the
        // hit point. The triangle's own normal serves then, turned against the ray because both
        // sides can be hit.
        if (radius == 0 || outward.LengthSquared() < 1e-14f)
        {
            outward = Vector3.Cross(b - a, c - a);
            if (Vector3.Dot(outward, ray.Direction) > 0)
                outward = -outward;
        }
        hit.Normal = Vector3.Normalize(outward);
        return true;
    }

    // The box, in the mesh's own space, around a ball in the world.
    Bounds Around(Vector3 center, float radius) => new Bounds(center, new(radius * 2)).Transform(toLocal);

    struct Nearest(MeshShape shape, in Matrix4x4 toWorld, Vector3 point, float limit) : BoxTree.IVisitor
    {
        /// <summary>
        /// Copied to a field because a primary constructor's "in" parameter can't be used in Visit.
        /// </summary>
        readonly Matrix4x4 toWorld = toWorld;
        float least = limit;

        internal Vector3 Point;
        internal bool Found;

        public bool Visit(int item)
        {
            var (a, b, c) = shape.Corners(item, toWorld);
            var candidate = Triangles.ClosestPoint(point, a, b, c);
            float distance = Vector3.DistanceSquared(candidate, point);
            if (distance <= least)
                (least, Point, Found) = (distance, candidate, true);
            return true;
        }
    }

    struct Path(MeshShape shape, in Matrix4x4 toWorld, Ray ray, Vector3 localOrigin, Vector3 localDirection, float radius, float length) : BoxTree.IVisitor
    {
        readonly Matrix4x4 toWorld = toWorld;

        internal float Distance = length;
        internal int Triangle = -1;

        public bool Visit(int item)
        {
            float distance;
            // A ray is tested in the mesh's space, which saves transforming the corners. A sphere
            // would be distorted there by uneven scale, so it is tested in the world.
            if (radius == 0)
            {
                var (a, b, c) = shape.Corners(item);
                distance = Triangles.Ray(localOrigin, localDirection, a, b, c);
            }
            else
            {
                var (a, b, c) = shape.Corners(item, toWorld);
                distance = Triangles.Cast(ray.Origin, ray.Direction, radius, a, b, c);
            }
            // With an infinite length, a miss would pass the first comparison, so infinity is
            // excluded separately.
            if (distance <= Distance && !float.IsInfinity(distance))
                (Distance, Triangle) = (distance, item);
            return true;
        }
    }

    struct Meeting<T>(MeshShape shape, in Matrix4x4 toWorld, T other) : BoxTree.IVisitor where T : struct, ISupportMappable
    {
        readonly Matrix4x4 toWorld = toWorld;

        internal bool Found;

        public bool Visit(int item)
        {
            // Both shapes are already in world coordinates, hence no rotation or offset between
            // them. The first overlap ends the search, so Found isn't overwritten afterwards.
            Found = NarrowPhase.Overlap(new TriangleShape(shape.Corners(item, toWorld)), other, JQuaternion.Identity, JVector.Zero);
            return !Found;
        }
    }

    struct ColliderMeeting(MeshShape shape, in Matrix4x4 toWorld, Collider other) : BoxTree.IVisitor
    {
        readonly Matrix4x4 toWorld = toWorld;

        internal bool Found;

        public bool Visit(int item)
        {
            var triangle = new TriangleShape(shape.Corners(item, toWorld));
            Found = other.Touches(triangle, triangle.Bounds);
            return !Found;
        }
    }
}
