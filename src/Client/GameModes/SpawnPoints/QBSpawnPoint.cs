using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where a team's players start. A world has the teams that have one.</summary>
public abstract class QBSpawnPoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    bool isInWorld;

    QBTeam Team => StartingTeam ?? QBTeam.None;

    public override void Initialize()
    {
        base.Initialize();
        isInWorld = true;
        QBGameControllerBase.Game.TeamManager.OnAddSpawnPoint(Id, Team);
    }

    public override void Destroy()
    {
        base.Destroy();
        if (isInWorld && !QBGameControllerBase.Quitting)
            QBGameControllerBase.Game.TeamManager.OnRemoveSpawnPoint(Id, Team);
    }
}
