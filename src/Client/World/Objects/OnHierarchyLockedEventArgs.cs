namespace Pavuro.Client.World;

/// <summary>The answer to this player's wish to hold an object, or to let go of it.</summary>
public sealed class OnHierarchyLockedEventArgs(int worldObjectID, bool success) : EventArgs
{
    public int WorldObjectID { get; } = worldObjectID;

    public bool Success { get; } = success;
}
