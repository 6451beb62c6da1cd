using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>
/// A tower that burns or freezes all players it can see. It searches once a second, at the same time on every client. Links can switch it
/// off. Each client only applies hits to its own player.
/// </summary>
[Kind(WorldObjectType.SentryGun)]
public sealed class QBSentryGun : QBLogicObject, IUpdatecontrollerSubscriberUpdate
{
    const float LaserRange = 20, PushBackStrength = 5, CullingRadius = 2, GlowRate = 2.5f;
    const int MillisecondsBetweenLooks = 1000;

    [OutlivesSessions("Every search overwrites it.")]
    static readonly HashSet<int> seen = [];

    readonly QBSentryGunObject gunObject;
    readonly Dictionary<int, SentryGunBeam> beams = [];
    readonly List<int> gone = [];
    readonly DeterministicSyncedInterval interval;
    ClientSideNPCInteractable? interactable;
    bool wasDead;
    float glow = 0.5f;

    public QBSentryGun(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        gunObject = (QBSentryGunObject)Component!;
        interval = new(Id, MillisecondsBetweenLooks);
        RaycastIgnoreWorldObjectIds = [Id];
        PlayInteractionType = PlayInteractionType.HandlesHits;
    }

    /// <summary>Ids of world objects that the gun sees and shoots through.</summary>
    public HashSet<int> RaycastIgnoreWorldObjectIds { get; set; }

    public SentryGunBeamType BeamType => (SentryGunBeamType)GetSetting<byte>("beamType");

    public override QBWorldObjectDocumentationType DocumentationType => BeamType switch
    {
        SentryGunBeamType.FireBeam => QBWorldObjectDocumentationType.FireSentryTower,
        SentryGunBeamType.IceBeam => QBWorldObjectDocumentationType.FrostSentryTower,
        _ => QBWorldObjectDocumentationType.Missing,
    };

    /// <summary>Null for a preview.</summary>
    public ClientSideNPCInteractable? Interactable => interactable;

    public override Vector3 InputConnectorOffset => new(-2, 0, 0);

    public override void Initialize()
    {
        base.Initialize();
        gunObject.InteractionHandler.FindWorldObjectParent();
        interactable = SceneObject.Add(new ClientSideNPCInteractable());
        interactable.Hurt += OnHurt;
        gunObject.SentryGunScript.SetSentryGunBeamType(BeamType);
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            gunObject.SentryGunScript.SetLaserRange(LaserRange);
        wasDead = interactable.IsDead;
        UpdateSentryState();
        SetupCulling(gunObject.SentryGunScript.Object, CullingRadius);
        UpdateController.AddUpdateObject(this);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        gunObject.SentryGunScript.SetSentryGunBeamType(BeamType);
        gunObject.SentryGunScript.GlowPlaneRenderer.Enabled = false;
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        gunObject.SentryGunScript.SetSentryGunBeamType(BeamType);
    }

    /// <summary>Restores full health at the start of a round.</summary>
    public override void Reset()
    {
        wasDead = false;
        interactable.OrNull()?.Reset();
        UpdateSentryState();
    }

    public override bool CompareWithPavuroPackage(QBWorldObjectClient wo, PavuroPackageClient package, ref int insertedByProfileID) =>
        wo is QBSentryGun other && other.BeamType == BeamType;

    public override void Destroy()
    {
        UpdateController.RemoveUpdateObject(this);
        foreach (var beam in beams.Values)
            beam.OrNull()?.Object.Destroy();
        base.Destroy();
    }

    /// <summary>Also runs while the gun isn't visible.</summary>
    void IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate()
    {
        if (!SceneObject.IsActive)
            return;
        bool isDead = interactable!.IsDead;
        if (wasDead != isDead)
        {
            wasDead = isDead;
            UpdateSentryState();
        }
        bool isOn = InputState && !isDead;
        // A search that was missed while the gun was off follows as soon as it is on, because it may only be on for a moment.
        if (isOn && interval.Update() && QBGameControllerBase.IsPlaying)
            Shoot();
        AimBeams();
        glow = Numbers.Lerp(glow, !isOn ? 0 : beams.Count > 0 ? 1 : 0.5f, GlowRate * Time.Delta);
        if (!gunObject.SentryGunScript.Object.IsActive)
            return;
        gunObject.SentryGunScript.SetGlowFactor(glow);
        if (isOn)
            gunObject.SentryGunScript.UpdateAnimation();
    }

    /// <summary>Hits all visible players, whatever their team.</summary>
    void Shoot()
    {
        var kind = BeamType == SentryGunBeamType.IceBeam ? InteractionPackageType.SentryTowerIce : InteractionPackageType.SentryTowerFire;
        var eye = gunObject.SentryGunScript.Eye;
        seen.Clear();
        foreach (var collider in Colliders.OverlapSphere(eye, LaserRange, (int)LayerFlags.Player))
        {
            // A hit can kill its target and destroy colliders during this loop.
            if (collider == null || QBWorldObjectClientManager.GetQBObject(collider.Transform) is not { } wo
                || !NpcTargets.Is(wo) || !wo.InteractionDataHandlerBase!.CanHandle(kind, local: true) || seen.Contains(wo.Id))
                continue;
            var way = Vectors.Normalize(wo.GetTargetPosition() - eye);
            if (!HitsTarget(new(eye, way), wo.Id))
                continue;
            seen.Add(wo.Id);
            if (!beams.TryGetValue(wo.Id, out var beam) || beam == null)
                beams[wo.Id] = beam = SentryGunBeam.Create(BeamType, eye);
            beam.RefreshTime();
            wo.InteractionDataHandlerBase!.HandleInteraction(new(kind, way * PushBackStrength), local: true);
        }
        foreach (int id in beams.Keys)
            if (!seen.Contains(id))
                beams.Remove(id);
    }

    /// <summary>
    /// Whether nothing blocks the line to a target. Objects that shots pass through don't, such as trigger cubes and items to carry.
    /// </summary>
    bool HitsTarget(Ray line, int target) =>
        !Shots.Find(line, LaserRange, RaycastIgnoreWorldObjectIds, out var hit)
        || hit.WoId == target || hit.WoId != -1 && QBGroup.IsDescendant(target, hit.WoId);

    /// <summary>Points the beams at their targets, up to the maximum range.</summary>
    void AimBeams()
    {
        if (beams.Count > 0)
        {
            var eye = gunObject.SentryGunScript.Eye;
            foreach (var (id, beam) in beams)
            {
                if (beam == null || QBGameControllerBase.WOCM.GetWorldObjectClient(id)?.Collider.OrNull() is not { Bounds: var target }
                    || Vector3.Distance(eye, Vector3.Clamp(eye, target.Min, target.Max)) > LaserRange)
                    gone.Add(id);
                else
                    beam.SetBeamPositions(eye, target.Center);
            }
            foreach (int id in gone)
                beams.Remove(id);
            gone.Clear();
        }
        if (beams.Count == 0)
            gunObject.AudioSource.Stop();
        else if (!gunObject.AudioSource.IsPlaying)
            gunObject.AudioSource.Play();
    }

    void OnHurt(float damage, bool isKilled)
    {
        if (damage > 0)
            gunObject.SentryGunScript.BlinkDamage();
        if (isKilled)
        {
            gunObject.SentryGunScript.Explode();
            wasDead = true;
        }
        UpdateSentryState();
    }

    void UpdateSentryState()
    {
        if (interactable == null)
            return;
        gunObject.SentryGunScript.SmokeEffect.Emits = interactable.IsDead;
        gunObject.SentryGunScript.SetHealth(interactable.IsDead ? 0 : interactable.Health);
    }
}

public enum SentryGunBeamType : byte
{
    FireBeam = 0,
    IceBeam = 1,
}

public sealed class QBSentryGunObject : ObjectTemplate
{
    public required SentryGunScript SentryGunScript { get; set; }

    /// <summary>The sound of the beam.</summary>
    public required AudioSource AudioSource { get; set; }

    public required ClientSideNPCInteractionHandler InteractionHandler { get; set; }
}
