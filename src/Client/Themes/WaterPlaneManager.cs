namespace Pavuro.Client.Themes;

/// <summary>The surface of the water. Being built here.</summary>
public sealed class WaterPlaneManager : Component;
