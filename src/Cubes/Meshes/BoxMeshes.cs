namespace Pavuro.Cubes;

/// <summary>Creates boxes for cursors and selections.</summary>
public static class BoxMeshes
{
    /// <summary>The corners at both ends of each edge of a box: both rings, then the vertical edges.</summary>
    static readonly (int From, int To)[] boxEdges =
        [(0, 1), (1, 2), (2, 3), (3, 0), (4, 5), (5, 6), (6, 7), (7, 4), (0, 7), (1, 6), (2, 5), (3, 4)];

    public static Vector3[] GetCorners() => CubeBase.IdentityCorners;

    public static Vector3[] GetCorners(Bounds bounds) => GetCorners(bounds.Min, bounds.Max);

    public static Vector3[] GetCorners(Vector3 min, Vector3 max) =>
    [
        new(min.X, max.Y, min.Z), new(max.X, max.Y, min.Z), max, new(min.X, max.Y, max.Z),
        new(min.X, min.Y, max.Z), new(max.X, min.Y, max.Z), new(max.X, min.Y, min.Z), min,
    ];

    /// <summary>Four vertices for each side of a cell.</summary>
    public static Vector3[] GetVertices() => Cube.GetVertices(GetCorners());

    public static Vector3[] GetVertices(ReadOnlySpan<Vector3> corners) => Cube.GetVertices(corners);

    /// <summary>Adds a closed box to a mesh. With inside out, it is visible from the inside.</summary>
    public static void AddCubeMesh(Mesh mesh, ReadOnlySpan<Vector3> corners, bool insideOut = false)
    {
        int first = mesh.Vertices.Length;
        var triangles = new List<int>(mesh.Triangles);
        var texCoords = new List<Vector2>(mesh.TexCoords);
        for (int a = first; a < first + 24; a += 4)
        {
            triangles.AddRange(insideOut ? [a + 2, a + 3, a, a, a + 1, a + 2] : [a, a + 3, a + 2, a + 2, a + 1, a]);
            texCoords.AddRange([new(0, 0), new(1, 0), new(1, 1), new(0, 1)]);
        }
        mesh.Vertices = [.. mesh.Vertices, .. Cube.GetVertices(corners)];
        mesh.TexCoords = [.. texCoords];
        mesh.Triangles = [.. triangles];
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
    }

    /// <summary>
    /// Adds a thin box along a line, extended by half its width at both ends. Lines without length, which flat objects have, are ignored.
    /// </summary>
    public static void AddCubeLine(Mesh mesh, Vector3 from, Vector3 to, float width)
    {
        if (from == to)
            return;
        float half = width * 0.5f;
        var direction = Vector3.Normalize(to - from);
        var rotation = Rotations.Look(direction);
        var right = Vector3.Transform(Vector3.UnitX, rotation) * half;
        var up = Vector3.Transform(Vector3.UnitY, rotation) * half;
        var (start, end) = (from - direction * half, to + direction * half);
        AddCubeMesh(mesh,
        [
            start - up - right, start - up + right, start + up + right, start + up - right,
            end + up - right, end + up + right, end - up + right, end - up - right,
        ]);
    }

    /// <summary>Adds the twelve edges of a box as thin boxes.</summary>
    public static void AddCubeMeshCubeLines(Mesh mesh, ReadOnlySpan<Vector3> corners, float width)
    {
        foreach (var (from, to) in boxEdges)
            AddCubeLine(mesh, corners[from], corners[to], width);
    }

    /// <summary>The vertices of a triangle of the object's mesh, in object space.</summary>
    public static Vector3[] GetTriangleVertices(int triangle, SceneObject sceneObject)
    {
        var mesh = sceneObject.Get<MeshFilter>()!.Mesh!;
        return [.. mesh.Triangles.AsSpan(3 * triangle, 3).ToArray().Select(vertex => mesh.Vertices[vertex])];
    }
}
