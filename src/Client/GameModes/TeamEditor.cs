/*
 * Passes the team names in this object's data to the TeamManager, on Initialize and again after
 * each data update. Destroy gives the same four teams their default names back, but only if
 * Initialize has run and the game isn't quitting.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Sets the names of the game's teams. Teams without a name are named after their color.</summary>
[Kind(WorldObjectType.TeamEditor)]
public sealed class TeamEditor(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    static readonly QBTeam[] teams = [QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow];

    bool isInWorld;

    protected override bool HasVisualsInPlaymode => false;

    public override void Initialize()
    {
        base.Initialize();
        isInWorld = true;
        UpdateTeamNames();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        UpdateTeamNames();
    }

    public override void Destroy()
    {
        base.Destroy();
        if (isInWorld && !QBGameControllerBase.Quitting)
            Array.ForEach(teams, QBGameControllerBase.Game.TeamManager.SetTeamNameToDefault);
    }

    void UpdateTeamNames()
    {
        foreach (var team in teams)
        {
            // The key is the team's enum name, such as "Blue". A missing, non-string or blank
            // value selects the default, so clearing a name also undoes the one set before.
            if (Data?.GetValueOrDefault($"{team}") is string name && !string.IsNullOrWhiteSpace(name))
                QBGameControllerBase.Game.TeamManager.UpdateTeamName(team, name);
            else
                QBGameControllerBase.Game.TeamManager.SetTeamNameToDefault(team);
        }
    }
}
