using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Blows up when it gets a signal.</summary>
public sealed class QBExplosives(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBExplosivesTemplate, worldObjects);
