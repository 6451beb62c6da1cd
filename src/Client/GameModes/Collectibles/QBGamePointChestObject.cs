/*
 * Holds typed references to the components and scene objects of a game point chest, without logic;
 * null! only silences the compiler, so assign each before reading it.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The parts of a chest of game points.</summary>
public sealed class QBGamePointChestObject : ObjectTemplate
{
    public ObjectParticleEmitterScript Particles { get; set; } = null!;

    public GamePointChestModelController ModelController { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
