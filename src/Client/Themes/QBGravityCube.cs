using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>Says how heavy everything is.</summary>
[Kind(WorldObjectType.GravityCube)]
public sealed class QBGravityCube(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
