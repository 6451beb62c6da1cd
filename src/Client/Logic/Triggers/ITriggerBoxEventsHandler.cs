namespace Pavuro.Client.Logic;

/// <summary>A volume that changes while anybody is inside, as the server decides.</summary>
public interface ITriggerBoxEventsHandler
{
    /// <summary>The first has come in.</summary>
    void Enter(int instigatorActorNr);

    /// <summary>The last has gone.</summary>
    void Exit();
}
