namespace Pavuro.Client.World;

/// <summary>The answer to this player's wish to copy objects. The copy stands already.</summary>
public sealed class CloneWorldObjectTreeResponseEventArgs(int rootId, bool success) : EventArgs
{
    public int RootId { get; } = rootId;

    public bool Success { get; } = success;
}
