namespace Pavuro.Client.World;

/// <summary>The editor's state machine, as seen by the objects that are edited.</summary>
public interface IEditorStateMachine
{
    /// <summary>Clicks select the objects in this group. Null for the world itself.</summary>
    QBGroup? ParentGroup { get; }

    /// <summary>Null if nothing or several objects are selected.</summary>
    QBWorldObjectClient? SingleSelectedWO { get; }

    /// <summary>Switches to another state.</summary>
    Enum? Event { set; }

    /// <summary>Enters a state temporarily.</summary>
    void PushState(EditorEvent next);

    void SelectWO(int id, bool addToSelection, bool showVisuals);

    void EnterGroup(QBGroup group);

    void ExitGroupToRoot();

    /// <summary>Turns the camera to an object and shows everything outside the current group as far away.</summary>
    void FocusOn(QBWorldObjectClient wo, float seconds);
}
