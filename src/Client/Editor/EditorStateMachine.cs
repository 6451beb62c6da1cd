using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>The state of the editor and its selection.</summary>
public sealed class EditorStateMachine : FSMEntity, IEditorStateMachine
{
    /// <param name="screens">The UI object of the editor. States find services above it in the hierarchy.</param>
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

    /// <summary>Null before the first state.</summary>
    public EditorEvent? CurEvent => curEvent as EditorEvent?;

    public QBGroup? ParentGroup => Selection.ParentGroup;

    public QBWorldObjectClient? SingleSelectedWO => Selection.SingleSelectedWO;

    public void EnterGroup(QBGroup group) => Selection.EnterGroup(group);

    public void ExitGroupToRoot() => Selection.ExitGroupToRoot();

    public void SelectWO(int id, bool addToSelection, bool showVisuals) => Selection.SelectWO(id, addToSelection, showVisuals);

    public void FocusOn(QBWorldObjectClient wo, float seconds)
    {
        var cameras = QBGameControllerBase.MainCameraManager;
        cameras.CurrentCamera.OrNull()?.FocusOnObject(wo, seconds, Vector3.Zero, Vector3.Zero);
        cameras.BlueModeEnabled = true;
    }

    /// <summary>Call this at the end of the session.</summary>
    public void Destroy()
    {
        Selection.Destroy();
        NetworkSelector.Destroy();
        // The current state isn't left, and may have hidden the cursor.
        Input.CursorVisible = true;
    }
}
