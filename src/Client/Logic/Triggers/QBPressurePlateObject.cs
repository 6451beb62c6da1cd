using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a pressure plate.</summary>
public sealed class QBPressurePlateObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    /// <summary>The plate that sinks under a foot.</summary>
    public SlidingPart PlateModel { get; set; } = null!;

    public PressurePlateTintObject TintObject { get; set; } = null!;

    /// <summary>Seen by builders only.</summary>
    public SceneObject PlateLogicModel { get; set; } = null!;

    /// <summary>What the player must have to use the thing is shown here.</summary>
    public SceneObject UseInteractionRotator { get; set; } = null!;
}
