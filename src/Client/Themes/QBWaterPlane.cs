namespace Pavuro.Client.Themes;

/// <summary>The sea around the world, at the height of this cube.</summary>
public class QBWaterPlane(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, TemplatePool.Instance.QBWaterPlaneTemplate, worldObjects);
