namespace Pavuro.Client.Themes;

/// <summary>A sea with ready-made settings.</summary>
public sealed class QBWaterPlanePreset(WorldObjectTable data, WorldObjectMap worldObjects) : QBWaterPlane(data, worldObjects);
