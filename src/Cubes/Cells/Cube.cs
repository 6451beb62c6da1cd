namespace Pavuro.Cubes;

/// <summary>
/// One cube taken out of a model: changing it changes nothing there until it is stored again. This file is its geometry; how
/// builders reshape it is in Cube.Shaping.cs.
/// </summary>
public sealed partial class Cube : CubeBase
{
    /// <summary>A cube that owns the two arrays from now on.</summary>
    public Cube(byte[] byteCorners, byte[] faceMaterials) : base(byteCorners, faceMaterials) { }

    /// <summary>Reads what follows the flag byte of a cube's record.</summary>
    public Cube(BytePacker stream, byte flagByte) : base(stream, flagByte) { }

    public Cube(CubeCell cell, FaceFlags hiddenSides = 0) : base(cell) => HiddenSides = hiddenSides;

    /// <summary>The faces that neighbours covered when the cube was taken out.</summary>
    public FaceFlags HiddenSides { get; set; }

    public Cube Clone() => new(ToCell());

    public static Cube? Clone(Cube? cube) => cube?.Clone();

    /// <summary>Reads a number of single cubes with their cells.</summary>
    public static Dictionary<IntVector, Cube> CreateFromBytePackage(BytePacker stream)
    {
        // A cell, the flags and a material are the least.
        int count = stream.ReadCount(8);
        var cubes = new Dictionary<IntVector, Cube>(count);
        for (int i = 0; i < count; i++)
        {
            var cell = new IntVector(stream.ReadInt16(), stream.ReadInt16(), stream.ReadInt16());
            cubes[cell] = new(stream, stream.ReadByte());
        }
        return cubes;
    }

    public static byte[] CreateMaterialArray(byte material) => [material, material, material, material, material, material];

    public static void SetMaterial(Cube cube, Face face, byte material) => cube.FaceMaterials[(int)face] = material;

    /// <summary>The face's corners in drawing order.</summary>
    public static Vector3[] GetFace(ReadOnlySpan<Vector3> corners, Face face)
    {
        var vertices = new Vector3[4];
        GetFace(corners, vertices, face);
        return vertices;
    }

    /// <summary>The first face that has all three vertices of a triangle; the top when none has.</summary>
    public static Face GetFace(ReadOnlySpan<Vector3> corners, Vector3 a, Vector3 b, Vector3 c)
    {
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            var vertices = GetFace(corners, face);
            if (Has(vertices, a) && Has(vertices, b) && Has(vertices, c))
                return face;
        }
        return Face.Top;

        static bool Has(Vector3[] vertices, Vector3 point) => Array.Exists(vertices, vertex => Vector3.Distance(vertex, point) <= 0.001f);
    }

    /// <summary>Four vertices for each face in turn. The first eight are the corners, which are top and bottom as they stand.</summary>
    public static Vector3[] GetVertices(ReadOnlySpan<Vector3> corners) =>
    [
        .. corners, .. GetFace(corners, Face.Front), .. GetFace(corners, Face.Back), .. GetFace(corners, Face.Left),
        .. GetFace(corners, Face.Right),
    ];

    public static Vector3[] GetVertices(Cube cube) => GetVertices(cube.Corners);

    /// <summary>The same in the model's space.</summary>
    public static Vector3[] GetVerticesWorldAxisAligned(Cube cube, IntVector cell) => Shift(GetVertices(cube), cell);

    /// <summary>The face's vertices in the world, for a model shown by a scene object.</summary>
    public static Vector3[] GetFaceVerticesWorld(SceneObject model, Cube cube, Face face, IntVector cell) =>
        ToWorld(model, Shift(GetFace(cube.Corners, face), cell));

    /// <summary>The direction a face looks in.</summary>
    public static Vector3 GetFaceAxis(Face face) => face switch
    {
        Face.Top => Vector3.UnitY,
        Face.Bottom => -Vector3.UnitY,
        Face.Front => -Vector3.UnitZ,
        Face.Back => Vector3.UnitZ,
        Face.Left => -Vector3.UnitX,
        Face.Right => Vector3.UnitX,
        _ => Vector3.Zero,
    };

    /// <summary>The cell on the other side of a face.</summary>
    public static IntVector GetCubePosAboveFace(IntVector cell, Face face)
    {
        var axis = GetFaceAxis(face);
        return cell + new IntVector(axis.X, axis.Y, axis.Z);
    }

    /// <summary>
    /// The face that looks most nearly in a direction of the model's space; x goes before y before z where they are equal.
    /// </summary>
    public static Face GetFaceIdentityFromLocalDir(Vector3 direction)
    {
        var (x, y, z) = (MathF.Abs(direction.X), MathF.Abs(direction.Y), MathF.Abs(direction.Z));
        if (x >= y && x >= z)
            return direction.X < 0 ? Face.Left : Face.Right;
        if (y >= x && y >= z)
            return direction.Y < 0 ? Face.Bottom : Face.Top;
        if (z >= x && z >= y)
            return direction.Z < 0 ? Face.Front : Face.Back;
        Log.Error("no face found");
        return Face.Front;
    }

    /// <summary>Writes three corners into the caller's triangle; numbers beyond 11 write nothing.</summary>
    public static void GetTriangle(int number, Span<Vector3> triangle, ReadOnlySpan<Vector3> corners)
    {
        if ((uint)number > 11)
            return;
        var (a, b, c) = number switch { 1 => (0, 2, 3), 2 => (4, 5, 6), 3 => (4, 6, 7), _ => (0, 1, 2) };
        (triangle[0], triangle[1], triangle[2]) = (corners[a], corners[b], corners[c]);
    }

    static Vector3[] Shift(Vector3[] points, IntVector cell)
    {
        foreach (ref var point in points.AsSpan())
            point += cell.ToVector3();
        return points;
    }

    static Vector3[] ToWorld(SceneObject model, Vector3[] points)
    {
        foreach (ref var point in points.AsSpan())
            point = model.Transform.ToWorld(point);
        return points;
    }
}

/// <summary>The edges of a face, seen from outside; none while the whole face is meant.</summary>
public enum Edge
{
    None,
    Front,
    Back,
    Left,
    Right,
}

/// <summary>What one step of a drag came to.</summary>
public enum CubeOutOfBoundState
{
    /// <summary>The cube changed inside its cell.</summary>
    WithinBounds,

    /// <summary>The face was pushed out of the cell: a cube belongs beyond it.</summary>
    OutOfBoundsAdd,

    /// <summary>The face was pushed through the whole cube, which is flat now and can go.</summary>
    OutOfBoundsRemove,

    NoChange,

    /// <summary>An edge of a flat face was pulled out of the cell.</summary>
    OutOfBoundsAddEdge,

    /// <summary>A corner of a flat face was pulled out of the cell.</summary>
    OutOfBoundsAddVertex,
}

/// <summary>What a modelling tool did.</summary>
public enum EditCubeChange
{
    None,
    VertexMoved,
    EdgeMoved,
    FaceMoved,
    CubeUnindented,
    CubeAdded,
    CubePainted,
    CubeDeleted,
}
