using Pavuro.Client.Logic;
using Pavuro.Client.World;

namespace Pavuro.Client.Themes;

/// <summary>Says how heavy everything is.</summary>
public sealed class QBGravityCube(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBGravityCubeTemplate, worldObjects);
