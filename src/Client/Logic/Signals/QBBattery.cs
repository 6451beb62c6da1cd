using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Always gives a signal.</summary>
public sealed class QBBattery(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBBatteryTemplate, worldObjects);
