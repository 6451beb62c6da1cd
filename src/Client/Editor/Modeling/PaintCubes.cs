using Pavuro.Client.Avatars;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Applies the current material to all sides of the cubes that the pointer reaches.</summary>
public sealed class PaintCubes : CellTool
{
    const float LaserSeconds = 0.5f;

    protected override LaserPointerState Laser => LaserPointerState.PaintCubes;

    /// <summary>
    /// Shorter than for other tools, because distant cubes are small. Tools that add or delete cubes would reach deeper layers with it.
    /// </summary>
    protected override float StrokeStep => 4;

    protected override void Use(CubeModelingStateMachine machine, Vector2 pointer)
    {
        if (machine.SelectedCube is not { } pick)
            return;
        LaserCommands.ActivateLaserForDuration(LaserSeconds);
        if (pick.Cube!.ToCell().Materials == new CubeCell(machine.CurrentMaterialId).Materials)
            return;
        machine.TargetCubeModel!.ReplaceCube(pick.ILocalPos, machine.CurrentMaterialId);
        machine.SendCubeEvent(EditCubeChange.CubePainted);
    }
}
