namespace Pavuro.Client.World;

/// <summary>The answer to this player's wish to own an object, or to give it up.</summary>
public sealed class OnTransferOwnershipResponseEventArgs(int worldObjectID, int ownerActorNr, bool success) : EventArgs
{
    public int WorldObjectID { get; } = worldObjectID;

    public int OwnerActorNr { get; } = ownerActorNr;

    public bool Success { get; } = success;
}
