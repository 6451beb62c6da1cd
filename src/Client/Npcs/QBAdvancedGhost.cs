using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>A ghost that follows players and fights: the Oculus.</summary>
public sealed class QBAdvancedGhost(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, TemplatePool.Instance.QBAdvancedGhostTemplate, worldObjects);
