/*
 * Holds typed references to the components and scene objects that make up a star, with no logic of
 * its own.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The parts of a star.</summary>
public sealed class QBCollectibleObject : ObjectTemplate
{
    public GreyOutObjectScript GreyOutObject { get; set; } = null!;

    public SceneObject PickupMesh { get; set; } = null!;

    public ObjectParticleEmitterScript Particles { get; set; } = null!;

    /// <summary>
    /// The only part declared nullable, so code that plays a sound must allow for its absence.
    /// </summary>
    public AudioSource? AudioSource { get; set; }

    public WorldObjectEnableController EnableController { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AllWorldObjectTriggerBoxEvents AllTriggerBoxEvents { get; set; } = null!;

    public CollectibleEffects Effects { get; set; } = null!;
}
