using Pavuro.Client.Items;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>The parts of a vehicle.</summary>
public sealed class VehicleBaseObject : ObjectTemplate
{
    public BulletImpactVisualizer BulletImpactVisualizer { get; set; } = null!;
}
