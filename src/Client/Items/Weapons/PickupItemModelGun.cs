using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// A cube gun whose cubes are all removed at the end of the round, whatever their material. It only digs up cubes that were placed this
/// way. The template of the cube gun can contain it instead.
/// </summary>
public sealed class PickupItemModelGun : PickupItemCubeGun
{
    /// <summary>Whether the button was released too early, so that the gun fires as soon as it is ready.</summary>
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
        QBGameControllerBase.AudioManager.OrNull()?.Play("CubeGun", CubeDestroyedSound, hit.Point, 0.6f, SoundRangeDistance.Long, 1);
        if (Owner.IsLocal)
            QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(new SingleCubeFineGrainedEvent(hit.CubePos));
        return true;
    }
}
