using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Attached to other players' avatars: knocks them over when the local player's vehicle hits them.</summary>
public sealed class AvatarBumper : Component, IAvatarPart
{
    /// <summary>Maximum speed in meters per second at which nobody is knocked over.</summary>
    const float HarmlessSpeed = 11.7f;

    /// <summary>Impulse per meter per second, with its limits.</summary>
    const float PushPerSpeed = 36, MinPush = 900, MaxPush = 3000;

    /// <summary>Seconds until the same avatar can be knocked over again.</summary>
    const float HitTimeOut = 2;

    QBAvatar avatar = null!;
    Collider bumper = null!;
    float lastHit = float.NegativeInfinity;

    public void Begin(QBAvatar avatar)
    {
        this.avatar = avatar;
        var body = Get<CapsuleCollider>()!;
        var volume = new TriggerBoxEvents();
        bumper = new CapsuleCollider { IsTrigger = true, Center = new(0, 1, 0), Radius = body.Radius, Height = body.Height };
        Object.Children.Add(new SceneObject("Bumper") { Layer = LayerUtil.GetLayerNumber(LayerFlags.IgnoreRaycast),
            Components = { bumper, volume } });
        volume.TriggerEnter += HandleVehicle;
        avatar.OnSeatedChanged += _ => UpdateBumper();
        avatar.SpawnRoleModeTypes.OnChange += _ => UpdateBumper();
        UpdateBumper();
    }

    void UpdateBumper() => bumper.Enabled = !avatar.IsSeated && !avatar.IsInMode(SpawnRoleModeType.Hidden);

    /// <summary>Pushes the avatar upward and in the vehicle's direction. Its own client receives the hit.</summary>
    void HandleVehicle(int id)
    {
        if (Time.Now < lastHit + HitTimeOut || QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not QBVehicleBase vehicle
            || vehicle.SceneObject.Get<QBRigidBody>() is not { } motor || motor.Velocity.Length() is var speed && speed < HarmlessSpeed)
            return;
        lastHit = Time.Now;
        // The server must know that the vehicle is moving.
        QBGameControllerBase.OperationRequests.ReportPlace(id);
        var way = Vectors.Normalize(Vectors.Normalize(motor.Velocity with { Y = 0 }) + Vector3.UnitY);
        avatar.Avatar.InteractionDataHandlerBase.OrNull()?.HandleInteraction(
            new(InteractionPackageType.ImpulseGunHit, way * Math.Clamp(speed * PushPerSpeed, MinPush, MaxPush)), local: false);
    }
}
