using Pavuro.Client.Avatar;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Puts cubes on all faces that the pointer comes to, and on the draw plane where no cube is.</summary>
public sealed class SprayCubes : CubeModelTool
{
    const float LaserSeconds = 0.2f;

    CellCursor? cursor;

    /// <summary>Has just been put down: nothing is put on it until the pointer has been elsewhere.</summary>
    IntVector? spared;

    public override bool CursorVisible
    {
        set => cursor?.Active = value;
    }

    protected override LaserPointerState Laser => LaserPointerState.SprayCubes;

    protected override void Enter(CubeModelingStateMachine machine) =>
        (cursor, spared) = (new(TemplatePool.Instance.CellCursorMaterial), null);

    protected override void Exit(CubeModelingStateMachine machine)
    {
        cursor?.Remove();
        cursor = null;
    }

    protected override void Execute(CubeModelingStateMachine machine)
    {
        if (!QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) || machine.SelectedCube is null)
            spared = null;
        if (QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect) && Spray(machine))
            LaserCommands.ActivateLaserForDuration(LaserSeconds);

        cursor!.Active = machine.SelectedCube is not null;
        if (machine.SelectedCube is not { } pick)
            return;
        cursor.SetCursor(Cube.GetCubePosAboveFace(pick.ILocalPos, pick.PickedFace), machine.TargetCubeModel!.SceneObject);
        LaserCommands.UpdatePosition(pick.Point);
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
