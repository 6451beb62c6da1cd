using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Sets the names of the game's teams. Teams without a name are named after their color.</summary>
[Kind(WorldObjectType.TeamEditor)]
public sealed class TeamEditor(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    protected override bool HasVisualsInPlaymode => false;

    public override void Initialize()
    {
        base.Initialize();
        UpdateTeamNames();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        UpdateTeamNames();
    }

    void UpdateTeamNames()
    {
        foreach (var team in (ReadOnlySpan<QBTeam>)[QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow])
        {
            if (Data?.GetValueOrDefault($"{team}") is string name && !string.IsNullOrWhiteSpace(name))
                QBGameControllerBase.Game.TeamManager.UpdateTeamName(team, name);
            else
                QBGameControllerBase.Game.TeamManager.SetTeamNameToDefault(team);
        }
    }
}
