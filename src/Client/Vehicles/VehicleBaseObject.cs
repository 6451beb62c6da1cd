using Pavuro.Client.Items;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>The parts of a vehicle.</summary>
public sealed class VehicleBaseObject : ObjectTemplate
{
    public required BulletImpactVisualizer BulletImpactVisualizer { get; set; }

    public required VehicleSeatManager Seats { get; set; }

    /// <summary>On an object of its own, which sleeps while nobody sees it.</summary>
    public required VehicleVisualizationBase Visualization { get; set; }

    /// <summary>What it shoots with is there; none for one that can't.</summary>
    public SceneObject? PickupMount { get; set; }
}
