using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Hides and shows the objects that it is linked to.</summary>
public sealed class QBObjectEnabler(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBObjectEnablerTemplate, worldObjects);
