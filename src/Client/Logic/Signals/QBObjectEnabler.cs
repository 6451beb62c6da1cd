using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Hides and shows the objects that it is linked to.</summary>
[Kind(WorldObjectType.ModelToggle)]
public sealed class QBObjectEnabler(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
