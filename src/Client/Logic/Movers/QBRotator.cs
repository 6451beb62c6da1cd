namespace Pavuro.Client.Logic;

/// <summary>A cube model that turns by itself.</summary>
public sealed class QBRotator(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
