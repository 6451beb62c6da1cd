using Pavuro.Client.Avatars;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Applies the current material to all sides of the cubes that the pointer reaches.</summary>
public sealed class PaintCubes : CellTool
{
    const float LaserSeconds = 0.5f;

    protected override LaserPointerState Laser => LaserPointerState.PaintCubes;

    protected override void Execute(CubeModelingStateMachine machine)
    {
        ShowCell(machine, machine.SelectedCube?.ILocalPos);
        if (machine.SelectedCube is not { } pick || !QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect))
            return;
        LaserCommands.ActivateLaserForDuration(LaserSeconds);
        if (pick.Cube!.ToCell().Materials == new CubeCell(machine.CurrentMaterialId).Materials)
            return;
        machine.TargetCubeModel!.ReplaceCube(pick.ILocalPos, machine.CurrentMaterialId);
        machine.SendCubeEvent(EditCubeChange.CubePainted);
    }
}
