namespace Pavuro.Client.Items;

/// <summary>The effects of a shot that hits cubes of a material.</summary>
/// <param name="Sparks">Color of the sparks.</param>
public sealed record GroundImpact(Color Sparks, AudioClip Sound);
