using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Spare;

/// <summary>Shows and hides the visible parts of a vehicle. The vehicle itself keeps driving.</summary>
public sealed class CullingSubscriberVehicle : CullingSubscriberBase
{
    const int VehicleDistanceBandIndex = 2;
    const float VehicleRadius = 10;

    readonly SceneObject visualRoot;

    public CullingSubscriberVehicle(SceneObject visualRoot)
    {
        this.visualRoot = visualRoot;
        Setup(VehicleRadius, visualRoot.Transform.Position);
        DistanceBandIndex = VehicleDistanceBandIndex;
    }

    public override void OnStateChanged(SphereChange change) =>
        visualRoot.ActiveSelf = CullingApiWrapper.Visible(change, DistanceBandIndex);

    /// <summary>A handler for the vehicle's own event.</summary>
    public void PositionChanged(object? sender, PositionChangedEventArgs change) => Position = change.NewPos;
}
