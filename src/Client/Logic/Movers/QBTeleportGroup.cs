using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Two teleporters that lead to each other.</summary>
public sealed class QBTeleportGroup(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, TemplatePool.Instance.QBTeleportGroupTemplate, worldObjects);
