namespace Pavuro.Client.Items;

/// <summary>What is seen and heard of a shot that hits cubes of some material.</summary>
/// <param name="Sparks">What flies from there.</param>
public sealed record GroundImpact(Color Sparks, AudioClip Sound);
