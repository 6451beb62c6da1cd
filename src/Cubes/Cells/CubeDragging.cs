namespace Pavuro.Cubes;

/// <summary>Changes a picked cube when the pointer is dragged.</summary>
public static class CubeDragging
{
    /// <summary>Maximum distance from an edge's end at which that end is selected, as a fraction of the edge's length.</summary>
    const float ForceEdgeDistance = 0.15f;

    /// <summary>
    /// The fraction of a step that the pointer has to move to trigger the step. More than half, to avoid jitter between two steps.
    /// </summary>
    const float StepStart = 0.6f;

    /// <summary>Selects the ends of the picked edge that are close to the picked point.</summary>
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
    /// Converts pointer movement along the picked face's axis into steps of the corner grid, and moves the face, edge or edge ends by one
    /// step. During a drag, call it in each frame, then again without movement until nothing moves. The dragged part stays under the
    /// pointer. If it can't move further, it waits until the pointer returns.
    /// </summary>
    /// <param name="pointerMovement">Pixels to the right and up.</param>
    /// <param name="steps">Movement that hasn't triggered a step yet. The caller stores it, initially 0.</param>
    /// <param name="applied">Sum of all steps of this drag. The caller stores it, initially 0.</param>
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
            steps += Vector2.Dot(MovementPerPixel(camera, pick.Point + worldAxis * applied, worldAxis), pointerMovement);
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
    /// Returns the movement along an axis for each pixel, at the given point. Axes that point at the camera have no length on the screen:
    /// moving the pointer up then moves along the axis, and the movement per pixel is limited.
    /// </summary>
    static Vector2 MovementPerPixel(Camera camera, Vector3 point, Vector3 axis)
    {
        const float MinLength = 0.3f, NoLength = 0.03f;
        var axisPixels = PixelsTo(axis);
        float full = PixelsTo(camera.Transform.Right * axis.Length()).Length(), length = axisPixels.Length();
        if (!(full > 0))
            return default;
        var direction = length > full * NoLength ? axisPixels / length : Vector2.UnitY;
        return direction / MathF.Max(length, full * MinLength);

        // Uses only a fraction of the distance, because the other end may be behind the camera.
        Vector2 PixelsTo(Vector3 offset)
        {
            const float Fraction = 0.01f;
            var between = camera.WorldToScreen(point + offset * Fraction) - camera.WorldToScreen(point);
            return new Vector2(between.X, between.Y) / Fraction;
        }
    }

    static float Mean(Vector3 scale) => (scale.X + scale.Y + scale.Z) / 3;
}
