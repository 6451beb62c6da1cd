namespace Pavuro.Client.Avatar;

/// <summary>The body of a figure, made of cube models.</summary>
public sealed class QBBody(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, TemplatePool.Instance.QBBodyTemplate, worldObjects);
