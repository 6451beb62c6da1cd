using Pavuro.Client.Avatar;
using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>
/// A tool of <see cref="CubeModelingStateMachine"/>. The press that chose it, or the model, isn't its own, nor is one that met a screen,
/// wherever the pointer slips from there.
/// </summary>
public abstract class CubeModelTool : IState
{
    bool waitsForRelease;

    /// <summary>Off in a frame in which the pointer is over something else.</summary>
    public abstract bool CursorVisible { set; }

    /// <summary>What the others see the builder do.</summary>
    protected abstract LaserPointerState Laser { get; }

    protected static LaserCommandsManager LaserCommands => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands;

    void IState.Enter(FSMEntity machine)
    {
        if (machine is CubeModelingStateMachine { TargetCubeModel: not null } modeling)
            Take(modeling);
    }

    void IState.Execute(FSMEntity machine)
    {
        // What is released already has met nothing here.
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

    /// <summary>Work on a model begins.</summary>
    protected abstract void Enter(CubeModelingStateMachine machine);

    protected abstract void Execute(CubeModelingStateMachine machine);

    /// <summary>The model or the tool changes, maybe in the midst of a drag.</summary>
    protected abstract void Exit(CubeModelingStateMachine machine);
}
