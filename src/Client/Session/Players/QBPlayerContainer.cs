using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Client.Session;

/// <summary>
/// The players of the session by actor number. Pending players are still joining. Unless stated otherwise, members refer to players in the
/// world.
/// </summary>
public sealed class QBPlayerContainer : IEnumerable<KeyValuePair<int, QBPlayer>>
{
    readonly OrderedDictionary<int, QBPlayer> players = [], pendingPlayers = [];
    int localPlayerActorNumber = -1;

    /// <summary>A player entered the world, left it or changed teams.</summary>
    public event Action? OnPlayerListChanged;

    /// <summary>All players who joined earlier are known.</summary>
    public event Action? OnPlayerListLoaded;

    /// <summary>The local player has entered the world. Raised once.</summary>
    public event Action? OnLocalPlayerReady;

    /// <summary>Only raised while the player is in the world.</summary>
    public event Action? OnLocalPlayerTeamChanged;

    public QBLocalPlayer LocalPlayer => LocalPlayerOrNull ?? throw new InvalidOperationException("The client hasn't joined yet.");

    /// <summary>Null before the client has joined.</summary>
    public QBLocalPlayer? LocalPlayerOrNull => (QBLocalPlayer?)Find(localPlayerActorNumber);

    public int Count => players.Count;

    public int PendingPlayersCount => pendingPlayers.Count;

    public IReadOnlyList<QBPlayer> Values => players.Values;

    public QBPlayer this[int actorNr] => players[actorNr];

    public bool ContainsKey(int actorNr) => players.ContainsKey(actorNr);

    public bool TryGetValue(int actorNr, [NotNullWhen(true)] out QBPlayer? player) => players.TryGetValue(actorNr, out player);

    /// <summary>Doesn't work for guests.</summary>
    public bool TryGetPlayerByProfileId(int profileId, [NotNullWhen(true)] out QBPlayer? player)
    {
        if (profileId <= 0)
            throw new ArgumentException("Trying to get tourist profile by profileId");
        player = players.Values.FirstOrDefault(player => player.ProfileID == profileId);
        return player is not null;
    }

    /// <summary>Includes pending players. Null if the player has left.</summary>
    public QBPlayer? Find(int actorNr) => pendingPlayers.GetValueOrDefault(actorNr) ?? players.GetValueOrDefault(actorNr);

    /// <summary>Includes pending players. Throws if the player isn't found.</summary>
    public QBPlayer GetPlayerUnsafe(int actorNr) => Find(actorNr) ?? throw new KeyNotFoundException("Could not get player unsafe");

    public void SetLocalPlayer(int actorNr) => localPlayerActorNumber = actorNr;

    public void Add(QBPlayer player) => (player.IsReady ? players : pendingPlayers).Add(player.ActorNr, player);

    /// <summary>Adds the players who joined earlier.</summary>
    public void Add(IReadOnlyList<QBPlayer> others)
    {
        foreach (var player in others)
            Add(player);
        if (others.Any(player => player.IsReady))
            SendPlayerListEvents();
        OnPlayerListLoaded?.Invoke();
    }

    public void Remove(int actorNr)
    {
        bool isReady = players.ContainsKey(actorNr), isPending = pendingPlayers.ContainsKey(actorNr);
        if (isReady && isPending)
            throw new InvalidOperationException("Player contained in both players and pending players");
        if (!isReady && !isPending)
            throw new KeyNotFoundException("Player not contained in either players or pendingPlayers");
        pendingPlayers.Remove(actorNr);
        if (players.Remove(actorNr))
            SendPlayerListEvents();
    }

    /// <summary>Called when the player has entered the world.</summary>
    public void SetPlayerReady(int actorNr)
    {
        if (!pendingPlayers.Remove(actorNr, out var player))
            throw new InvalidOperationException(players.ContainsKey(actorNr)
                ? "Player already added to players list."
                : "Pending player not found");
        players.Add(actorNr, player);
        player.SetReady();
        SendPlayerListEvents();
        if (actorNr != localPlayerActorNumber)
            return;
        var listeners = OnLocalPlayerReady;
        OnLocalPlayerReady = null;
        listeners?.Invoke();
    }

    public void UpdateTeam(int actorNr, QBTeam team)
    {
        var player = GetPlayerUnsafe(actorNr);
        player.Team = team;
        if (!player.IsReady)
            return;
        if (actorNr == localPlayerActorNumber)
            OnLocalPlayerTeamChanged?.Invoke();
        SendPlayerListEvents();
    }

    /// <summary>Moves all players of a removed team to another one.</summary>
    public void UpdateTeamForPlayersOnRemovedTeam(QBTeam removedTeam, QBTeam defaultTeam)
    {
        QBPlayer[] members = [.. pendingPlayers.Values.Concat(players.Values).Where(player => player.Team == removedTeam)];
        foreach (var player in members)
            UpdateTeam(player.ActorNr, defaultTeam);
    }

    public void SendPlayerListEvents() => OnPlayerListChanged?.Invoke();

    public IEnumerator<KeyValuePair<int, QBPlayer>> GetEnumerator() => players.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
