using Pavuro.Client.Session;

namespace Pavuro.Client.Logic;

/// <summary>Makes the inputs of logic objects for the session's world.</summary>
public static class LogicClientsideFactory
{
    /// <summary>Hot when any of its links is; tells of changes.</summary>
    public static IInputSignalReceiver CreateStateChangeInputSignalReceiver(QBWorldObject worldObject, Action<LogicInputState> inputStateUpdate)
    {
        var receiver = new InputSignalReceiver(worldObject, QBGameControllerBase.Game.LogicObjectManager);
        receiver.OnInputStateUpdate += inputStateUpdate;
        return receiver;
    }
}
