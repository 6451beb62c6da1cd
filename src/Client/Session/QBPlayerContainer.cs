namespace Pavuro.Client.Session;

/// <summary>The players of the session by their actor numbers: those in the world, and those who are still on their way.</summary>
public sealed class QBPlayerContainer
{
    readonly Dictionary<int, QBPlayer> players = [], pendingPlayers = [];
    int localPlayerActorNumber = -1;

    /// <summary>The player at this machine has come into the world. Told once.</summary>
    public event Action? OnLocalPlayerReady;

    /// <summary>Null before the client has joined.</summary>
    public QBLocalPlayer LocalPlayer => (QBLocalPlayer)(pendingPlayers.GetValueOrDefault(localPlayerActorNumber) ?? players.GetValueOrDefault(localPlayerActorNumber))!;

    public int Count => players.Count;

    public int PendingPlayersCount => pendingPlayers.Count;

    /// <summary>Of all players, also those on their way.</summary>
    public QBPlayer GetPlayerUnsafe(int actorNr) =>
        pendingPlayers.GetValueOrDefault(actorNr) ?? players.GetValueOrDefault(actorNr) ?? throw new KeyNotFoundException("Could not get player unsafe");

    public void SetLocalPlayer(int actorNr) => localPlayerActorNumber = actorNr;

    public void Add(QBPlayer player) => (player.IsReady ? players : pendingPlayers).Add(player.ActorNr, player);

    /// <summary>Those who were there before this client.</summary>
    public void Add(List<QBPlayer> others) => others.ForEach(Add);

    public void SetPlayerReady(int actorNr)
    {
        if (!pendingPlayers.Remove(actorNr, out var player))
            throw new InvalidOperationException(players.ContainsKey(actorNr) ? "Player already added to players list." : "Pending player not found");
        players.Add(actorNr, player);
        player.SetReady();
        if (actorNr != localPlayerActorNumber)
            return;
        var listeners = OnLocalPlayerReady;
        OnLocalPlayerReady = null;
        listeners?.Invoke();
    }
}
