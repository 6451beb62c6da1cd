namespace Pavuro.Client.Logic;

/// <summary>The logic of the session's world.</summary>
public sealed class LogicObjectManagerClient(int timeStamp) : LogicObjectManager(timeStamp)
{
    /// <summary>Returns how many objects start afresh.</summary>
    public static int OnLinkAdded(Link link, IWorldObjectManager worldObjects) => ResetChunk(link.InputWOID, worldObjects);

    /// <inheritdoc cref="OnLinkAdded"/>
    public static int OnLinkRemoved(Link link, IWorldObjectManager worldObjects) =>
        ResetChunk(link.InputWOID, worldObjects) + ResetChunk(link.OutputWOID, worldObjects);
}
