using Pavuro.Client.Session;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Another player in the way of what the player at this machine drives.</summary>
public sealed partial class QBAvatarRemote
{
    /// <summary>Metres a second that throw nobody over.</summary>
    const float HarmlessSpeed = 11.7f;

    /// <summary>Of the push, for each metre a second.</summary>
    const float PushPerSpeed = 36, LightestPush = 900, HeaviestPush = 3000;

    /// <summary>Seconds after which he is thrown again.</summary>
    const float HitTimeOut = 2;

    Collider bumper = null!;
    float lastHit = float.NegativeInfinity;

    public override void OnEnterVehicle()
    {
        base.OnEnterVehicle();
        UpdateBumper();
    }

    void CreateBumper()
    {
        var body = SceneObject.Get<CapsuleCollider>()!;
        var volume = new TriggerBoxEvents();
        bumper = new CapsuleCollider { IsTrigger = true, Center = new(0, 1, 0), Radius = body.Radius, Height = body.Height };
        SceneObject.Children.Add(new SceneObject("Bumper") { Layer = LayerUtil.GetLayerNumber(LayerFlags.IgnoreRaycast), Components = { bumper, volume } });
        volume.TriggerEnter += HandleVehicle;
    }

    void UpdateBumper() => bumper.Enabled = !IsSeated && !IsInMode(SpawnRoleModeType.Hidden);

    /// <summary>He flies off, up and in its direction. His own client hears of it.</summary>
    void HandleVehicle(int id)
    {
        if (Time.Now < lastHit + HitTimeOut || QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not QBVehicleBase vehicle
            || vehicle.SceneObject.Get<QBRigidBody>() is not { } motor || motor.Velocity.Length() is var speed && speed < HarmlessSpeed)
            return;
        lastHit = Time.Now;
        var way = Vectors.Normalize(Vectors.Normalize(motor.Velocity with { Y = 0 }) + Vector3.UnitY);
        Avatar.InteractionDataHandlerBase.OrNone()?.HandleInteraction(
            new(InteractionPackageType.ImpulseGunHit, way * Math.Clamp(speed * PushPerSpeed, LightestPush, HeaviestPush)), local: false);
    }
}
