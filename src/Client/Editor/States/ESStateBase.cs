using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>One thing that a builder can be doing. What a state leaves half done when it is entered in vain, its exit bears.</summary>
public abstract class ESStateBase : IState
{
    protected static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    protected static MainCameraManager View => MainCameraManager.Instance;

    /// <summary>Of this state's class.</summary>
    protected ILogger Logger => LoggerManager.Instance.GetLogger(GetType());

    /// <summary>The event that leads here.</summary>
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

    /// <summary>While logic is hidden, things that consist of nothing else can't be selected.</summary>
    protected static bool SelectionIsAllowedByLogicEnabled(int id)
    {
        const int Default = 0;
        if (Registry.GetWorldObjectClient(id) is not { GroupId: not -1 })
            return false;
        return View.IsLogicRendered || Registry.GetWorldObjectClientRoot(id) is not { } root || IsShown(root.SceneObject);

        static bool IsShown(SceneObject place) => place.Layer == Default && place.IsActive || place.Children.Any(IsShown);
    }
}
