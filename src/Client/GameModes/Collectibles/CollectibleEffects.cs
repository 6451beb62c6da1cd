namespace Pavuro.Client.GameModes;

/// <summary>The look of a star while it waits, is taken and comes back.</summary>
public sealed class CollectibleEffects : Component
{
    /// <summary>Radians a second.</summary>
    public float RotationSpeed { get; set; } = 0.6f;
}
