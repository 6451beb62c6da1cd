using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The avatar's use of vehicles.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>The last vehicle that the avatar was in.</summary>
    IVehicle? vehicle;

    /// <summary>Moves the avatar while it is seated; null outside vehicles.</summary>
    QBRigidBody? vehicleRigidBody;

    public bool IsInVehicle => vehicleRigidBody.OrNull() is not null;

    /// <summary>Whether the avatar can use its own items.</summary>
    public bool HasFreeHands => !IsSeated || vehicle is { LeavesHandsFree: true };

    /// <summary>Whether a request for a seat is pending.</summary>
    public static bool IsEnteringVehicle => QBGameControllerBase.Game.PlayerController.IsEnteringVehicle;

    /// <summary>Leaves all trigger volumes.</summary>
    public override void BeforeVehicleEntered() => triggerHandler.Reset();

    public override void OnEnterVehicle(IVehicle vehicle)
    {
        base.OnEnterVehicle(vehicle);
        this.vehicle = vehicle;
        if (Group?.SceneObject.Get<QBRigidBody>() is not null)
            RigidBody.Enabled = triggerHandler.Enabled = false;
        RigidBody.Reset();
        vehicleRigidBody = QBWorldObjectClientManager.GetEnabledEngineComponentHighestInHierarchy<QBRigidBody>(SceneObject);
        spawnRoleDataReceiver?.IsInVehicle.Value = true;
    }

    /// <summary>Called when the avatar has left the vehicle.</summary>
    /// <param name="impulse">Impulse from leaving the vehicle.</param>
    public void OnLeaveVehicle(Vector3 impulse)
    {
        vehicleRigidBody = null;
        inputController.Rotation = WorldRotation;
        Cameras.SetCamera(CameraType.ThirdPerson);
        RigidBody.Reset();
        RigidBody.Enabled = triggerHandler.Enabled = true;
        RigidBody.AddImpulse(impulse, suspendImpactDamage: false);
        OnLeaveVehicle();
        spawnRoleDataReceiver?.IsInVehicle.Value = false;
        var network = QBGameControllerBase.Game.TransformNetworkManager;
        if (network.GetNetworkObject(Id) is null)
            network.AddReporter(Id, new(this));
    }

    /// <summary>Leaves the vehicle, if the avatar is in one.</summary>
    public void LeaveSeat()
    {
        if (IsSeated)
            vehicle?.Leave(this);
    }
}
