using Pavuro.Client.Avatars;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Adds cubes to all faces that the pointer reaches, and to the draw plane where there are none.</summary>
public sealed class SprayCubes : CellTool
{
    const float LaserSeconds = 0.2f;

    /// <summary>The cube that was just added. It isn't extended until the pointer has left it.</summary>
    IntVector? spared;

    protected override LaserPointerState Laser => LaserPointerState.SprayCubes;

    protected override void Use(CubeModelingStateMachine machine, Vector2 pointer)
    {
        if (Spray(machine, pointer))
            LaserCommands.ActivateLaserForDuration(LaserSeconds);
    }

    protected override void EndStroke() => spared = null;

    protected override IntVector? FindCell(CubeModelingStateMachine machine) =>
        machine.SelectedCube is { } pick ? Cube.GetCubePosAboveFace(pick.ILocalPos, pick.PickedFace) : null;

    bool Spray(CubeModelingStateMachine machine, Vector2 pointer)
    {
        if (machine.SelectedCube is null)
        {
            spared = null;
            return DrawPlane.GetCubePosOnDrawplane(out var cell) && machine.TryAdd(cell, new(new CubeCell(machine.CurrentMaterialId)));
        }
        if (spared == machine.SelectedCube.ILocalPos || machine.AddCube() == EditCubeChange.None)
            return false;
        machine.SelectedCube = machine.DoPicking(pointer);
        spared = machine.SelectedCube?.ILocalPos;
        return true;
    }
}
