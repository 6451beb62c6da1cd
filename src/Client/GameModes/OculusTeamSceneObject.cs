namespace Pavuro.Client.GameModes;

/// <summary>What is shown for one team.</summary>
public readonly record struct OculusTeamSceneObject(QBTeam Team, SceneObject SceneObject)
{
    /// <summary>Shows what belongs to the team and hides the rest. Who has no team is of the server's.</summary>
    public static void Show(List<OculusTeamSceneObject> all, QBTeam team)
    {
        if (team == QBTeam.None)
            team = QBTeam.Server;
        foreach (var one in all)
            one.SceneObject.SetActive(one.Team == team);
    }
}
