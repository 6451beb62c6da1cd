using Pavuro.Client.Items;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>The parts of a vehicle.</summary>
public sealed class VehicleBaseObject : ObjectTemplate
{
    public BulletImpactVisualizer BulletImpactVisualizer { get; set; } = null!;

    public VehicleSeatManager Seats { get; set; } = null!;

    /// <summary>On an object of its own, which sleeps while nobody sees it.</summary>
    public VehicleVisualizationBase Visualization { get; set; } = null!;

    /// <summary>What it shoots with is there; none for one that can't.</summary>
    public SceneObject? PickupMount { get; set; }
}
