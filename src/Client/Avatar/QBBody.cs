namespace Pavuro.Client.Avatar;

/// <summary>The body of an avatar, made of cube models. So far only what it is called; it is being built here.</summary>
public abstract class QBBody(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
