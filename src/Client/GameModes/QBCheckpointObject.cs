using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>The parts of a checkpoint.</summary>
public sealed class QBCheckpointObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    /// <summary>Played when somebody reaches it.</summary>
    public AnimationPlayer Animation { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
