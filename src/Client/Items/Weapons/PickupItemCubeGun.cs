using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>
/// Builds during the game. A short press shoots a cube that stays where it lands. Holding and releasing the button removes a cube from the
/// ground, which can be shot again.
/// </summary>
public class PickupItemCubeGun : BulletWeapon
{
    const byte UsualMaterial = 24;

    /// <summary>Minimum distance of a new cube from the player's eyes.</summary>
    const float MinCellDistance = 0.8f;

    /// <summary>Distance from the edge of a cube within which the new cube is placed beside it instead of on top.</summary>
    const float EdgeWidth = 0.2f;

    const int Ground = (int)LayerFlags.Default;
    const int Diggable = ~(int)(LayerFlags.Player | LayerFlags.Logic | LayerFlags.IgnoreRaycast);

    byte material = UsualMaterial;
    float pressedAt, shotAt = float.NegativeInfinity;
    bool isHeld;

    /// <summary>Whether the vehicle that carries this weapon is empty.</summary>
    bool isLeft;

    // Set by the template.

    public float CubeSpeed { get; set; } = 30;

    /// <summary>Copies of the ray that removes a cube.</summary>
    public Pool DiggingRays { get; set; } = null!;

    /// <summary>The next cube, shown on the gun.</summary>
    public CubeBullet NextCube { get; set; } = null!;

    /// <summary>Shown while the gun is about to remove a cube.</summary>
    public SceneObject ChargeObject { get; set; } = null!;

    public AudioSource DigSound { get; set; } = null!;

    public AudioClip? LandingSound { get; set; }

    /// <summary>Marks the cell of the next cube. If the owner is local, both cursors are detached from the gun.</summary>
    public GUICellCursor PrimaryCursor { get; set; } = null!;

    /// <summary>Marks the cube that will be removed.</summary>
    public GUICellCursor SecondaryCursor { get; set; } = null!;

    public override AvatarItemType Type => AvatarItemType.CubeGun;

    protected override float Readiness => (Time.Now - shotAt) / CubeShots.Interval;

    /// <summary>Seconds that the button must be held to remove a cube.</summary>
    protected virtual float HoldTime => 0.5f;

    protected virtual Color DiggingRay => new(0.55f, 0.94f, 0.38f);

    protected bool IsReady => Readiness >= MinReadiness;

    bool Digs => isHeld && Time.Now - pressedAt > HoldTime;

    Ray LineOfFire => new(Owner.LookOrigin, Owner.LookDirection);

    /// <summary>Keeps cubes that were dug up.</summary>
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

    /// <summary>Called when the button was released before the gun was ready. Does nothing by default.</summary>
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
        QBGameControllerBase.AudioManager.OrNull()?.Play("CubeGun", LandingSound, hit.Point, 1, SoundRangeDistance.Medium, 1);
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
        PrimaryCursor.OrNull()?.FadeState = FadeState.FadeOut;
        SecondaryCursor.OrNull()?.FadeState = FadeState.FadeOut;
    }

    protected override void OnDestroy()
    {
        PrimaryCursor.OrNull()?.Object.Destroy();
        SecondaryCursor.OrNull()?.Object.Destroy();
    }

    protected static QBCubeModelFineGrainedTerrain? FineTerrain =>
        QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelFineGrainedTerrain>();

    /// <summary>Returns the cell for a cube that hits there.</summary>
    static IntVector CellAt(in VoxelHit hit)
    {
        if (FineTerrain is { } ground && hit.WoId == ground.Id)
        {
            // Near an edge, the cube extends the ledge.
            var aside = hit.Point - CubeMathFunctions.FineGrainedLocalPosToWorldPos(hit.CubePos);
            aside -= hit.Normal * Vector3.Dot(aside, hit.Normal);
            var lengths = Vector3.Abs(aside);
            float max = Vectors.MaxComponent(lengths);
            var beside = hit.CubePos + (max == lengths.X ? new IntVector(MathF.Sign(aside.X), 0, 0)
                : max == lengths.Y ? new(0, MathF.Sign(aside.Y), 0)
                : new(0, 0, MathF.Sign(aside.Z)));
            if (max > 0.5f - EdgeWidth && !ground.ContainsCube(beside))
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
        Vector3.Distance(CubeMathFunctions.FineGrainedLocalPosToWorldPos(cell), Owner.LookOrigin) >= MinCellDistance;

    void Dig()
    {
        PlayAtMuzzle("CubeGun", DigSound);
        var line = LineOfFire;
        bool isHit = CollisionDetection.QBHit(line, out var hit, CubeShots.Range, null, Diggable);
        RailRay.Show(DiggingRays, Muzzle, isHit ? hit.Point : line.At(CubeShots.Range), DiggingRay);
        if (isHit && hit.IsCubeHit && TakeCube(hit))
            CurrentAmmo++;
    }

    /// <summary>Returns false if the cube can't be removed.</summary>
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

    /// <param name="cell">Null hides the cursor.</param>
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
