using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Burns who comes too near.</summary>
public sealed class QBFire(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBFireTemplate, worldObjects);
