using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The avatar in a vehicle.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>In which it sat last.</summary>
    IVehicle? vehicle;

    /// <summary>Moves the avatar while it sits; none outside vehicles.</summary>
    QBRigidBody? vehicleRigidBody;

    public bool IsInVehicle => vehicleRigidBody.OrNone() is not null;

    /// <summary>It has what it needs to use what it holds.</summary>
    public bool HasFreeHands => !IsSeated || vehicle is { LeavesHandsFree: true };

    /// <summary>The server has been asked for a seat.</summary>
    public static bool IsEnteringVehicle => QBGameControllerBase.Game.PlayerController.IsEnteringVehicle;

    /// <summary>It leaves every volume in which it stood.</summary>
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

    /// <summary>It stands beside the vehicle.</summary>
    /// <param name="impulse">With which it came out.</param>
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

    /// <summary>Nothing happens to who stands.</summary>
    public void LeaveSeat()
    {
        if (IsSeated)
            vehicle?.Leave(this);
    }
}
