using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// Fires slow rockets. They explode on impact or at the end of their range, and damage everything near, including their owner.
/// </summary>
public sealed class PickupItemBazooka : BulletWeapon
{
    const int Victims = (int)(LayerFlags.Player | LayerFlags.Default);

    // The template can change these.

    public float RocketSpeed { get; set; } = 30;

    public float RocketRange { get; set; } = 200;

    public float BlastRadius { get; set; } = 10;

    /// <summary>Strength of the explosion, from its center to its radius.</summary>
    public Curve DamageFalloff { get; set; } = Curve.Linear((0, 1), (1, 0));

    public override AvatarItemType Type => AvatarItemType.Bazooka;

    protected override void OnFire()
    {
        ShowShot();
        UseAmmo();
        Fire(Muzzle, Owner.LookDirection, RocketSpeed, RocketRange);
    }

    public override void OnHit(Bullet bullet, VoxelHit hit) => Explode(bullet, hit.Point, hit.Normal);

    public override void OnOutOfRange(Bullet bullet) => Explode(bullet, bullet.LineOfFire.At(RocketRange), -bullet.LineOfFire.Direction);

    void Explode(Bullet bullet, Vector3 place, Vector3 normal)
    {
        SharedWorldObjectGameplayFunctions.DustEfffect(TemplatePool.Instance.ParticleExplosion, place, BlastRadius / 3);
        if (!bullet.IsLocal)
            return;
        QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(new ExplosionEvent(Weapon.Breaks, place, normal));
        Blast(place, bullet.LineOfFire, bullet.Actor);
    }

    void Blast(Vector3 place, Ray line, int shooter)
    {
        var struck = new HashSet<QBWorldObjectClient>();
        foreach (var collider in Colliders.OverlapSphere(place, BlastRadius, Victims))
        {
            // A victim's death can trigger another explosion during this loop.
            if (collider == null || QBWorldObjectClientManager.GetQBObject(collider.Transform) is not { } target
                || target.InteractionDataHandlerBase.OrNull() is not { } handler)
                continue;
            var nearest = target.SceneObject.Get<ClosestPointBase>()?.GetClosestPoint(place)
                ?? Vector3.Clamp(place, collider.Bounds.Min, collider.Bounds.Max);
            float strength = DamageFalloff.Evaluate(Vector3.Distance(place, nearest) / BlastRadius);
            if (strength <= 0 || !struck.Add(target))
                continue;
            var away = Vectors.Normalize(Vectors.Normalize(collider.Transform.Position - place) + new Vector3(0, 0.1f, 0));
            // Objects of the shooter take the damage here, without a team check.
            handler.HandleInteraction(new(Weapon.Hit, strength * Weapon.Damage, away * (strength * Weapon.Impulse), Weapon.Cause),
                local: target.OwnerActorNr == shooter);
            BulletImpactVisualizer.Of(target).OrNull()?.VisualizeBulletImpact(target, new() { Point = collider.Bounds.Center },
                line, shooter, 0);
        }
    }
}
