namespace Pavuro.Client.Editor;

/// <summary>One thing that a machine can be doing. The same object is used each time its event comes.</summary>
public interface IState
{
    void Enter(FSMEntity machine);

    /// <summary>Each frame while it lasts.</summary>
    void Execute(FSMEntity machine);

    void Exit(FSMEntity machine);
}
