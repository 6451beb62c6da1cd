namespace Pavuro.Client.Logic;

/// <summary>A logic object that outputs a signal when the server says so, in the same frame on all clients.</summary>
public interface IIsLogicObjectFiringEventHandler
{
    void OnIsFiringChanged(bool isFiring);
}
