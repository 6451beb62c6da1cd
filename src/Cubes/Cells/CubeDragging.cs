namespace Pavuro.Cubes;

/// <summary>What a pointer's movement does to a picked cube.</summary>
public static class CubeDragging
{
    /// <summary>How near to an edge's end, as a part of its length, the end itself is held.</summary>
    const float ForceEdgeDistance = 0.15f;

    /// <summary>What part of a step the pointer must have gone to make it. More than half, or it would tremble between two.</summary>
    const float StepStart = 0.6f;

    /// <summary>Marks the ends of the picked edge that the pick is close to as held.</summary>
    public static void HoldNearEnds(CubePickingInfo pick, SceneObject model)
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

        float step = GridPoints.CubeSegmentSize * ScaleFactor(model.SceneObject, pick.PickedFace) / Mean(model.Scale);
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
}
