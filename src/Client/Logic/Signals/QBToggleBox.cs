using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Changes its output with each new signal.</summary>
public sealed class QBToggleBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBToggleBoxTemplate, worldObjects);
