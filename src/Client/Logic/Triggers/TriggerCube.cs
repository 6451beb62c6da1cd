using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while somebody is inside its cube.</summary>
public sealed class TriggerCube(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.TriggerCubeTemplate, worldObjects);
