using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// Builds while others play: a short press shoots a cube to where it stays. Whoever holds the button takes one out of the ground when he
/// lets go, and can shoot it again.
/// </summary>
public class PickupItemCubeGun : BulletWeapon
{
    const byte UsualMaterial = 24;

    /// <summary>Nobody builds a cube into his own face.</summary>
    const float NearestCell = 0.8f;

    /// <summary>Whoever aims so near to the edge of a cube builds beside it, not on it.</summary>
    const float EdgeWidth = 0.2f;

    const int Ground = (int)LayerFlags.Default;
    const int Diggable = ~(int)(LayerFlags.Player | LayerFlags.Logic | LayerFlags.IgnoreRaycast);

    byte material = UsualMaterial;
    float pressedAt, shotAt = float.NegativeInfinity;
    bool isHeld;

    /// <summary>Nobody sits in the vehicle whose weapon it is.</summary>
    bool isLeft;

    // The template fills these in.

    public float CubeSpeed { get; set; } = 30;

    /// <summary>Copies of the ray that takes a cube.</summary>
    public Pool DiggingRays { get; set; } = null!;

    /// <summary>The one that comes next.</summary>
    public CubeBullet NextCube { get; set; } = null!;

    /// <summary>Seen while it is about to take one.</summary>
    public SceneObject ChargeObject { get; set; } = null!;

    public AudioSource DigSound { get; set; } = null!;

    public AudioClip? LandingSound { get; set; }

    /// <summary>Where the next cube will be. Cursors leave the gun for the world when somebody at this machine holds that.</summary>
    public GUICellCursor PrimaryCursor { get; set; } = null!;

    /// <summary>Which one will go.</summary>
    public GUICellCursor SecondaryCursor { get; set; } = null!;

    public override AvatarItemType Type => AvatarItemType.CubeGun;

    protected override float Readiness => (Time.Now - shotAt) / CubeShots.Interval;

    /// <summary>Seconds of holding that mean to take a cube.</summary>
    protected virtual float HoldTime => 0.5f;

    protected virtual Color DiggingRay => new(0.55f, 0.94f, 0.38f);

    protected bool IsReady => Readiness >= LeastReadiness;

    bool Digs => isHeld && Time.Now - pressedAt > HoldTime;

    Ray LineOfFire => new(Owner.LookOrigin, Owner.LookDirection);

    /// <summary>What was dug up is kept.</summary>
    public override void ResetAmmo() => CurrentAmmo = Math.Max(CurrentAmmo, GetAmmoMultiplier(Magazine));

    public override void OnStateChanged(DataDictionary record)
    {
        material = record.GetValueOrDefault(HeldItem.ItemData) is DataDictionary data && data.GetValueOrDefault("material") is byte id
            ? id
            : UsualMaterial;
        NextCube.SetCubeMaterial(material);
    }

    public override void OnEquip()
    {
        base.OnEquip();
        if (!Owner.IsLocal)
            return;
        PrimaryCursor.Object.SetParent(null);
        SecondaryCursor.Object.SetParent(null);
        Explain(TM._("Hold shoot button to remove cubes."));
    }

    public override void OnLeaveVehicleWithWeapon() => isLeft = true;

    public override void OnEnterVehicleWithWeapon() => isLeft = false;

    public override void TriggerBegin(int instigator)
    {
        if (!isHeld)
            (isHeld, pressedAt) = (true, Time.Now);
    }

    public override void TriggerEnd()
    {
        if (!isHeld)
            return;
        bool digs = Digs;
        isHeld = false;
        if (!IsReady)
        {
            OnTooEarly();
            return;
        }
        shotAt = Time.Now;
        if (digs)
            Dig();
        else
            OnFire();
    }

    /// <summary>The button was let go before it was ready again: nothing comes of that.</summary>
    protected virtual void OnTooEarly()
    {
    }

    protected override void OnFire()
    {
        if (IsAmmoDepleted || CollisionDetection.QBHit(LineOfFire, out var aim, CubeShots.Range, [Owner.WorldObjectParent!.Id], Ground)
            && !IsFarEnough(CellAt(aim)))
            return;
        ShowShot();
        UseAmmo();
        Fire(Muzzle, Owner.LookDirection, CubeSpeed, CubeShots.Range).Object.GetBelow<CubeBullet>()?.SetCubeMaterial(material);
    }

    public override void OnHit(Bullet bullet, VoxelHit hit)
    {
        QBGameControllerBase.AudioManager.OrNone()?.Play("CubeGun", LandingSound, hit.Point, 1, SoundRangeDistance.Medium, 1);
        if (bullet.IsLocal && bullet.Object.GetBelow<CubeBullet>() is { } cube)
            Build(CellAt(hit), cube.Material);
    }

    protected override void Update()
    {
        NextCube.Object.SetActive(!IsAmmoDepleted);
        ChargeObject.SetActive(Digs);
        if (Owner.IsLocal)
            ShowCell();
    }

    protected override void OnDisable()
    {
        PrimaryCursor.OrNone()?.FadeState = FadeState.FadeOut;
        SecondaryCursor.OrNone()?.FadeState = FadeState.FadeOut;
    }

    protected override void OnDestroy()
    {
        PrimaryCursor.OrNone()?.Object.Destroy();
        SecondaryCursor.OrNone()?.Object.Destroy();
    }

    protected static QBCubeModelFineGrainedTerrain? FineTerrain =>
        QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelFineGrainedTerrain>();

    /// <summary>Where a cube goes that was shot there.</summary>
    static IntVector CellAt(in VoxelHit hit)
    {
        if (FineTerrain is { } ground && hit.WoId == ground.Id)
        {
            // Near an edge it continues the ledge.
            var aside = hit.Point - CubeMathFunctions.FineGrainedLocalPosToWorldPos(hit.CubePos);
            aside -= hit.Normal * Vector3.Dot(aside, hit.Normal);
            var lengths = Vector3.Abs(aside);
            float most = Vectors.Largest(lengths);
            var beside = hit.CubePos + (most == lengths.X ? new IntVector(MathF.Sign(aside.X), 0, 0)
                : most == lengths.Y ? new(0, MathF.Sign(aside.Y), 0)
                : new(0, 0, MathF.Sign(aside.Z)));
            if (most > 0.5f - EdgeWidth && !ground.ContainsCube(beside))
                return beside;
        }
        return CubeMathFunctions.WorldPosToFineGrainedLocalPos(hit.Point + hit.Normal * 0.1f);
    }

    protected virtual void Build(IntVector cell, byte material)
    {
        if (QBMaterialRepository.Current.GetMaterial(material).IsDestructible)
        {
            QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(new SingleCubeFineGrainedEvent(cell, material));
        }
        else if (FineTerrain is { } ground)
        {
            ground.AddCube(cell, new Cube(new CubeCell(material)));
            ground.HandleDelta();
        }
    }

    bool IsFarEnough(IntVector cell) =>
        Vector3.Distance(CubeMathFunctions.FineGrainedLocalPosToWorldPos(cell), Owner.LookOrigin) >= NearestCell;

    void Dig()
    {
        PlayAtMuzzle("CubeGun", DigSound);
        var line = LineOfFire;
        bool isHit = CollisionDetection.QBHit(line, out var hit, CubeShots.Range, null, Diggable);
        RailRay.Show(DiggingRays, Muzzle, isHit ? hit.Point : line.At(CubeShots.Range), DiggingRay);
        if (isHit && hit.IsCubeHit && TakeCube(hit))
            CurrentAmmo++;
    }

    /// <summary>False when it can't be taken.</summary>
    protected virtual bool TakeCube(VoxelHit hit)
    {
        if (QBMaterialRepository.Current.GetMaterial(hit.Cube[Face.Top]).IsDestructible)
            return Owner.IsLocal
                && QBGameControllerBase.Game.World.RuntimeEventManager?.SendRemoveOneFineGrainedCube(hit, float.PositiveInfinity) == true;
        if (FineTerrain is not { } ground || hit.WoId != ground.Id)
            return false;
        SharedWorldObjectGameplayFunctions.DustEfffect(TemplatePool.Instance.ParticleCubeDustDestroyed, hit.Point, 1);
        if (Owner.IsLocal)
        {
            ground.RemoveCube(hit.CubePos);
            ground.HandleDelta();
        }
        return true;
    }

    void ShowCell()
    {
        IntVector? next = null, gone = null;
        if (!IsHolstered && !isLeft && CollisionDetection.QBHit(LineOfFire, out var hit, CubeShots.Range,
            [Owner.WorldObjectParent!.Id], Ground))
        {
            if (Digs)
                gone = hit.WoId == FineTerrain?.Id ? hit.CubePos : null;
            else if (!IsAmmoDepleted && IsFarEnough(CellAt(hit)))
                next = CellAt(hit);
        }
        Mark(PrimaryCursor, next);
        Mark(SecondaryCursor, gone);
    }

    /// <param name="cell">None to let the cursor go out.</param>
    static void Mark(GUICellCursor cursor, IntVector? cell)
    {
        if (cell is { } marked && cursor.LocalPos != marked && FineTerrain is { } ground)
        {
            cursor.SetCursorCube(marked, ground.SceneObject);
            cursor.FadeOverride = FadeOverride.FadeAllOut;
        }
        cursor.FadeState = cell is null ? FadeState.FadeOut : FadeState.FadeIn;
    }
}
