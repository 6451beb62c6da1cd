namespace Pavuro.Cubes;

// Editing of cube shapes: moves faces, edges and single corners inside the cell, in steps of the corner grid.
public sealed partial class Cube
{
    /// <summary>Minimum length of a vector with a direction.</summary>
    const float MinLength = 0.00001f;

    /// <summary>Indexes of the two ends of an edge among a face's corners, by <see cref="Edge"/>.</summary>
    static readonly (int First, int Second)[] edgeEnds = [(0, 0), (0, 1), (2, 3), (3, 0), (1, 2)];

    /// <summary>The edge of a face that is nearest to a world position; none if the position isn't beside any edge.</summary>
    public static Edge GetEdge(SceneObject model, Cube cube, Face face, Vector3 point, IntVector cell)
    {
        var nearest = Edge.None;
        float best = 1000;
        for (var edge = Edge.Front; edge <= Edge.Right; edge++)
        {
            var ends = GetEdgeVerticesWorld(model, cube, face, edge, cell);
            var direction = ends[1] - ends[0];
            float along = Vector3.Dot(point - ends[0], direction) / direction.LengthSquared();
            if (!(along is >= 0 and <= 1))
                continue;
            float distance = Vector3.Distance(point, ends[0] + direction * along);
            if (distance < best)
                (best, nearest) = (distance, edge);
        }
        return nearest;
    }

    /// <summary>The two ends of an edge. Without an edge, returns the center of the cell twice.</summary>
    public static Vector3[] GetEdge(Cube cube, Face face, Edge edge)
    {
        if (edge == Edge.None)
            return new Vector3[2];
        var corners = GetFace(cube.Corners, face);
        var (first, second) = edgeEnds[(int)edge];
        return [corners[first], corners[second]];
    }

    public static Vector3[] GetEdgeVerticesWorld(SceneObject model, Cube cube, Face face, Edge edge, IntVector cell) =>
        ToWorld(model, Shift(GetEdge(cube, face, edge), cell));

    public static void SetFace(Cube cube, Face face, ReadOnlySpan<Vector3> vertices)
    {
        var corners = cube.Corners;
        SetFace(corners, face, vertices);
        cube.Corners = corners;
        SetCubeFlags(cube);
    }

    public static void SetFace(Span<Vector3> corners, Face face, ReadOnlySpan<Vector3> vertices)
    {
        for (int i = 0; i < 4; i++)
            corners[(int)FaceShape.Corners[(int)face][i]] = vertices[i];
    }

    public static void SetEdge(Cube cube, Face face, Edge edge, ReadOnlySpan<Vector3> ends)
    {
        var corners = cube.Corners;
        SetEdge(corners, face, edge, ends);
        cube.Corners = corners;
        SetCubeFlags(cube);
    }

    public static void SetEdge(Span<Vector3> corners, Face face, Edge edge, ReadOnlySpan<Vector3> ends)
    {
        if (edge == Edge.None)
            return;
        var (first, second) = edgeEnds[(int)edge];
        corners[(int)FaceShape.Corners[(int)face][first]] = ends[0];
        corners[(int)FaceShape.Corners[(int)face][second]] = ends[1];
    }

    /// <summary>Moves the picked face. It stops at the side of the cell; the state then shows whether to add or remove a cube.</summary>
    public static void MoveFace(CubePickingInfo pick, float length, Vector3 direction, ref CubeOutOfBoundState state)
    {
        var cube = pick.Cube!;
        var vertices = GetFace(cube.Corners, pick.PickedFace);
        AddDeltaToFace(vertices, length, direction);
        bool isOut = FaceIsOutOfCubeBoundery(vertices);
        ClampFace(vertices);
        var corners = cube.Corners;
        SetFace(corners, pick.PickedFace, vertices);
        if (IsLegal(corners))
            SetFace(cube, pick.PickedFace, vertices);

        state = !isOut ? CubeOutOfBoundState.WithinBounds
            : IsCollapsed(cube.Corners) ? CubeOutOfBoundState.OutOfBoundsRemove
            : CubeOutOfBoundState.OutOfBoundsAdd;
    }

    /// <summary>Moves both ends of the picked edge if they stay inside the cell.</summary>
    public static void MoveEdge(CubePickingInfo pick, float length, Vector3 direction, ref CubeOutOfBoundState state)
    {
        var ends = GetEdge(pick.Cube!, pick.PickedFace, pick.PickedEdge);
        AddDeltaToFace(ends, length, direction);
        if (!IsOutOfBound(ends))
        {
            if (TrySetEdge(pick, ends) && state == CubeOutOfBoundState.NoChange)
                state = CubeOutOfBoundState.WithinBounds;
        }
        else if (IsFaceBoxSideAligened(pick.Cube!, pick.PickedFace))
        {
            state = CubeOutOfBoundState.OutOfBoundsAddEdge;
        }
    }

    /// <summary>Moves the selected ends of the picked edge if they stay inside the cell.</summary>
    public static void MoveVertex(CubePickingInfo pick, float length, Vector3 direction, bool first, bool second,
        ref CubeOutOfBoundState state)
    {
        var before = GetEdge(pick.Cube!, pick.PickedFace, pick.PickedEdge);
        Vector3[] ends = [first ? before[0] + length * direction : before[0], second ? before[1] + length * direction : before[1]];
        if (!IsOutOfBound(ends))
        {
            if (TrySetEdge(pick, ends) && !ends.AsSpan().SequenceEqual(before))
                state = CubeOutOfBoundState.WithinBounds;
        }
        else if (IsFaceBoxSideAligened(pick.Cube!, pick.PickedFace))
        {
            Log.Info("Add cube based on corner pull!");
            state = CubeOutOfBoundState.OutOfBoundsAddVertex;
        }
    }

    /// <summary>The corners of a cube that continues a face through the next cell.</summary>
    public static Vector3[] GetCorners(Cube cube, Face face)
    {
        var own = cube.Corners;
        var corners = new Vector3[8];
        var axis = GetFaceAxis(face);
        var order = FaceShape.Corners[(int)face];
        for (int i = 0; i < 4; i++)
        {
            var corner = own[(int)order[i]];
            var flat = corner - axis * Vector3.Dot(corner, axis);
            corners[(int)order[i]] = OntoGrid(flat + axis * 0.5f);
            corners[(int)FaceShape.Partner(order[i], (int)face)] = OntoGrid(flat - axis * 0.5f);
        }
        return corners;
    }

    /// <summary>
    /// The corners of a cube with a quadrilateral cross section along a face's axis. The section is given as seen on top, with coordinates
    /// from 0 to 1.
    /// </summary>
    public static Vector3[] GetCorners(ReadOnlySpan<Vector2> square, Face face)
    {
        var corners = new Vector3[8];
        var rotation = GetFromTopRotation(face);
        var order = FaceShape.Corners[(int)face];
        for (int i = 0; i < 4; i++)
        {
            // The section has the opposite winding.
            var point = square[-i & 3];
            corners[(int)order[i]] = OntoGrid(Vector3.Transform(new(point.X - 0.5f, 0.5f, point.Y - 0.5f), rotation));
            corners[(int)FaceShape.Partner(order[i], (int)face)] =
                OntoGrid(Vector3.Transform(new(point.X - 0.5f, -0.5f, point.Y - 0.5f), rotation));
        }
        return corners;
    }

    /// <summary>The rotation from the top to the given face.</summary>
    public static Quaternion GetFromTopRotation(Face face) => face switch
    {
        Face.Bottom => Rotations.FromAngles(180, 0, 0),
        Face.Front => Rotations.FromAngles(-90, 0, 0),
        Face.Back => Rotations.FromAngles(-90, 180, 0),
        Face.Left => Rotations.FromAngles(-90, 90, 0),
        Face.Right => Rotations.FromAngles(-90, -90, 0),
        _ => Quaternion.Identity,
    };

    /// <summary>The rotation from the given face to the top.</summary>
    public static Quaternion GetToTopRotation(Face face) => Quaternion.Conjugate(GetFromTopRotation(face));

    /// <summary>The corners of the cube after rotating the face to the top.</summary>
    public static Vector3[] RotateFaceToTop(Cube cube, Face face)
    {
        var rotation = GetToTopRotation(face);
        return Array.ConvertAll(cube.Corners, corner => OntoGrid(Vector3.Transform(corner, rotation)));
    }

    /// <summary>Moves a face back to the side of the cell.</summary>
    public static void UnIndentFace(Cube cube, Face face)
    {
        var axis = GetFaceAxis(face);
        var vertices = GetFace(cube.Corners, face);
        foreach (ref var vertex in vertices.AsSpan())
            vertex = OntoGrid(vertex + axis * (0.5f - Vector3.Dot(vertex, axis)));
        SetFace(cube, face, vertices);
    }

    /// <summary>Whether a face is flat on the side of the cell.</summary>
    public static bool IsFaceBoxSideAligened(Cube cube, Face face) =>
        FaceShape.IsFlat(FaceShape.Outline(cube.ToCell().Corners, (int)face), (int)face);

    /// <summary>Whether no face is inside out. Flat faces are allowed.</summary>
    public static bool IsLegal(ReadOnlySpan<Vector3> corners)
    {
        for (var face = Face.Top; face <= Face.Right; face++)
        {
            var order = FaceShape.Corners[(int)face];
            var sum = Vector3.Zero;
            for (int i = 0; i < 4; i++)
                sum += Vector3.Cross(corners[(int)order[i]], corners[(int)order[i + 1 & 3]]);
            if ((double)-Vector3.Dot(Direction(sum), GetFaceAxis(face)) < -0.0001)
                return false;
        }
        return true;
    }

    /// <summary>Whether the cube has no volume: all corners are in one plane, line or point.</summary>
    public static bool IsCollapsed(ReadOnlySpan<Vector3> corners)
    {
        if (!GetPlaneVertices(corners, out var plane))
            return true;
        var normal = Direction(Vector3.Cross(plane[1] - plane[0], plane[2] - plane[0]));
        foreach (var corner in corners)
            if (MathF.Abs(Vector3.Dot(corner - plane[0], normal)) > 0.01f)
                return false;
        return true;
    }

    /// <summary>Finds three corners that aren't collinear. Returns false if there are none.</summary>
    public static bool GetPlaneVertices(ReadOnlySpan<Vector3> corners, out Vector3[] plane)
    {
        plane = new Vector3[3];
        int second = 1;
        while (second < corners.Length && corners[second] == corners[0])
            second++;
        if (second == corners.Length)
            return false;
        var line = Direction(corners[second] - corners[0]);
        for (int third = second + 1; third < corners.Length; third++)
        {
            if (corners[third] == corners[0] || MathF.Abs(Vector3.Dot(Direction(corners[third] - corners[0]), line)) >= 0.99f)
                continue;
            plane = [corners[0], corners[second], corners[third]];
            return true;
        }
        return false;
    }

    /// <summary>Whether any point is outside the cell.</summary>
    public static bool IsOutOfBound(ReadOnlySpan<Vector3> points)
    {
        foreach (var point in points)
            if (!IsInCell(OntoGrid(point)))
                return true;
        return false;
    }

    /// <summary>Whether all corners of a face are outside the cell.</summary>
    public static bool FaceIsOutOfCubeBoundery(ReadOnlySpan<Vector3> vertices)
    {
        foreach (var vertex in vertices)
            if (IsInCell(OntoGrid(vertex)))
                return false;
        return true;
    }

    public static void AddDeltaToFace(Span<Vector3> vertices, float length, Vector3 direction)
    {
        foreach (ref var vertex in vertices)
            vertex += length * direction;
    }

    public static void ClampFace(Span<Vector3> vertices)
    {
        foreach (ref var vertex in vertices)
            vertex = OntoGrid(Vector3.Clamp(vertex, new(-0.5f), new(0.5f)));
    }

    /// <summary>Whether two adjacent corners of a face are at the same position.</summary>
    public static bool IsFaceCollapsed(ReadOnlySpan<Vector3> vertices)
    {
        for (int i = 0; i < 4; i++)
            if (Vector3.Distance(vertices[i], vertices[i + 1 & 3]) < 0.001f)
                return true;
        return false;
    }

    /// <summary>Whether a face is planar and not inside out.</summary>
    public static bool IsFaceValid(ReadOnlySpan<Vector3> vertices, Face face)
    {
        var normal = Direction(Vector3.Cross(Direction(vertices[1] - vertices[0]), Direction(vertices[2] - vertices[1])));
        foreach (var vertex in vertices[1..])
            if (MathF.Abs(Vector3.Dot(vertex - vertices[0], normal)) > 0.00001f)
                return false;
        return Vector3.Dot(GetFaceAxis(face), normal) <= 0;
    }

    public static bool IsCornersValid(ReadOnlySpan<Vector3> corners)
    {
        for (var face = Face.Top; face <= Face.Right; face++)
            if (!IsFaceValid(GetFace(corners, face), face))
                return false;
        return true;
    }

    static bool TrySetEdge(CubePickingInfo pick, Vector3[] ends)
    {
        ClampFace(ends);
        var corners = pick.Cube!.Corners;
        SetEdge(corners, pick.PickedFace, pick.PickedEdge, ends);
        if (!IsLegal(corners))
            return false;
        SetEdge(pick.Cube, pick.PickedFace, pick.PickedEdge, ends);
        return true;
    }

    static bool IsInCell(Vector3 point) => MathF.Max(MathF.Abs(point.X), MathF.Max(MathF.Abs(point.Y), MathF.Abs(point.Z))) <= 0.5f;

    /// <summary>
    /// The nearest point of the corner grid, which continues outside the cell. Needed because models with non-uniform scale don't move by
    /// whole steps.
    /// </summary>
    static Vector3 OntoGrid(Vector3 point) => new Vector3(MathF.Round(point.X * 4), MathF.Round(point.Y * 4), MathF.Round(point.Z * 4)) / 4;

    static Vector3 Direction(Vector3 vector)
    {
        float length = vector.Length();
        return length > MinLength ? vector / length : Vector3.Zero;
    }
}
