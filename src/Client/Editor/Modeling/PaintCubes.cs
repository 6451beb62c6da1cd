using Pavuro.Client.Avatar;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Gives the cubes that the pointer comes to the current material, on all sides.</summary>
public sealed class PaintCubes : CubeModelTool
{
    const float LaserSeconds = 0.5f;

    CellCursor? cursor;

    public override bool CursorVisible
    {
        set => cursor?.Active = value;
    }

    protected override LaserPointerState Laser => LaserPointerState.PaintCubes;

    protected override void Enter(CubeModelingStateMachine machine) => cursor = new(TemplatePool.Instance.CellCursorMaterial);

    protected override void Exit(CubeModelingStateMachine machine)
    {
        cursor?.Remove();
        cursor = null;
    }

    protected override void Execute(CubeModelingStateMachine machine)
    {
        cursor!.Active = machine.SelectedCube is not null;
        if (machine.SelectedCube is not { } pick)
            return;
        cursor.SetCursor(pick.ILocalPos, machine.TargetCubeModel!.SceneObject);
        LaserCommands.UpdatePosition(pick.Point);
        if (!QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect))
            return;
        LaserCommands.ActivateLaserForDuration(LaserSeconds);
        if (pick.Cube!.ToCell().Materials == new CubeCell(machine.CurrentMaterialId).Materials)
            return;
        machine.HandleAudio(AudioActions.CubePainted, pick.ILocalPos);
        machine.TargetCubeModel.ReplaceCube(pick.ILocalPos, machine.CurrentMaterialId);
        machine.SendCubeEvent(EditCubeChange.CubePainted);
    }
}
