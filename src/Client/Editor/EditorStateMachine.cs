namespace Pavuro.Client.Editor;

/// <summary>What the builder is doing, and to what. So far it knows the group that he works in.</summary>
public class EditorStateMachine : FSMEntity
{
    /// <summary>Clicks select what lies in this group. Null for the world itself.</summary>
    public QBGroup? ParentGroup { get; private set; }

    public void EnterGroup(QBGroup group) => ParentGroup = group;
}
