using Pavuro.Client.Avatars;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Deletes the cube under the pointer and, while the button is held, all others that the pointer reaches.</summary>
public sealed class DeleteCubes : CellTool
{
    const float LaserSeconds = 0.2f;

    /// <summary>The cube that the last deletion has uncovered. It isn't deleted until the pointer has left it.</summary>
    IntVector? spared;

    protected override LaserPointerState Laser => LaserPointerState.DeletingCubes;

    protected override Material CursorMaterial => TemplatePool.Instance.CellCursorErrorMaterial;

    protected override void Enter(CubeModelingStateMachine machine)
    {
        base.Enter(machine);
        spared = null;
    }

    protected override void Execute(CubeModelingStateMachine machine)
    {
        if (QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect) || machine.SelectedCube is null)
            spared = null;
        if (machine.SelectedCube is { ILocalPos: var cell } && QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect)
            && spared != cell && machine.CanRemoveCubeAt(cell))
        {
            machine.Remove(cell);
            machine.SendCubeEvent(EditCubeChange.CubeDeleted);
            machine.SelectedCube = machine.DoPicking();
            spared = machine.SelectedCube?.ILocalPos;
            LaserCommands.ActivateLaserForDuration(LaserSeconds);
        }
        ShowCell(machine, machine.SelectedCube?.ILocalPos);
    }
}
