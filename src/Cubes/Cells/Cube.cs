namespace Pavuro.Cubes;

/// <summary>
/// An editable copy of one cube. Changes have no effect on the model until the cube is stored again. This file contains the geometry,
/// Cube.Shaping.cs the editing.
/// </summary>
public sealed partial class Cube : CubeBase
{
    /// <summary>Takes ownership of the two arrays.</summary>
    public Cube(byte[] byteCorners, byte[] faceMaterials) : base(byteCorners, faceMaterials) { }

    /// <summary>Reads the rest of a cube's record after the flag byte.</summary>
    public Cube(BytePacker stream, byte flagByte) : base(stream, flagByte) { }

    public Cube(CubeCell cell, FaceFlags hiddenSides = 0) : base(cell) => HiddenSides = hiddenSides;

    /// <summary>The faces that were covered by adjacent cubes when this copy was made.</summary>
    public FaceFlags HiddenSides { get; set; }

    public Cube Clone() => new(ToCell());

    public static Cube? Clone(Cube? cube) => cube?.Clone();

    /// <summary>Reads a number of cubes with their cells.</summary>
    public static Dictionary<IntVector, Cube> CreateFromBytePackage(BytePacker stream)
    {
        // The minimum per cube: a cell, the flags and a material.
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

    /// <summary>The first face that contains all three vertices of a triangle, or the top if there is none.</summary>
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

    /// <summary>Four vertices per face. The first eight are the corners, which are the top and bottom faces.</summary>
    public static Vector3[] GetVertices(ReadOnlySpan<Vector3> corners) =>
    [
        .. corners, .. GetFace(corners, Face.Front), .. GetFace(corners, Face.Back), .. GetFace(corners, Face.Left),
        .. GetFace(corners, Face.Right),
    ];

    public static Vector3[] GetVertices(Cube cube) => GetVertices(cube.Corners);

    /// <summary>The same in model space.</summary>
    public static Vector3[] GetVerticesWorldAxisAligned(Cube cube, IntVector cell) => Shift(GetVertices(cube), cell);

    /// <summary>The world positions of the face's vertices, for a model with the given scene object.</summary>
    public static Vector3[] GetFaceVerticesWorld(SceneObject model, Cube cube, Face face, IntVector cell) =>
        ToWorld(model, Shift(GetFace(cube.Corners, face), cell));

    /// <summary>The outward direction of a face.</summary>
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

    /// <summary>The face with the direction nearest to one in model space. For equal components, x comes before y before z.</summary>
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

    /// <summary>Writes three corners into the caller's triangle. Numbers above 11 are ignored.</summary>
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

/// <summary>The edges of a face, seen from outside. None means the whole face.</summary>
public enum Edge
{
    None,
    Front,
    Back,
    Left,
    Right,
}

/// <summary>The result of one drag step.</summary>
public enum CubeOutOfBoundState
{
    /// <summary>The cube changed inside its cell.</summary>
    WithinBounds,

    /// <summary>The face was dragged out of the cell, so a cube should be added there.</summary>
    OutOfBoundsAdd,

    /// <summary>The face was dragged through the whole cube, which is now flat and can be removed.</summary>
    OutOfBoundsRemove,

    NoChange,

    /// <summary>An edge of a flat face was dragged out of the cell.</summary>
    OutOfBoundsAddEdge,

    /// <summary>A corner of a flat face was dragged out of the cell.</summary>
    OutOfBoundsAddVertex,
}

/// <summary>The kind of change made by a cube editing tool.</summary>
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
