namespace Pavuro.Client.Logic;

/// <summary>A cube model that moves by itself.</summary>
public sealed class QBMovable(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
