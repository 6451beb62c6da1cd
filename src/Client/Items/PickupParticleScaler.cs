/*
 * Keeps the particle size and speed ranges found at start and multiplies those by the holder's
 * scale at each change, so factors never accumulate.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Scales an effect of an item with its holder.</summary>
public sealed class PickupParticleScaler : Component
{
    QBWorldObjectClient? holder;
    RandomRange size, speed;

    public required PickupItem ItemAttachedTo { get; set; }

    public required ParticleSystem ParticleSysToScale { get; set; }

    protected override void Start()
    {
        (size, speed) = (ParticleSysToScale.Size, ParticleSysToScale.Speed);
        // Looked up only once, so the item's owner must already be set for the effect to follow
        // its scale.
        holder = ItemAttachedTo.Owner.OrNull()?.WorldObjectParent;
        holder?.ScaleChanged += OnScaleChanged;
        OnScaleChanged(null, default);
    }

    protected override void OnDestroy() => holder?.ScaleChanged -= OnScaleChanged;

    void OnScaleChanged(object? sender, ScaleChangedEventArgs change)
    {
        // Without a holder, 1 leaves the ranges unchanged. At 1.5, a range of 2 to 4 becomes 3 to
        // 6.
        float scale = holder?.SceneObject.Transform.Scale.Y ?? 1;
        (ParticleSysToScale.Size, ParticleSysToScale.Speed) = (Times(size), Times(speed));

        RandomRange Times(RandomRange range) => new(range.Min * scale, range.Max * scale);
    }
}
