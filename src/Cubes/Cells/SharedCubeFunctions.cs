namespace Pavuro.Cubes;

/// <summary>The grid, boxes drawn for cursors and selections, and what a pointer's movement does to a picked cube.</summary>
public static class SharedCubeFunctions
{
    /// <summary>The size of a cell, and of the steps in which corners move.</summary>
    public const float Gridsize = 1, CubeSegmentSize = 0.25f;

    public const float LowestCubeSize = 0.0625f, NoneGridSize = 0.0625f;

    /// <summary>How near to an edge's end, as a part of its length, the end itself is held.</summary>
    const float ForceEdgeDistance = 0.15f;

    /// <summary>What part of a step the pointer must have gone to make it. More than half, or it would tremble between two.</summary>
    const float StepStart = 0.6f;

    static readonly (LayerFlags Normal, LayerFlags Selected)[] selectionLayers =
    [
        (LayerFlags.Default, LayerFlags.CamRotateTarget),
        (LayerFlags.Logic, LayerFlags.LogicSelected),
        (LayerFlags.Player, LayerFlags.PlayerSelected),
    ];

    /// <summary>Corners at the two ends of each edge of a box: both rings, then the uprights.</summary>
    static readonly (int From, int To)[] boxEdges =
        [(0, 1), (1, 2), (2, 3), (3, 0), (4, 5), (5, 6), (6, 7), (7, 4), (0, 7), (1, 6), (2, 5), (3, 4)];

    /// <summary>The largest model that can be built, in cells.</summary>
    public static IntVector CubeConstraint => new(24, 24, 24);

    public static Vector3 CubeConstraintVector3 => CubeConstraint.ToVector3();

    /// <summary>The point of a turned grid nearest to a place, such that an object of that scale has its sides on grid planes there.</summary>
    public static Vector3 GetClosestGridPoint(Vector3 position, Quaternion rotation, float gridSize, Vector3 scale)
    {
        var offset = Vector3.Transform(scale, rotation) * 0.5f;
        var steps = Vector3.Transform(position - offset, Quaternion.Conjugate(rotation)) / gridSize;
        return Vector3.Transform(Round(steps) * gridSize, rotation) + offset;
    }

    /// <summary>The cell that is nearest to a point of the world, or that has it above its lower border when floored.</summary>
    public static IntVector WorldToLocal(SceneObject model, Vector3 point, bool floor)
    {
        var local = model.Transform.ToLocal(point);
        var cell = floor ? Floor(local) : Round(local);
        return new(cell.X, cell.Y, cell.Z);
    }

    /// <summary>The middle of a cell in the world.</summary>
    public static Vector3 LocalToWorld(SceneObject model, IntVector cell) => model.Transform.ToWorld(cell.ToVector3());

    /// <summary>Snaps a point down to the cells' own grid, each cell cut into segments.</summary>
    public static Vector3 WorldPosToValidGridPos(SceneObject model, Vector3 point, int segments)
    {
        if (segments < 1)
        {
            Log.Error("CubeSegments is at least 1");
            segments = 1;
        }
        float step = (float)Math.Round(1.0 / segments, 2);
        var local = model.Transform.ToLocal(point);
        var border = Floor(local) - new Vector3(0.5f);
        return model.Transform.ToWorld(border + step * Floor((local - border) / step));
    }

    /// <summary>The chunk of a cell. Chunks lie centred on the multiples of their size, a power of two.</summary>
    public static IntVector CubePosToChunk(IntVector cell, int chunkSize)
    {
        int half = chunkSize / 2, shift = BitOperations.Log2((uint)chunkSize);
        return new(cell.X + half >> shift, cell.Y + half >> shift, cell.Z + half >> shift);
    }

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

    /// <summary>Adds a closed box to what the mesh holds, to be seen from within when inside out.</summary>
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

    /// <summary>Adds a thin box along a line, which it passes by half its width at both ends. A flat thing has lines without a length.</summary>
    public static void AddCubeLine(Mesh mesh, Vector3 from, Vector3 to, float width)
    {
        if (from == to)
            return;
        float half = width * 0.5f;
        var direction = Vector3.Normalize(to - from);
        var turn = Rotations.Look(direction);
        var right = Vector3.Transform(Vector3.UnitX, turn) * half;
        var up = Vector3.Transform(Vector3.UnitY, turn) * half;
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

    /// <summary>The vertices of a triangle of the object's mesh, in the object's space.</summary>
    public static Vector3[] GetTriangleVertices(int triangle, SceneObject sceneObject)
    {
        var mesh = sceneObject.Get<MeshFilter>()!.Mesh!;
        return [.. mesh.Triangles.AsSpan(3 * triangle, 3).ToArray().Select(vertex => mesh.Vertices[vertex])];
    }

    /// <summary>The box in the world around all shown meshes of the object and those below; null when there are none.</summary>
    public static Bounds? GetAxisAlignedBoundsRecursively(Transform transform) => transform.GetVisibleBounds();

    public static Bounds? GetAxisAlignedBoundsRecursively(IEnumerable<Transform> transforms) => transforms.GetVisibleBounds();

    /// <summary>The middle of all shown meshes, or the origin.</summary>
    public static Vector3 GetWorldCenter(Transform transform) => GetAxisAlignedBoundsRecursively(transform)?.Center ?? Vector3.Zero;

    public static Vector3 GetWorldCenter(IEnumerable<Transform> transforms) => GetAxisAlignedBoundsRecursively(transforms)?.Center ?? Vector3.Zero;

    /// <summary>Moves an object and all below between their normal layers and those that show them as selected.</summary>
    public static void SetLayerRecursively(Transform transform, bool select)
    {
        foreach (var (normal, selected) in selectionLayers)
        {
            var (from, to) = select ? (normal, selected) : (selected, normal);
            if (transform.Object.Layer != LayerOf(from))
                continue;
            transform.Object.Layer = LayerOf(to);
            break;
        }
        foreach (var child in transform.Object.Children)
            SetLayerRecursively(child.Transform, select);

        static int LayerOf(LayerFlags layer) => BitOperations.TrailingZeroCount((int)layer);
    }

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

    /// <summary>Marks the ends of the picked edge that the pick is close to as held.</summary>
    public static void GetVertices(CubePickingInfo pick, SceneObject model)
    {
        if (pick.PickedEdge == Edge.None || pick.Cube is null)
            return;
        var ends = Cube.GetEdge(pick.Cube, pick.PickedFace, pick.PickedEdge);
        float reach = Vector3.Distance(ends[0], ends[1]) * ScaleFactor(model) * ForceEdgeDistance;
        var places = Cube.GetEdgeVerticesWorld(model, pick.Cube, pick.PickedFace, pick.PickedEdge, pick.ILocalPos);
        pick.PickedEdgeIndex0 |= reach > Vector3.Distance(pick.Point, places[0]);
        pick.PickedEdgeIndex1 |= reach > Vector3.Distance(pick.Point, places[1]);
    }

    public static float ScaleFactor(SceneObject model) => Mean(model.Transform.LocalScale);

    /// <summary>The scale along the axis of a face.</summary>
    public static float ScaleFactor(SceneObject model, Face face)
    {
        var scale = model.Transform.LocalScale;
        switch (face)
        {
            case Face.Top or Face.Bottom:
                return scale.Y;
            case Face.Front or Face.Back:
                return scale.Z;
            case Face.Left or Face.Right:
                return scale.X;
            default:
                Log.Error("No face");
                return 0;
        }
    }

    /// <summary>
    /// Turns the pointer's movement along the picked face's axis into steps of the corner grid and moves what is held by one: the face,
    /// the edge or its ends. While a drag lasts it is called in each frame, and again without movement until nothing moves any more. What
    /// is held stays under the pointer; where it can't go on, it waits until the pointer is back.
    /// </summary>
    /// <param name="pointerMovement">Pixels to the right and up.</param>
    /// <param name="steps">Movement that hasn't made a step yet; the caller keeps it, 0 at first.</param>
    /// <param name="applied">All steps of this drag; the caller keeps it, 0 at first.</param>
    public static CubeOutOfBoundState MoveEdge(Camera camera, ICubeModelObject model, CubePickingInfo pick, Vector2 pointerMovement,
        ref float steps, ref float applied, out bool moved, bool firstEnd, bool secondEnd, out EditCubeChange change)
    {
        (moved, change) = (false, EditCubeChange.None);
        if (model.PrototypeCubeModel[pick.ILocalPos].IsEmpty)
            return CubeOutOfBoundState.WithinBounds;

        var state = CubeOutOfBoundState.NoChange;
        var axis = Cube.GetFaceAxis(pick.PickedFace);
        if (pointerMovement != Vector2.Zero)
        {
            var worldAxis = model.SceneObject.Transform.VectorToWorld(axis);
            steps += Vector2.Dot(WayOnScreen(camera, pick.Point + worldAxis * applied, worldAxis), pointerMovement);
        }

        float step = CubeSegmentSize * ScaleFactor(model.SceneObject, pick.PickedFace) / Mean(model.Scale);
        if (!(MathF.Abs(steps) >= step * StepStart))
            return state;
        float distance = MathF.CopySign(step, steps);
        if (pick.PickedEdge == Edge.None)
        {
            Cube.MoveFace(pick, distance, axis, ref state);
            change = EditCubeChange.FaceMoved;
        }
        else if (firstEnd || secondEnd)
        {
            Cube.MoveVertex(pick, distance, axis, firstEnd, secondEnd, ref state);
            change = EditCubeChange.VertexMoved;
        }
        else
        {
            Cube.MoveEdge(pick, distance, axis, ref state);
            change = EditCubeChange.EdgeMoved;
        }
        moved = state != CubeOutOfBoundState.NoChange;
        if (!moved)
            return state;
        steps -= distance;
        applied += distance;
        return state;
    }

    /// <summary>
    /// What a pixel of movement is worth along an axis that is seen at some point. An axis that points at the eye has no length on the
    /// screen: upwards is along it then, and no pixel counts for too much.
    /// </summary>
    static Vector2 WayOnScreen(Camera camera, Vector3 point, Vector3 axis)
    {
        const float Shortest = 0.3f, Nothing = 0.03f;
        var way = PixelsTo(axis);
        float full = PixelsTo(camera.Transform.Right * axis.Length()).Length(), length = way.Length();
        if (!(full > 0))
            return default;
        var direction = length > full * Nothing ? way / length : Vector2.UnitY;
        return direction / MathF.Max(length, full * Shortest);

        // A part of the way only: the other end may lie behind the eye.
        Vector2 PixelsTo(Vector3 offset)
        {
            const float Part = 0.01f;
            var between = camera.WorldToScreen(point + offset * Part) - camera.WorldToScreen(point);
            return new Vector2(between.X, between.Y) / Part;
        }
    }

    static float Mean(Vector3 scale) => (scale.X + scale.Y + scale.Z) / 3;

    static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));

    static Vector3 Floor(Vector3 v) => new(MathF.Floor(v.X), MathF.Floor(v.Y), MathF.Floor(v.Z));
}
