using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>One piece of what is to be collected.</summary>
public sealed class CollectTheItemCollectableInstance(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.CollectTheItemCollectableTemplate, worldObjects);
