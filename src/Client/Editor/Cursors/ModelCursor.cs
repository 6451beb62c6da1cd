using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>
/// The visuals of the modeling tool: the part of the cube that would move, cells where an edit was rejected, and the laser that other
/// players see.
/// </summary>
sealed class ModelCursor
{
    const float LaserSeconds = 0.2f;

    /// <summary>Distance from a dragged edge to the end of the laser, as a fraction of the way to the face's center.</summary>
    const float LaserInset = 0.2f;

    readonly FaceCursor faceCursor = new();
    readonly CellCursor errorCursor = new(TemplatePool.Instance.CellCursorErrorMaterial);

    internal IndentArea IndentArea { get; } = new();

    static LaserCommandsManager Laser => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands;

    internal bool CursorVisible
    {
        set => faceCursor.IsVisible = errorCursor.Active = IndentArea.IsVisible = value;
    }

    /// <summary>Marks a cell where an edit isn't allowed.</summary>
    internal void SetErrorCursor(IntVector cell, SceneObject model) => errorCursor.SetCursor(cell, model);

    /// <param name="moving">The dragged part.</param>
    /// <param name="selected">The part under the pointer.</param>
    /// <param name="hasAdded">Whether a cube was added in this frame.</param>
    internal void UpdateCursor(CubePickingInfo? moving, CubePickingInfo? selected, SceneObject model, bool paintsOnPlane, bool hasAdded)
    {
        var shown = moving ?? selected;
        faceCursor.IsVisible = shown is not null;
        if (shown is not null)
            faceCursor.UpdateCursor(shown, model);
        if (moving is not null)
            IndentArea.UpdateIndentArea(moving, model);
        else if (shown is null)
            IndentArea.IsVisible = false;
        errorCursor.UpdateCursor();
        PointLaser(moving, selected, model, paintsOnPlane, hasAdded);
    }

    internal void Remove()
    {
        faceCursor.Remove();
        errorCursor.Remove();
        IndentArea.Remove();
    }

    static void PointLaser(CubePickingInfo? moving, CubePickingInfo? selected, SceneObject model, bool paintsOnPlane, bool hasAdded)
    {
        if (paintsOnPlane)
        {
            if (!DrawPlane.Pick(out var point))
                return;
            Laser.ActivateLaserForDuration(LaserSeconds);
            Laser.UpdatePosition(point);
        }
        else if (moving is not null)
        {
            Laser.UpdatePosition(GetDragTarget(moving, model));
            Laser.ActivateLaserForDuration(LaserSeconds);
        }
        else if (hasAdded)
        {
            Laser.ActivateLaserForDuration(LaserSeconds);
        }
        else if (selected is not null)
        {
            Laser.UpdatePosition(selected.Point);
        }
    }

    static Vector3 GetDragTarget(CubePickingInfo pick, SceneObject model)
    {
        var corners = Cube.GetFaceVerticesWorld(model, pick.Cube!, pick.PickedFace, pick.ILocalPos);
        var middle = (corners[0] + corners[1] + corners[2] + corners[3]) / 4;
        if (pick.PickedEdge == Edge.None)
            return middle;
        var ends = Cube.GetEdgeVerticesWorld(model, pick.Cube!, pick.PickedFace, pick.PickedEdge, pick.ILocalPos);
        var held = pick.PickedEdgeIndex0 ? ends[0] : pick.PickedEdgeIndex1 ? ends[1] : (ends[0] + ends[1]) / 2;
        return Vector3.Lerp(held, middle, LaserInset);
    }
}
