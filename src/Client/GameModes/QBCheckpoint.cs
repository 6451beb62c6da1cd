using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Who has touched it starts here again.</summary>
[Kind(WorldObjectType.CheckPoint)]
public sealed class QBCheckpoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);

/// <summary>The parts of a checkpoint.</summary>
public sealed class QBCheckpointObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    /// <summary>Played when somebody reaches it.</summary>
    public AnimationPlayer Animation { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}
