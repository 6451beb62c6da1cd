namespace Pavuro.Client.Editor;

/// <summary>Marks where something new will stand; seen while it is enabled.</summary>
public sealed class InsertCursor : Component;
