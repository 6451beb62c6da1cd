using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>Sets the sky of worlds from before there were themes.</summary>
[Kind(WorldObjectType.Skybox)]
public sealed class QBSkybox(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);
