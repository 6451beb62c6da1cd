using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>On another player's avatar: what the player at this machine drives throws it over.</summary>
public sealed class AvatarBumper : Component, IAvatarPart
{
    /// <summary>Metres a second that throw nobody over.</summary>
    const float HarmlessSpeed = 11.7f;

    /// <summary>Of the push, for each metre a second.</summary>
    const float PushPerSpeed = 36, LightestPush = 900, HeaviestPush = 3000;

    /// <summary>Seconds after which he is thrown again.</summary>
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

    /// <summary>He flies off, up and in its direction. His own client hears of it.</summary>
    void HandleVehicle(int id)
    {
        if (Time.Now < lastHit + HitTimeOut || QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not QBVehicleBase vehicle
            || vehicle.SceneObject.Get<QBRigidBody>() is not { } motor || motor.Velocity.Length() is var speed && speed < HarmlessSpeed)
            return;
        lastHit = Time.Now;
        // The server has to know that it rolls.
        QBGameControllerBase.OperationRequests.ReportPlace(id);
        var way = Vectors.Normalize(Vectors.Normalize(motor.Velocity with { Y = 0 }) + Vector3.UnitY);
        avatar.Avatar.InteractionDataHandlerBase.OrNone()?.HandleInteraction(
            new(InteractionPackageType.ImpulseGunHit, way * Math.Clamp(speed * PushPerSpeed, LightestPush, HeaviestPush)), local: false);
    }
}
