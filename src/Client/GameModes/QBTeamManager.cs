using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A world has those teams that have somewhere to start. So far only which ones these are; names and scores are being built here.</summary>
public sealed class QBTeamManager
{
    readonly Dictionary<QBTeam, HashSet<int>> teams = [];

    public event EventHandler<TeamEventArgs>? OnTeamAdded, OnTeamRemoved;

    public int TeamCount => teams.Count;

    public bool IsTeamActive(QBTeam team) => teams.ContainsKey(team);

    /// <summary>Where a player of the team can start.</summary>
    public void OnAddSpawnPoint(int woId, QBTeam team)
    {
        if (team == QBTeam.Server)
        {
            Log.Error("Attempt to AddTeam of type Server");
            return;
        }
        if (teams.TryGetValue(team, out var spawnPoints))
        {
            spawnPoints.Add(woId);
            return;
        }
        teams.Add(team, [woId]);
        OnTeamAdded?.Invoke(this, new(team));
    }

    public void OnRemoveSpawnPoint(int woId, QBTeam team)
    {
        if (!teams[team].Remove(woId))
            throw new InvalidOperationException("Team wo id already removed");
        if (teams[team].Count > 0)
            return;
        teams.Remove(team);
        OnTeamRemoved?.Invoke(this, new(team));
        QBGameControllerBase.Game.QBPlayerContainer.UpdateTeamForPlayersOnRemovedTeam(team, GetDefaultTeam());
    }

    /// <summary>Those that the world has.</summary>
    public List<QBTeam> GetTeamList() => [.. teams.Keys];

    /// <summary>What nobody owns is on the server's side.</summary>
    public QBTeam GetTeamFromActorNr(int actorNr) => actorNr == 0 ? QBTeam.Server
        : QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(actorNr)?.Team ?? QBTeam.None;

    /// <summary>None for a world that has no team of a colour.</summary>
    public QBTeam GetDefaultTeam()
    {
        foreach (var team in (ReadOnlySpan<QBTeam>)[QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow])
            if (teams.ContainsKey(team))
                return team;
        return QBTeam.None;
    }

    /// <summary>Players of the team choose what they start as.</summary>
    public bool TeamHasSpawnRoles(QBTeam team) => GetOnlySpawnPointsForTeam(team).Exists(place => place.WorldObjectType == WorldObjectType.AvatarSpawnRoleCreator);

    /// <summary>Where that team's players start.</summary>
    public List<QBWorldObjectClient> GetOnlySpawnPointsForTeam(QBTeam team) =>
        [.. (teams.GetValueOrDefault(team) ?? []).Select(QBGameControllerBase.WOCM.GetWorldObjectClient).OfType<QBWorldObjectClient>()];
}
