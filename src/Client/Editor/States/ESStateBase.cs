using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>A state of the editor. Exit must also work if Enter has returned early.</summary>
public abstract class ESStateBase : IState
{
    protected static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    protected static MainCameraManager View => MainCameraManager.Instance;

    /// <summary>At low frame rates, builders release the key in the same frame as the click.</summary>
    protected static bool IsAddingToSelection => QBInputWrapper.GetBooleanControl(PavuroControls.AddToSelection)
        || QBInputWrapper.GetBooleanControlUp(PavuroControls.AddToSelection);

    /// <summary>The logger for this state's class.</summary>
    protected ILogger Logger => LoggerManager.Instance.GetLogger(GetType());

    /// <summary>The event that leads to this state.</summary>
    public EditorEvent StateType { get; internal set; }

    void IState.Enter(FSMEntity machine)
    {
        Logger.Log("Enter");
        Enter((EditorStateMachine)machine);
    }

    void IState.Execute(FSMEntity machine) => Execute((EditorStateMachine)machine);

    void IState.Exit(FSMEntity machine)
    {
        Logger.Log("Exit");
        Exit((EditorStateMachine)machine);
    }

    protected abstract void Enter(EditorStateMachine machine);

    protected virtual void Execute(EditorStateMachine machine)
    {
    }

    protected virtual void Exit(EditorStateMachine machine)
    {
    }

    /// <summary>Deselects everything and leaves the groups that the builder has entered.</summary>
    protected static void LeaveGroups(EditorStateMachine machine)
    {
        if (machine.ParentGroup is not null)
            View.BlueModeEnabled = false;
        machine.ExitGroupToRoot();
    }

    /// <summary>Objects that consist only of logic can't be selected while logic is hidden.</summary>
    protected static bool SelectionIsAllowedByLogicEnabled(int id)
    {
        const int Default = 0;
        if (Registry.GetWorldObjectClient(id) is not { GroupId: not -1 })
            return false;
        return View.IsLogicRendered || Registry.GetWorldObjectClientRoot(id) is not { } root || IsShown(root.SceneObject);

        static bool IsShown(SceneObject place) => place.Layer == Default && place.IsActive || place.Children.Any(IsShown);
    }
}
