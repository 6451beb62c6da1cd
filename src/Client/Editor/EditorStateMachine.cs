using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>What the builder is doing, and to what.</summary>
public sealed class EditorStateMachine : FSMEntity, IEditorStateMachine
{
    /// <param name="screens">States ask the screens above it for windows.</param>
    public EditorStateMachine(SceneObject screens, EditorStateTransitionTableBase table)
    {
        SceneObject = screens;
        CubeModelingStateMachine = new(screens);
        NetworkSelector = new(this);
        transitionTable = table;
        foreach (var more in screens.Components.OfType<IEditorStates>())
            more.AddTo(table);
    }

    public SceneObject SceneObject { get; }

    public CubeModelingStateMachine CubeModelingStateMachine { get; }

    public SelectionController Selection { get; } = new();

    public QBNetworkSelector NetworkSelector { get; }

    /// <summary>None before the first state.</summary>
    public EditorEvent? CurEvent => curEvent as EditorEvent?;

    public QBGroup? ParentGroup => Selection.ParentGroup;

    public QBWorldObjectClient? SingleSelectedWO => Selection.SingleSelectedWO;

    public void EnterGroup(QBGroup group) => Selection.EnterGroup(group);

    public void ExitGroupToRoot() => Selection.ExitGroupToRoot();

    public void SelectWO(int id, bool addToSelection, bool showVisuals) => Selection.SelectWO(id, addToSelection, showVisuals);

    public void FocusOn(QBWorldObjectClient wo, float seconds)
    {
        var cameras = QBGameControllerBase.MainCameraManager;
        cameras.CurrentCamera.OrNone()?.FocusOnObject(wo, seconds, Vector3.Zero, Vector3.Zero);
        cameras.BlueModeEnabled = true;
    }

    /// <summary>The session ends.</summary>
    public void Destroy()
    {
        Selection.Destroy();
        NetworkSelector.Destroy();
    }
}
