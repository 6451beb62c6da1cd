using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>A tool that edits whole cells and marks the current one.</summary>
public abstract class CellTool : CubeModelTool
{
    CellCursor? cursor;

    public sealed override bool CursorVisible
    {
        set => cursor?.Active = value;
    }

    protected virtual Material CursorMaterial => TemplatePool.Instance.CellCursorMaterial;

    protected override void Enter(CubeModelingStateMachine machine) => cursor = new(CursorMaterial);

    protected override void Exit(CubeModelingStateMachine machine)
    {
        cursor?.Remove();
        cursor = null;
    }

    /// <param name="cell">Null if the pointer isn't over a cube.</param>
    protected void ShowCell(CubeModelingStateMachine machine, IntVector? cell)
    {
        cursor!.Active = cell is not null;
        if (cell is not { } place)
            return;
        var pick = machine.SelectedCube!;
        cursor.SetCursor(place, machine.TargetCubeModel!.SceneObject, pick.Cube);
        LaserCommands.UpdatePosition(pick.Point);
    }
}
