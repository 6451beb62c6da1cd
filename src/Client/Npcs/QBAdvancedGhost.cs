using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A ghost that follows players and fights: the Oculus.</summary>
[Kind(WorldObjectType.AdvancedGhost)]
public sealed class QBAdvancedGhost(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects);
