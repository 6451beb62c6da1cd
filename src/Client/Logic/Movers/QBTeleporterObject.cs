/*
 * Holds the trigger, particles, tint and scene objects that QBTeleporter wires up and reads, and
 * has no behaviour of its own.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a teleporter.</summary>
public sealed class QBTeleporterObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public ParticleSystem ObjParticleSystem { get; set; } = null!;

    public TintObject TintObject { get; set; } = null!;

    public SceneObject VisualRoot { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
