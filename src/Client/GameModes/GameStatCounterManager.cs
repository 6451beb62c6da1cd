namespace Pavuro.Client.GameModes;

/// <summary>What players and teams have achieved in this round. Being built here.</summary>
public sealed class GameStatCounterManager
{
    public void OnTeamAdded(object? sender, TeamEventArgs team)
    {
    }

    public void OnTeamRemoved(object? sender, TeamEventArgs team)
    {
    }

    /// <summary>Takes over the standings of a round that runs already.</summary>
    public void SetStats(byte[]? statistics)
    {
    }
}
