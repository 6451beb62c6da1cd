namespace Pavuro.Client.GameModes;

/// <summary>Who has touched it starts here again. Being built here.</summary>
public abstract class QBCheckpoint(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects) : QBLogicObject(data, template, worldObjects);
