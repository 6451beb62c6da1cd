namespace Pavuro.Client.Session;

/// <summary>The players of the session. So far only how many there are; the rest is being built here.</summary>
public sealed class QBPlayerContainer
{
    readonly Dictionary<int, QBPlayer> players = [], pendingPlayers = [];

    public int Count => players.Count;

    /// <summary>Announced, but not in the world yet.</summary>
    public int PendingPlayersCount => pendingPlayers.Count;
}
