namespace Pavuro.Engine;

/// <summary>One input of a vertex shader: <paramref name="Normalized"/> maps whole numbers to 0..1, <paramref name="Integer"/> hands them over as they are.</summary>
public readonly record struct VertexAttribute(int Location, int Offset, int Count, VertexValue Type, bool Normalized = false, bool Integer = false);
