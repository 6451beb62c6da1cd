using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Burns who comes too near, unless its links keep it from it. Every client hurts its own player alone.</summary>
[Kind(WorldObjectType.Fire)]
public sealed class QBFire : QBLogicObject
{
    /// <summary>Below it a candle, from there on a fire.</summary>
    const float FullIntensity = 4;

    /// <summary>Metres and damage a second for each unit of intensity.</summary>
    const float RadiusPerIntensity = 0.3125f, DamagePerIntensity = 100 / 12f, DamageOfFullFire = 100 / 13f;

    /// <summary>Metres that its light reaches for each unit of intensity.</summary>
    const float LightPerIntensity = 1.2f;

    /// <summary>By how much the heat stands over the flames, for each metre of its width.</summary>
    const float HeatHeight = 0.04f;

    static readonly Curve candleSize = Curve.Linear((0, 0.5f), (0.6f, 0.5f), (1, 0.1f)),
        fireSize = Curve.Linear((0, 0.4f), (0.6f, 1), (1, 0.1f));

    readonly FireObject fireObject;
    readonly List<int> inside = [];
    SphereVolumeIndicator? rangeVis;
    float damageRadius, damageValue;

    public QBFire(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        fireObject = (FireObject)Component!;
        fireObject.Owner = this;
        fireObject.AudioSource.Pitch = 0.8f + 0.4f * Random.Shared.NextSingle();
        fireObject.TriggerBoxEvents.TriggerEnter += inside.Add;
        fireObject.TriggerBoxEvents.TriggerExit += id => inside.Remove(id);
    }

    public override void Initialize()
    {
        base.Initialize();
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            rangeVis = TemplatePool.Instance.RangeVisualizationObject.Object.Copy(SceneObject).Get<SphereVolumeIndicator>();
        SetProperties();
        OnInputStateChanged();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        SetProperties();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        fireObject.FireParticleSystem.Emits = false;
        fireObject.Picture.ActiveSelf = true;
    }

    public override void OnInputStateChanged()
    {
        fireObject.FireParticleSystem.Emits = InputState;
        fireObject.Light.Enabled = InputState;
        if (!InputState)
            fireObject.AudioSource.Stop();
        else if (!fireObject.AudioSource.IsPlaying)
            fireObject.AudioSource.Play();
    }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => new(Vector3.Zero, Vector3.One);

    /// <summary>Once a frame.</summary>
    internal void Burn()
    {
        if (!InputState)
            return;
        for (int i = inside.Count - 1; i >= 0; i--)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(inside[i]) is not { } wo)
            {
                inside.RemoveAt(i);
                continue;
            }
            if (wo.InteractionDataHandlerBase.OrNone() is not { } handler)
                continue;
            var nearest = wo.Collider.OrNone() is { Bounds: var body }
                ? Vector3.Clamp(WorldPosition, body.Min, body.Max)
                : wo.WorldPosition;
            float share = 1 - Vector3.Distance(WorldPosition, nearest) / damageRadius;
            if (share > 0)
                handler.HandleInteraction(new(InteractionPackageType.ProximityDamageAndImpulse, share * damageValue * Time.Delta,
                    PlayerKilledByType.Fire), local: true);
        }
    }

    protected override void SetPlayed(bool isPlayed) => fireObject.FireCollider.Enabled = isPlayed;

    void SetProperties()
    {
        var (color, intensity) = (GetSetting<float[]>("C"), GetSetting<float>("I"));
        bool isCandle = intensity < FullIntensity;
        damageRadius = intensity * RadiusPerIntensity;
        damageValue = intensity * (intensity > FullIntensity ? DamageOfFullFire : DamagePerIntensity);

        var flames = fireObject.FireParticleSystem;
        (flames.StartColor, flames.SizeFactor) = (new(color[0], color[1], color[2]), intensity);
        (flames.Rate, flames.LifetimeFactor, flames.SpeedFactor) = isCandle ? (10, 0.67f, 0.31f) : (22, 1, 1);
        (flames.RandomDirection, flames.SizeOverLife) = isCandle ? (0, candleSize) : (0.3f, fireSize);
        (fireObject.Light.Color, fireObject.Light.Range) = (flames.StartColor, intensity * LightPerIntensity);
        fireObject.AudioSource.Volume = fireObject.SoundIntensityScale.Evaluate(intensity);

        var heat = fireObject.TriggerBoxEvents.Transform;
        (heat.LocalScale, heat.LocalPosition) = (new(2 * damageRadius), new(0, 2 * damageRadius * HeatHeight, 0));
        rangeVis.OrNone()?.SetRadius(damageRadius);
        // Its light is seen farther off than the flames.
        SetupCulling(fireObject.VisualObject, MathF.Max(damageRadius, fireObject.Light.Range));
    }
}

/// <summary>The parts of a fire.</summary>
public sealed class FireObject : ObjectTemplate
{
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required AudioSource AudioSource { get; set; }

    public required ParticleSystem FireParticleSystem { get; set; }

    /// <summary>A fire that stands still, for the inventory.</summary>
    public required SceneObject Picture { get; set; }

    public required Light Light { get; set; }

    public required SceneObject VisualObject { get; set; }

    public required Collider FireCollider { get; set; }

    /// <summary>From intensity to volume.</summary>
    public required Curve SoundIntensityScale { get; set; }

    internal QBFire? Owner { get; set; }

    /// <summary>What isn't active stays silent: it begins now.</summary>
    protected override void OnEnable() => Owner?.OnInputStateChanged();

    protected override void Update() => Owner?.Burn();
}
