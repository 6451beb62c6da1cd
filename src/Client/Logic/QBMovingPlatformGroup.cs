namespace Pavuro.Client.Logic;

/// <summary>A platform together with its way.</summary>
public sealed class QBMovingPlatformGroup(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, TemplatePool.Instance.QBMovingPlatformGroupTemplate, worldObjects);
