namespace Pavuro.Client.UI;

/// <summary>Draws with fewer pixels on slow machines. Being built here.</summary>
public sealed class ScreenSizeOptimizer : Component;
