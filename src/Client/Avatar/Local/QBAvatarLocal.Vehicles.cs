using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The avatar in a vehicle.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>How much of the way out leads upwards.</summary>
    const float ExitVehicleMomentumModifier = 7;

    /// <summary>Seconds in which the vehicle's velocity counts for whoever jumps off.</summary>
    const float ExitStep = 0.02f;

    /// <summary>Moves the avatar while it sits; none outside vehicles.</summary>
    QBRigidBody? vehicleRigidBody;

    public bool IsInVehicle => vehicleRigidBody.OrNone() is not null;

    /// <summary>The server has been asked for a seat.</summary>
    public static bool IsEnteringVehicle => QBGameControllerBase.Game.PlayerController.IsEnteringVehicle;

    /// <summary>It leaves every volume in which it stood.</summary>
    public override void BeforeVehicleEntered() => triggerHandler.Reset();

    public override void OnEnterVehicle()
    {
        base.OnEnterVehicle();
        if (Group?.SceneObject.Get<QBRigidBody>() is not null)
            RigidBody.Enabled = triggerHandler.Enabled = false;
        RigidBody.Reset();
        vehicleRigidBody = QBWorldObjectClientManager.GetEnabledEngineComponentHighestInHierarchy<QBRigidBody>(SceneObject);
        spawnRoleDataReceiver?.IsInVehicle.Value = true;
    }

    /// <param name="leaveBecauseOfServer">The server has thrown it out.</param>
    public void LeaveVehicle(bool leaveBecauseOfServer)
    {
        var impulse = RigidBody.Velocity;
        if (!QBGameControllerBase.Game.PlayerController.DetachWorldObjectFromVehicle(Id, out int vehicleId, leaveBecauseOfServer))
            return;
        vehicleRigidBody = null;
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(vehicleId) is QBVehicleBase vehicle)
        {
            vehicle.LeaveLocal();
            if (vehicle.SceneObject.Get<QBRigidBody>() is { } body)
                impulse = CalculateVehicleExitMomentum(body.Velocity);
        }
        else
        {
            Log.Error($"vehicleWO is null or type is not IVehicle {vehicleId}");
        }
        HandleLeaveVehicle();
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

    static Vector3 CalculateVehicleExitMomentum(Vector3 velocity)
    {
        var momentum = velocity / ExitStep / 2;
        return momentum with { Y = momentum.Y + momentum.Length() / ExitVehicleMomentumModifier };
    }

    /// <summary>Nothing happens to who stands.</summary>
    public void LeaveSeat()
    {
        if (IsSeated)
            LeaveVehicle(leaveBecauseOfServer: false);
    }
}
