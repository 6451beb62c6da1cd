namespace Pavuro.Client.Logic;

/// <summary>A point on a platform's way.</summary>
public sealed class QBMovingPlatformNode(WorldObjectTable data, WorldObjectMap worldObjects) : QBWorldObjectClient(data, TemplatePool.Instance.QBMovingPlatformNodeTemplate, worldObjects);
