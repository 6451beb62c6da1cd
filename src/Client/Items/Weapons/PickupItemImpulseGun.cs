using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// Pushes away everything in front of it, further if it was charged for longer. The owner is pushed too if the wave hits something near, so
/// aiming at the feet results in a high jump. It has unlimited ammo.
/// </summary>
public sealed class PickupItemImpulseGun : PickupItem
{
    const float Radius = 1.2f;

    /// <summary>Impulses above this damage the ground.</summary>
    const float GroundDamageImpulse = 2500;

    const float KickRange = 10;

    Vector3 rest;
    float chargeBeginTime;
    bool isCharging;

    // Set by the template.

    /// <summary>Factor for the impulses, over seconds.</summary>
    public Curve ChargeCurve { get; set; } = Curve.Constant(1);

    public float HitImpulse { get; set; } = 2400;

    public float RecoilImpulse { get; set; } = 1600;

    /// <summary>Grows at the muzzle while charging.</summary>
    public required Transform ChargeObject { get; set; }

    /// <summary>Shakes while charging.</summary>
    public Transform Model { get; set; } = null!;

    public float ShakeWidth { get; set; } = 0.015f;

    public Color WaveColor { get; set; } = new(0.6f, 0.85f, 1);

    public required AudioSource ChargeSound { get; set; }

    public required AudioSource ReleaseSound { get; set; }

    public override AvatarItemType Type => AvatarItemType.ImpulseGun;

    public override bool IsAmmoDepleted => false;

    public override float ChargeState => isCharging ? MathF.Min(1, Charge) : 0;

    float Charge => ChargeCurve.Evaluate(Time.Now - chargeBeginTime);

    public override void TriggerBegin(int instigator)
    {
        (isCharging, chargeBeginTime) = (true, Time.Now);
        ChargeObject.Object.SetActive(true);
        ChargeSound.Play();
    }

    public override void TriggerEnd()
    {
        if (!isCharging)
            return;
        float charge = Charge;
        isCharging = false;
        ChargeObject.Object.SetActive(false);
        Model.LocalPosition = rest;
        ChargeSound.Stop();
        PlayAtMuzzle(Type.ToString(), ReleaseSound);
        Fire(charge);
    }

    protected override void OnCreate() => rest = Model.LocalPosition;

    protected override void Update()
    {
        if (!isCharging)
            return;
        float charge = Charge;
        var shake = new Vector3(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f)
            * (2 * ShakeWidth * charge);
        Model.LocalPosition = rest + shake;
        ChargeObject.LocalScale = new(charge * (0.9f + 0.2f * Random.Shared.NextSingle()));
        (ChargeSound.Volume, ChargeSound.Pitch) = (MathF.Min(1, charge), 0.7f + 0.6f * charge);
    }

    void Fire(float charge)
    {
        var line = new Ray(Owner.LookOrigin, Owner.LookDirection);
        // The wave passes through the targets that it pushes.
        var end = Shots.Find(line, Weapon.Range, Owner.IgnoreWOIDs, out var hit, Shots.Things) ? hit.Point : line.At(Weapon.Range);
        ImpulseRay.Show(Ammunition, Muzzle, end, Radius, WaveColor.WithAlpha(MathF.Min(1, charge)));
        if (!Owner.IsLocal)
            return;
        var push = Vector3.Normalize(line.Direction + new Vector3(0, 0.2f, 0)) * (charge * HitImpulse);
        foreach (var (target, voxelHit) in Shots.Sweep(Owner, line, Radius, Weapon.Range))
        {
            Shots.ShowImpact(voxelHit, line, Owner.WorldObjectParent!.OwnerActorNr, 0);
            Shots.Strike(target, new(Weapon.Hit, push));
        }
        float distance = Vector3.Distance(end, Owner.Transform.Position + new Vector3(0, 1.5f, 0));
        if (distance >= KickRange)
            return;
        if (charge * HitImpulse > GroundDamageImpulse)
            QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(new ExplosionEvent(Weapon.Breaks, end, hit.Normal));
        Owner.Object.Get<QBRigidBody>()?.AddImpulse(line.Direction * (-charge * RecoilImpulse / MathF.Max(distance * 0.5f, 1)),
            suspendImpactDamage: true);
    }
}
