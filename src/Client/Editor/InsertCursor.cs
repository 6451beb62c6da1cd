namespace Pavuro.Client.Editor;

/// <summary>Marks the position of a new object. Only visible while active.</summary>
public sealed class InsertCursor : Component;
