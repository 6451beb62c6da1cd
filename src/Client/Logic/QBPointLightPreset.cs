namespace Pavuro.Client.Logic;

/// <summary>A lamp with ready-made settings.</summary>
public sealed class QBPointLightPreset(WorldObjectTable data, WorldObjectMap worldObjects) : QBPointLight(data, worldObjects);
