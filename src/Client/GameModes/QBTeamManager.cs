using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A world has all teams that have a spawn point. Spawn points for everybody don't create a team.</summary>
public sealed class QBTeamManager
{
    static readonly Dictionary<QBTeam, string> defaultNames = new()
    {
        [QBTeam.Blue] = TM.N_("Blue Team"), [QBTeam.Red] = TM.N_("Red Team"), [QBTeam.Green] = TM.N_("Green Team"),
        [QBTeam.Yellow] = TM.N_("Yellow Team"),
    };

    readonly Dictionary<QBTeam, HashSet<int>> teams = [];
    readonly HashSet<int> openToAll = [];

    readonly Dictionary<QBTeam, string> names = [];

    /// <summary>A team was added or removed.</summary>
    public event Action? OnTeamsUpdated;

    public event EventHandler<TeamEventArgs>? OnTeamAdded, OnTeamRemoved;

    public int TeamCount => teams.Count;

    /// <summary>The number of spawn points of all teams, and for everybody.</summary>
    public int NumSpawnPoint => openToAll.Count + teams.Values.Sum(places => places.Count);

    public bool IsTeamActive(QBTeam team) => teams.ContainsKey(team);

    /// <summary>Adds a spawn point of a team. Its first one creates the team.</summary>
    public void OnAddSpawnPoint(int woId, QBTeam team)
    {
        if (team == QBTeam.Server)
        {
            Log.Error("Attempt to AddTeam of type Server");
            return;
        }
        if (team == QBTeam.None)
        {
            openToAll.Add(woId);
            return;
        }
        if (teams.TryGetValue(team, out var spawnPoints))
        {
            spawnPoints.Add(woId);
            return;
        }
        teams.Add(team, [woId]);
        OnTeamsUpdated?.Invoke();
        OnTeamAdded?.Invoke(this, new(team));
    }

    public void OnRemoveSpawnPoint(int woId, QBTeam team)
    {
        if (!(team == QBTeam.None ? openToAll : teams[team]).Remove(woId))
            throw new InvalidOperationException("Team wo id already removed");
        if (team == QBTeam.None || teams[team].Count > 0)
            return;
        teams.Remove(team);
        OnTeamsUpdated?.Invoke();
        OnTeamRemoved?.Invoke(this, new(team));
        QBGameControllerBase.Game.QBPlayerContainer.UpdateTeamForPlayersOnRemovedTeam(team, GetDefaultTeam());
    }

    /// <summary>Without a spawn point, the world couldn't be played.</summary>
    public bool CanDeleteSpawnPoint(ref string errorText)
    {
        if (NumSpawnPoint > 1)
            return true;
        errorText = TM.N_("You cannot delete the last spawn-point.\nAll Projects must have at least one");
        return false;
    }

    /// <summary>The teams of this world.</summary>
    public List<QBTeam> GetTeamList() => [.. teams.Keys];

    /// <summary>The name set by the builder, or else the default name. Empty if there is no team.</summary>
    public string GetTeamName(QBTeam team) =>
        names.GetValueOrDefault(team) ?? (defaultNames.TryGetValue(team, out string? name) ? TM._(name) : "");

    public void UpdateTeamName(QBTeam team, string name) => names[team] = name;

    public void SetTeamNameToDefault(QBTeam team) => names.Remove(team);

    public List<QBPlayer> GetPlayersInTeam(QBTeam team) =>
        QBGameControllerBase.Game.Players.Where(player => player.Team == team).ToList();

    public int GetNoOfPlayersInTeam(QBTeam team) => GetPlayersInTeam(team).Count;

    /// <summary>All teams of this world, with their score for the given statistic.</summary>
    public List<TeamData> GetTeamDatas(GameStatCounterType type) => GetTeamList().ConvertAll(team =>
        new TeamData(team, GetNoOfPlayersInTeam(team), QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(type, team),
            GetTeamName(team)));

    /// <summary>
    /// Objects without an owner belong to the server's team. Avatars may still exist for a moment after their players have left.
    /// </summary>
    public QBTeam GetTeamFromActorNr(int actorNr) => actorNr == 0 ? QBTeam.Server
        : QBGameControllerBase.Game.QBPlayerContainer.Find(actorNr)?.Team ?? QBTeam.None;

    /// <summary>None if this world has no teams.</summary>
    public QBTeam GetDefaultTeam()
    {
        foreach (var team in (ReadOnlySpan<QBTeam>)[QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow])
            if (teams.ContainsKey(team))
                return team;
        return QBTeam.None;
    }

    /// <summary>Includes those of classes, and those for everybody.</summary>
    public List<QBWorldObjectClient> GetSpawnPointsForTeam(QBTeam team) =>
        [.. (teams.GetValueOrDefault(team) ?? []).Concat(openToAll).Select(QBGameControllerBase.WOCM.GetWorldObjectClient)
            .OfType<QBWorldObjectClient>()];

    /// <summary>Whether players of the team can choose a class.</summary>
    public bool TeamHasSpawnRoles(QBTeam team) => GetSpawnPointsForTeam(team).Exists(IsRole);

    /// <summary>Whether players of the team can start with the default avatar.</summary>
    public bool TeamHasSpawnPoints(QBTeam team) => GetSpawnPointsForTeam(team).Exists(place => !IsRole(place));

    /// <summary>The spawn points of classes are only for players who chose that class, unless there are no others.</summary>
    public List<QBWorldObjectClient> GetOnlySpawnPointsForTeam(QBTeam team) =>
        GetSpawnPointsForTeam(team).FindAll(place => !IsRole(place)) is { Count: > 0 } places ? places : GetSpawnPointsForTeam(team);

    static bool IsRole(QBWorldObjectClient place) => place.WorldObjectType == WorldObjectType.AvatarSpawnRoleCreator;
}

public sealed record TeamData(QBTeam Team, int PlayersCount, int Score, string RepresentedName);
