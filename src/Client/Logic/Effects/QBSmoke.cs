using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Smokes.</summary>
public sealed class QBSmoke(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBSmokeTemplate, worldObjects);
