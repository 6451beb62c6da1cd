using Pavuro.Client.Items;

namespace Pavuro.Client.Vehicles;

/// <summary>Sparks fly from a vehicle that is hit.</summary>
public sealed class VehicleBaseBulletImpactVisualizer : BulletImpactVisualizer
{
    public float ParticlesPerPointOfDamage { get; set; } = 1;
}
