using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Hands a signal on after a while.</summary>
public sealed class QBTimeTrigger(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBTimeTriggerTemplate, worldObjects);
