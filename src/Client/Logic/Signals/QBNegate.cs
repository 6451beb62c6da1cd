using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while it gets none.</summary>
public sealed class QBNegate(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBNegateTemplate, worldObjects);
