/*
 * Shows a flame with light and sound, and damages what is near it. The QBFire constructor links
 * itself to its FireObject, whose Update calls Burn each frame and whose OnEnable applies the
 * input state again. Trigger events keep a list of ids, and Burn turns the distance of each into
 * damage. SetProperties derives radius, damage, looks and culling from the settings, at Initialize
 * and after each data update, so Burn depends on its results.
 */
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Burns players who come too close, unless logic switches it off. Every client only damages its own player.</summary>
[Kind(WorldObjectType.Fire)]
public sealed class QBFire : QBLogicObject
{
    /// <summary>Lower intensities look like a candle, higher ones like a fire.</summary>
    const float FullIntensity = 4;

    /// <summary>Radius in meters and damage per second, for each unit of intensity.</summary>
    const float RadiusPerIntensity = 0.3125f, DamagePerIntensity = 100 / 12f, DamageOfFullFire = 100 / 13f;

    /// <summary>Radius of the light in meters, for each unit of intensity.</summary>
    const float LightPerIntensity = 1.2f;

    /// <summary>Height of the hot area above the flames, as a fraction of its width.</summary>
    const float HeatHeight = 0.04f;

    /// <summary>
    /// Both run over a particle's life: a candle flame holds 0.5 until 60% and then shrinks to 0.1,
    /// while a fire first grows from 0.4 to 1.
    /// </summary>
    static readonly Curve candleSize = Curve.Linear((0, 0.5f), (0.6f, 0.5f), (1, 0.1f)),
        fireSize = Curve.Linear((0, 0.4f), (0.6f, 1), (1, 0.1f));

    readonly FireObject fireObject;
    /// <summary>
    /// Ids of what has entered the trigger box and not left it. Burn drops those that no longer
    /// lead to an object.
    /// </summary>
    readonly List<int> inside = [];
    SphereVolumeIndicator? rangeVis;
    float damageRadius, damageValue;

    public QBFire(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        fireObject = (FireObject)Component!;
        fireObject.Owner = this;
        // Gives each fire a pitch between 0.8 and 1.2, so that several at once don't sound alike.
        fireObject.AudioSource.Pitch = 0.8f + 0.4f * Random.Shared.NextSingle();
        fireObject.TriggerBoxEvents.TriggerEnter += inside.Add;
        fireObject.TriggerBoxEvents.TriggerExit += id => inside.Remove(id);
    }

    public override void Initialize()
    {
        base.Initialize();
        // Only edit mode creates the range sphere; otherwise the field stays null. It must exist
        // before SetProperties, which sets its radius.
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
        // OnEnable also leads here, so a sound that is already playing goes on instead of starting
        // over.
        if (!InputState)
            fireObject.AudioSource.Stop();
        else if (!fireObject.AudioSource.IsPlaying)
            fireObject.AudioSource.Play();
    }

    public override Bounds GetLocalBounds(BoundsContext boundsContext) => new(Vector3.Zero, Vector3.One);

    /// <summary>Call this once a frame.</summary>
    internal void Burn()
    {
        if (!InputState)
            return;
        // Runs backwards, so that RemoveAt only shifts entries that have already been handled.
        for (int i = inside.Count - 1; i >= 0; i--)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(inside[i]) is not { } wo)
            {
                inside.RemoveAt(i);
                continue;
            }
            if (wo.InteractionDataHandlerBase.OrNull() is not { } handler)
                continue;
            // The point of the body's box that is closest to the fire. If the fire's position is
            // within the box, the distance is 0 and the damage is full.
            var nearest = wo.Collider.OrNull() is { Bounds: var body }
                ? Vector3.Clamp(WorldPosition, body.Min, body.Max)
                : wo.WorldPosition;
            // Falls linearly from 1 at the fire to 0 at damageRadius. Intensity 4 gives a radius
            // of 1.25 m and 33.3 damage per second, so at 0.5 m the share is 0.6, or 20 per
            // second. Intensity 0 divides by zero, but the negative infinity or NaN then fails the
            // test for a positive share.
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

        // At intensity 4 the trigger box gets a scale of 2.5 and moves up by 0.1.
        var heat = fireObject.TriggerBoxEvents.Transform;
        (heat.LocalScale, heat.LocalPosition) = (new(2 * damageRadius), new(0, 2 * damageRadius * HeatHeight, 0));
        rangeVis.OrNull()?.SetRadius(damageRadius);
        // The light is visible from farther away than the flames.
        SetupCulling(fireObject.VisualObject, MathF.Max(damageRadius, fireObject.Light.Range));
    }
}

public sealed class FireObject : ObjectTemplate
{
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required AudioSource AudioSource { get; set; }

    public required ParticleSystem FireParticleSystem { get; set; }

    /// <summary>A fire without animation, for the inventory.</summary>
    public required SceneObject Picture { get; set; }

    public required Light Light { get; set; }

    public required SceneObject VisualObject { get; set; }

    public required Collider FireCollider { get; set; }

    /// <summary>Maps the intensity to the volume.</summary>
    public required Curve SoundIntensityScale { get; set; }

    internal QBFire? Owner { get; set; }

    /// <summary>Inactive objects can't play sounds, so the sound starts here.</summary>
    protected override void OnEnable() => Owner?.OnInputStateChanged();

    protected override void Update() => Owner?.Burn();
}
