namespace Pavuro.Client.GameModes;

/// <summary>Where a team's players start.</summary>
public abstract class QBSpawnPoint(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects) : QBLogicObject(data, template, worldObjects);
