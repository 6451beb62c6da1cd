/*
 * Holds typed references to the components and scene objects of a game point, without logic; each
 * is null until assigned, as null! only silences the compiler.
 */
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The parts of a game point.</summary>
public sealed class QBGamePointObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;

    public GreyOutObjectScript PickupItem { get; set; } = null!;

    public ObjectParticleEmitterScript Particles { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public RotateLocal RotateLocal { get; set; } = null!;
}
