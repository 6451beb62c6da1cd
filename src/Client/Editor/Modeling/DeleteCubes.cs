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

    protected override void Use(CubeModelingStateMachine machine, Vector2 pointer)
    {
        if (machine.SelectedCube is not { ILocalPos: var cell })
        {
            spared = null;
            return;
        }
        if (spared == cell || !machine.CanRemoveCubeAt(cell))
            return;
        machine.Remove(cell);
        machine.SendCubeEvent(EditCubeChange.CubeDeleted);
        machine.SelectedCube = machine.DoPicking(pointer);
        spared = machine.SelectedCube?.ILocalPos;
        LaserCommands.ActivateLaserForDuration(LaserSeconds);
    }

    protected override void EndStroke() => spared = null;
}
