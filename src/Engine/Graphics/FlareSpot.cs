namespace Pavuro.Engine;

/// <summary>
/// One glint in a lens, on the line from the light (place 0) over the middle of the picture (1) to the other side (2).
/// <paramref name="Size"/> is a part of the picture's height.
/// </summary>
public readonly record struct FlareSpot(float Place, float Size, Color Color);
