namespace Pavuro.Client.Logic;

/// <summary>A volume that changes while it is occupied. The server decides when.</summary>
public interface ITriggerBoxEventsHandler
{
    /// <summary>Called when the first visitor has entered.</summary>
    void Enter(int instigatorActorNr);

    /// <summary>Called when the last visitor has left.</summary>
    void Exit();
}
