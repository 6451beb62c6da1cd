namespace Pavuro.Client.Logic;

/// <summary>What travels between a platform's nodes.</summary>
public sealed class QBMovingPlatform(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
