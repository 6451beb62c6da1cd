using Pavuro.Client.Items;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>The parts of a vehicle.</summary>
public sealed class VehicleBaseObject : ObjectTemplate
{
    public required BulletImpactVisualizer BulletImpactVisualizer { get; set; }

    public required VehicleSeatManager Seats { get; set; }

    /// <summary>On its own object, which is disabled while it isn't visible.</summary>
    public required VehicleVisualizationBase Visualization { get; set; }

    /// <summary>Where the weapon is attached; null for vehicles without one.</summary>
    public SceneObject? PickupMount { get; set; }
}
