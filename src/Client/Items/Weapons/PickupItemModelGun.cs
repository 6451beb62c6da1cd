using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// A cube gun whose cubes all go with the round, whatever they are made of, and which takes only such as were put there. The template of
/// the cube gun may carry it in place of the other.
/// </summary>
public sealed class PickupItemModelGun : PickupItemCubeGun
{
    /// <summary>It was let go too early and shoots as soon as it is ready.</summary>
    bool waitsToFire;

    public required AudioClip CubeDestroyedSound { get; set; }

    protected override float HoldTime => 1;

    protected override Color DiggingRay => new(1, 0.92f, 0.016f);

    public override void ResetAmmo() => CurrentAmmo = GetAmmoMultiplier(Magazine);

    public override void TriggerBegin(int instigator)
    {
        if (!waitsToFire)
            base.TriggerBegin(instigator);
    }

    protected override void OnTooEarly() => waitsToFire = true;

    protected override void Update()
    {
        base.Update();
        if (!waitsToFire || !IsReady)
            return;
        waitsToFire = false;
        if (IsHolstered)
            return;
        TriggerBegin(Owner.WorldObjectParent!.Id);
        TriggerEnd();
    }

    protected override void Build(IntVector cell, byte material) =>
        QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(new SingleCubeFineGrainedEvent(cell, material));

    protected override bool TakeCube(VoxelHit hit)
    {
        if (hit.WoId != FineTerrain?.Id)
            return false;
        QBGameControllerBase.AudioManager.OrNone()?.Play("CubeGun", CubeDestroyedSound, hit.Point, 0.6f, SoundRangeDistance.Long, 1);
        if (Owner.IsLocal)
            QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(new SingleCubeFineGrainedEvent(hit.CubePos));
        return true;
    }
}
