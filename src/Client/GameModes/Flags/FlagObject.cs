/*
 * Holds typed references to a flag's components and scene objects; TintObject is the base type, so
 * FlagTintObject fits there.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The parts of a flag.</summary>
public sealed class FlagObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public TintObject TintObject { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
