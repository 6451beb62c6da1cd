using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A world has those teams that have somewhere to start. Where everybody may start, that makes no team.</summary>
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

    /// <summary>There is another team, or one less.</summary>
    public event Action? OnTeamsUpdated;

    public event EventHandler<TeamEventArgs>? OnTeamAdded, OnTeamRemoved;

    public int TeamCount => teams.Count;

    /// <summary>Places to start from, of all teams together.</summary>
    public int NumSpawnPoint => openToAll.Count + teams.Values.Sum(places => places.Count);

    public bool IsTeamActive(QBTeam team) => teams.ContainsKey(team);

    /// <summary>Where a player of the team can start.</summary>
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

    /// <summary>Without a place to start from nobody could play.</summary>
    public bool CanDeleteSpawnPoint(ref string errorText)
    {
        if (NumSpawnPoint > 1)
            return true;
        errorText = TM.N_("You cannot delete the last spawn-point.\nAll Projects must have at least one");
        return false;
    }

    /// <summary>Those that the world has.</summary>
    public List<QBTeam> GetTeamList() => [.. teams.Keys];

    /// <summary>As the builder calls it. Those who belong to no team have no name together.</summary>
    public string GetTeamName(QBTeam team) =>
        names.GetValueOrDefault(team) ?? (defaultNames.TryGetValue(team, out string? name) ? TM._(name) : "");

    public void UpdateTeamName(QBTeam team, string name) => names[team] = name;

    public void SetTeamNameToDefault(QBTeam team) => names.Remove(team);

    public List<QBPlayer> GetPlayersInTeam(QBTeam team) =>
        QBGameControllerBase.Game.Players.Where(player => player.Team == team).ToList();

    public int GetNoOfPlayersInTeam(QBTeam team) => GetPlayersInTeam(team).Count;

    /// <summary>All teams of the world with what they have of one statistic.</summary>
    public List<TeamData> GetTeamDatas(GameStatCounterType type) => GetTeamList().ConvertAll(team =>
        new TeamData(team, GetNoOfPlayersInTeam(team), QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(type, team),
            GetTeamName(team)));

    /// <summary>What nobody owns is on the server's side. Figures may still stand there for a moment when their players have left.</summary>
    public QBTeam GetTeamFromActorNr(int actorNr) => actorNr == 0 ? QBTeam.Server
        : QBGameControllerBase.Game.QBPlayerContainer.Find(actorNr)?.Team ?? QBTeam.None;

    /// <summary>None for a world that has no team of a colour.</summary>
    public QBTeam GetDefaultTeam()
    {
        foreach (var team in (ReadOnlySpan<QBTeam>)[QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow])
            if (teams.ContainsKey(team))
                return team;
        return QBTeam.None;
    }

    /// <summary>Where that team's players can start, in whatever role.</summary>
    public List<QBWorldObjectClient> GetSpawnPointsForTeam(QBTeam team) =>
        [.. (teams.GetValueOrDefault(team) ?? []).Concat(openToAll).Select(QBGameControllerBase.WOCM.GetWorldObjectClient)
            .OfType<QBWorldObjectClient>()];

    /// <summary>Players of the team choose what they start as.</summary>
    public bool TeamHasSpawnRoles(QBTeam team) => GetSpawnPointsForTeam(team).Exists(IsRole);

    /// <summary>Players of the team can start as what everybody can be.</summary>
    public bool TeamHasSpawnPoints(QBTeam team) => GetSpawnPointsForTeam(team).Exists(place => !IsRole(place));

    /// <summary>Where that team's players start. Places of roles are for those who take them, unless there are no others.</summary>
    public List<QBWorldObjectClient> GetOnlySpawnPointsForTeam(QBTeam team) =>
        GetSpawnPointsForTeam(team).FindAll(place => !IsRole(place)) is { Count: > 0 } places ? places : GetSpawnPointsForTeam(team);

    static bool IsRole(QBWorldObjectClient place) => place.WorldObjectType == WorldObjectType.AvatarSpawnRoleCreator;
}

public sealed record TeamData(QBTeam Team, int PlayersCount, int Score, string RepresentedName);
