using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Spare;

/// <summary>Switches what is seen of a vehicle, while the vehicle itself drives on.</summary>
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

    /// <summary>For the vehicle's own event.</summary>
    public void PositionChanged(object? sender, PositionChangedEventArgs change) => Position = change.NewPos;
}
