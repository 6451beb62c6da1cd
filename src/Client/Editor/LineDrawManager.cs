namespace Pavuro.Client.Editor;

/// <summary>Draws the lines between linked objects. Being built here.</summary>
public sealed class LineDrawManager : Component;
