namespace Pavuro.Client.Cameras;

/// <summary>The camera of a vehicle's seat.</summary>
public interface IVehicleCamera
{
    /// <summary>Degrees that the player has turned it away from the vehicle's heading.</summary>
    float RotationAroundY { get; set; }

    void Initialize(IFollowedAvatar avatarLocal);
}
