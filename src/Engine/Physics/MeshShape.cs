/*
 * Keeps a searchable copy of a mesh's triangles and tells whether a point is inside them. Of
 * returns the cached shape while the mesh's version is unchanged and builds a new one otherwise.
 * The constructor merges the mesh's parts, fills the tree with one box per triangle and finds out
 * whether the surface is closed, which Contains depends on. Callers pass a visitor to Visit, which
 * receives triangle numbers from the tree and reads their positions through Corners. TriangleShape
 * presents one triangle as a convex shape to the overlap test.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Pavuro.Engine;

/// <summary>A mesh's triangles in its own space, found by place. Shared by all colliders of the mesh.</summary>
sealed class MeshShape
{
    /// <summary>
    /// The keys are held weakly, so an entry doesn't keep its mesh alive.
    /// </summary>
    static readonly ConditionalWeakTable<Mesh, MeshShape> known = [];

    readonly int version;
    readonly Vector3[] vertices;
    readonly int[] indices;
    readonly BoxTree tree = new();
    readonly bool isClosed;

    MeshShape(Mesh mesh)
    {
        version = mesh.Version;
        // A copy, so that later edits of the mesh can't put the vertices at odds with the tree's
        // boxes.
        vertices = [.. mesh.Vertices];
        var all = new List<int>();
        // Triangle numbers run on through the parts: if part 0 has 30 indices, part 1 starts at
        // triangle 10.
        for (int part = 0; part < mesh.PartCount; part++)
            all.AddRange(mesh.GetTriangles(part));
        indices = [.. all];
        Vector3 min = new(float.PositiveInfinity), max = new(float.NegativeInfinity);
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            var box = new TriangleShape(Corners(i / 3)).Bounds;
            tree.Insert(i / 3, box.Min, box.Max);
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
        }
        // Without a triangle, min and max are still infinite and would make no valid box.
        Bounds = indices.Length < 3 ? default : Bounds.FromMinMax(min, max);
        // Four triangles are the fewest that can enclose space. Two identical ones back to back
        // have no rim either, but no inside.
        isClosed = indices.Length >= 12 && HasNoRim();
    }

    internal Bounds Bounds { get; }

    internal static MeshShape Of(Mesh mesh)
    {
        if (known.TryGetValue(mesh, out var shape) && shape.version == mesh.Version)
            return shape;
        shape = new(mesh);
        known.AddOrUpdate(mesh, shape);
        return shape;
    }

    internal (Vector3 A, Vector3 B, Vector3 C) Corners(int triangle) =>
        (vertices[indices[triangle * 3]], vertices[indices[triangle * 3 + 1]], vertices[indices[triangle * 3 + 2]]);

    internal (Vector3 A, Vector3 B, Vector3 C) Corners(int triangle, in Matrix4x4 toWorld)
    {
        var (a, b, c) = Corners(triangle);
        return (Vector3.Transform(a, toWorld), Vector3.Transform(b, toWorld), Vector3.Transform(c, toWorld));
    }

    internal void Visit<T>(Bounds box, ref T visitor) where T : BoxTree.IVisitor => tree.Box(box.Min, box.Max, ref visitor);

    /// <summary>
    /// The tree takes the length by reference. It gets this method's own copy, so the caller's
    /// value stays as it was.
    /// </summary>
    internal void Visit<T>(Vector3 origin, Vector3 direction, float length, Vector3 margin, ref T visitor) where T : BoxTree.IVisitor =>
        tree.Ray(origin, direction, ref length, margin, ref visitor);

    /// <summary>Inside a closed mesh: a line outwards crosses its skin an odd number of times.</summary>
    internal bool Contains(Vector3 point)
    {
        if (!isClosed || !Bounds.Contains(point))
            return false;
        var crossings = new Crossings(this, point);
        float length = float.PositiveInfinity;
        tree.Ray(point, Crossings.Direction, ref length, default, ref crossings);
        // From within a solid cube the line crosses 1 face. From a cavity inside a closed mesh it
        // crosses 2, so the cavity counts as outside.
        return crossings.Count % 2 == 1;
    }

    // Each edge, by the places of its ends, belongs to an even number of triangles.
    bool HasNoRim()
    {
        // Holds the edges met an odd number of times so far. Positions are compared, not indices,
        // because meshes often repeat a vertex where normals or texture coordinates differ.
        // Positions must match exactly.
        var open = new HashSet<(Vector3, Vector3)>();
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            var (a, b, c) = Corners(i / 3);
            Toggle(a, b);
            Toggle(b, c);
            Toggle(c, a);
        }
        return open.Count == 0;

        void Toggle(Vector3 from, Vector3 to)
        {
            // Neighboring triangles usually run along a shared edge in opposite directions.
            // Sorting the ends by X, then Y, then Z gives both the same key.
            bool ordered = from.X != to.X ? from.X < to.X : from.Y != to.Y ? from.Y < to.Y : from.Z < to.Z;
            var edge = ordered ? (from, to) : (to, from);
            if (!open.Remove(edge))
                open.Add(edge);
        }
    }

    struct Crossings(MeshShape shape, Vector3 point) : BoxTree.IVisitor
    {
        // Along no axis and no diagonal, so that it meets faces and not edges.
        internal static readonly Vector3 Direction = Vector3.Normalize(new(0.5377f, 0.8123f, 0.2259f));

        internal int Count;

        public bool Visit(int item)
        {
            var (a, b, c) = shape.Corners(item);
            if (!float.IsInfinity(Triangles.Ray(point, Direction, a, b, c)))
                Count++;
            // The count needs every crossing, so the search isn't cut short.
            return true;
        }
    }
}

readonly struct TriangleShape((Vector3 A, Vector3 B, Vector3 C) corners) : ISupportMappable
{
    internal Bounds Bounds => Bounds.FromMinMax(
        Vector3.Min(corners.A, Vector3.Min(corners.B, corners.C)), Vector3.Max(corners.A, Vector3.Max(corners.B, corners.C)));

    public void SupportMap(in JVector direction, out JVector result)
    {
        var toward = new Vector3(direction.X, direction.Y, direction.Z);
        float a = Vector3.Dot(toward, corners.A), b = Vector3.Dot(toward, corners.B), c = Vector3.Dot(toward, corners.C);
        // The corner farthest along the direction. Only the order of the products matters, so the
        // direction needs no particular length.
        var best = a >= b && a >= c ? corners.A : b >= c ? corners.B : corners.C;
        result = new(best.X, best.Y, best.Z);
    }

    public void GetCenter(out JVector point)
    {
        // The average of the corners lies within the triangle, as the center of a convex shape
        // must.
        var center = (corners.A + corners.B + corners.C) / 3;
        point = new(center.X, center.Y, center.Z);
    }
}
