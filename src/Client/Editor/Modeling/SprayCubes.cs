using Pavuro.Client.Avatar;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Puts cubes on all faces that the pointer comes to, and on the draw plane where no cube is.</summary>
public sealed class SprayCubes : CellTool
{
    const float LaserSeconds = 0.2f;

    /// <summary>Has just been put down: nothing is put on it until the pointer has been elsewhere.</summary>
    IntVector? spared;

    protected override LaserPointerState Laser => LaserPointerState.SprayCubes;

    protected override void Enter(CubeModelingStateMachine machine)
    {
        base.Enter(machine);
        spared = null;
    }

    protected override void Execute(CubeModelingStateMachine machine)
    {
        if (!QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) || machine.SelectedCube is null)
            spared = null;
        if (QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) && Spray(machine))
            LaserCommands.ActivateLaserForDuration(LaserSeconds);
        ShowCell(machine, machine.SelectedCube is { } pick ? Cube.GetCubePosAboveFace(pick.ILocalPos, pick.PickedFace) : null);
    }

    bool Spray(CubeModelingStateMachine machine)
    {
        if (machine.SelectedCube is null)
            return DrawPlane.GetCubePosOnDrawplane(out var cell) && machine.TryAdd(cell, new(new CubeCell(machine.CurrentMaterialId)));
        if (spared == machine.SelectedCube.ILocalPos || machine.AddCube() == EditCubeChange.None)
            return false;
        machine.SelectedCube = machine.DoPicking();
        spared = machine.SelectedCube?.ILocalPos;
        return true;
    }
}
