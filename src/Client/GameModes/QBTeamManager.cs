namespace Pavuro.Client.GameModes;

/// <summary>The teams of the session. They are being built here.</summary>
public sealed class QBTeamManager
{
#pragma warning disable CS0067 // Raised as soon as there are teams.
    public event EventHandler<TeamEventArgs>? OnTeamAdded, OnTeamRemoved;
#pragma warning restore CS0067

    /// <summary>Where that team's players start.</summary>
    public List<QBWorldObjectClient> GetOnlySpawnPointsForTeam(QBTeam team) => QBGameControllerBase.WOCM.GetWorldObjectsByType(team switch
    {
        QBTeam.Red => WorldObjectType.SpawnPointRed,
        QBTeam.Green => WorldObjectType.SpawnPointGreen,
        QBTeam.Yellow => WorldObjectType.SpawnPointYellow,
        _ => WorldObjectType.SpawnPointBlue,
    });
}
