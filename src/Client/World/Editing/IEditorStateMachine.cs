namespace Pavuro.Client.World;

/// <summary>What a builder does, as the objects see it that he works on.</summary>
public interface IEditorStateMachine
{
    /// <summary>Clicks select what lies in this group. Null for the world itself.</summary>
    QBGroup? ParentGroup { get; }

    /// <summary>Null when nothing or several things are selected.</summary>
    QBWorldObjectClient? SingleSelectedWO { get; }

    /// <summary>What he does from now on.</summary>
    Enum? Event { set; }

    /// <summary>He does something in between.</summary>
    void PushState(EditorEvent next);

    void SelectWO(int id, bool addToSelection, bool showVisuals);

    void EnterGroup(QBGroup group);

    void ExitGroupToRoot();

    /// <summary>Turns his eyes to an object and has everything but the present group look far away.</summary>
    void FocusOn(QBWorldObjectClient wo, float seconds);
}
