namespace Pavuro.Client.World;

/// <summary>The answer to this player's wish to move objects into another group.</summary>
public sealed class OnTransferWosResponseEventArgs(bool success) : EventArgs
{
    public bool Success { get; } = success;
}
