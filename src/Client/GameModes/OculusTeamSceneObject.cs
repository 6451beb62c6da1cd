namespace Pavuro.Client.GameModes;

/// <summary>An object that is only shown for one team.</summary>
public readonly record struct OculusTeamSceneObject(QBTeam Team, SceneObject SceneObject)
{
    /// <summary>Shows the team's objects and hides all others. Players without a team count as <see cref="QBTeam.Server"/>.</summary>
    public static void Show(List<OculusTeamSceneObject> all, QBTeam team)
    {
        if (team == QBTeam.None)
            team = QBTeam.Server;
        foreach (var one in all)
            one.SceneObject.SetActive(one.Team == team);
    }
}
