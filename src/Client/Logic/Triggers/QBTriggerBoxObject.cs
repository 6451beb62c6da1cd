using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a trigger box.</summary>
public sealed class QBTriggerBoxObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
