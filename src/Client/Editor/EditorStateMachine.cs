using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>What the builder is doing, and to what. So far it knows the group that he works in and what he has selected.</summary>
public class EditorStateMachine : FSMEntity, IEditorStateMachine
{
    readonly List<int> selection = [];

    /// <summary>Clicks select what lies in this group. Null for the world itself.</summary>
    public QBGroup? ParentGroup { get; private set; }

    /// <summary>Null when nothing or several things are selected.</summary>
    public QBWorldObjectClient? SingleSelectedWO => selection.Count == 1 ? QBGameControllerBase.WOCM.GetWorldObjectClient(selection[0]) : null;

    public void EnterGroup(QBGroup group) => ParentGroup = group;

    public void FocusOn(QBWorldObjectClient wo, float seconds)
    {
        var cameras = QBGameControllerBase.MainCameraManager;
        cameras.CurrentCamera.OrNone()?.FocusOnObject(wo, seconds, Vector3.Zero, Vector3.Zero);
        cameras.BlueModeEnabled = true;
    }

    public void ExitGroupToRoot() => ParentGroup = null;

    public void SelectWO(int id, bool addToSelection, bool showVisuals)
    {
        if (!addToSelection)
        {
            foreach (int other in selection)
                QBGameControllerBase.WOCM.GetWorldObjectClient(other)?.DeSelect();
            selection.Clear();
        }
        selection.Add(id);
        if (showVisuals)
            QBGameControllerBase.WOCM.GetWorldObjectClient(id)?.Select(Color.White);
    }
}
