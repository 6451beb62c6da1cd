namespace Pavuro.Client.Logic;

/// <summary>The logic of the session's world.</summary>
public sealed class LogicObjectManagerClient(int timeStamp) : LogicObjectManager(timeStamp, Log.Exception);
