using Pavuro.Client.Avatars;
using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>
/// A tool of the <see cref="CubeModelingStateMachine"/>. It ignores a click that selected the tool or the model, or that started over the
/// UI, until the button is released.
/// </summary>
public abstract class CubeModelTool : IState
{
    bool waitsForRelease;

    /// <summary>Set to false in frames in which the pointer is over something else.</summary>
    public abstract bool CursorVisible { set; }

    /// <summary>The laser effect that other players see.</summary>
    protected abstract LaserPointerState Laser { get; }

    protected static LaserCommandsManager LaserCommands => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands;

    void IState.Enter(FSMEntity machine)
    {
        if (machine is CubeModelingStateMachine { TargetCubeModel: not null } modeling)
            Take(modeling);
    }

    void IState.Execute(FSMEntity machine)
    {
        // A button that has already been released can't have started a click here.
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect) && Interface.IsPointerOver
            && !QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
        {
            waitsForRelease = true;
            CursorVisible = false;
        }
        if (waitsForRelease)
            waitsForRelease = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);
        else
            Execute((CubeModelingStateMachine)machine);
    }

    void IState.Exit(FSMEntity machine)
    {
        if (machine is CubeModelingStateMachine { TargetCubeModel: not null } modeling)
            Leave(modeling);
    }

    internal void Take(CubeModelingStateMachine machine)
    {
        waitsForRelease = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);
        LaserCommands.ChangeState(Laser);
        Enter(machine);
    }

    internal void Leave(CubeModelingStateMachine machine)
    {
        Exit(machine);
        LaserCommands.ChangeState(LaserPointerState.Idle);
    }

    /// <summary>Called when editing a model starts.</summary>
    protected abstract void Enter(CubeModelingStateMachine machine);

    protected abstract void Execute(CubeModelingStateMachine machine);

    /// <summary>Called when the model or the tool changes, possibly during a drag.</summary>
    protected abstract void Exit(CubeModelingStateMachine machine);
}
