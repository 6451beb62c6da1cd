/*
 * Registers a world object with the game's TeamManager as a spawn point, under its id and team,
 * and removes it again on Destroy. The abstract base holds the behavior, while the sealed
 * subclasses only tie it to a WorldObjectType through their Kind attribute. Destroy undoes the
 * registration only if Initialize has run before.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Where players of a team start. A world has all teams that have a spawn point.</summary>
public abstract class QBSpawnPoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects)
{
    /// <summary>
    /// Set by Initialize, so that destroying an object that was never registered doesn't remove a
    /// spawn point.
    /// </summary>
    bool isInWorld;

    protected override bool HasVisualsInPlaymode => false;

    protected override Vector3 GridSize => new(1, 2, 1);

    /// <summary>
    /// Without a starting team, the spawn point is registered under QBTeam.None.
    /// </summary>
    QBTeam Team => StartingTeam ?? QBTeam.None;

    public override void Initialize()
    {
        base.Initialize();
        isInWorld = true;
        QBGameControllerBase.Game.TeamManager.OnAddSpawnPoint(Id, Team);
    }

    protected override void SetPlayed(bool isPlayed) => SceneObject.GetOrAdd<SpawnPointLook>().IsPlayed = isPlayed;

    /// <summary>
    /// The TeamManager is asked first. If it refuses, base.Delete isn't reached and errorText keeps
    /// what that check left in it.
    /// </summary>
    public override bool Delete(QBWorldObjectClientManager registry, ref string errorText) =>
        QBGameControllerBase.Game.TeamManager.CanDeleteSpawnPoint(ref errorText) && base.Delete(registry, ref errorText);

    public override void Destroy()
    {
        base.Destroy();
        if (isInWorld && !QBGameControllerBase.Quitting)
            QBGameControllerBase.Game.TeamManager.OnRemoveSpawnPoint(Id, Team);
    }
}

[Kind(WorldObjectType.SpawnPointBlue)]
public sealed class QBSpawnPointBlue(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, worldObjects);

[Kind(WorldObjectType.SpawnPointGreen)]
public sealed class QBSpawnPointGreen(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, worldObjects);

[Kind(WorldObjectType.SpawnPointRed)]
public sealed class QBSpawnPointRed(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, worldObjects);

[Kind(WorldObjectType.SpawnPointYellow)]
public sealed class QBSpawnPointYellow(WorldObjectTable data, WorldObjectMap worldObjects) : QBSpawnPoint(data, worldObjects);
