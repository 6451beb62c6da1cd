using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A ghost that haunts its place.</summary>
[Kind(WorldObjectType.Ghost)]
[Kind(BlueprintType.Ghost)]
public sealed class QBGhostInstance(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, worldObjects);
