using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while somebody is inside.</summary>
public sealed class QBTriggerBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBTriggerBoxTemplate, worldObjects);
