using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal again and again while it gets one.</summary>
public sealed class QBPulseBox(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBPulseBoxTemplate, worldObjects);
