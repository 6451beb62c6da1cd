namespace Pavuro.Client.Physics;

/// <summary>How far behind the players their cameras stay.</summary>
public sealed class QBCameraSettings(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBCameraSettingsTemplate, worldObjects);
