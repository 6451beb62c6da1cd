using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A vein of crystals.</summary>
[Kind(WorldObjectType.GamePointChest)]
public sealed class QBGamePointChest(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);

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

/// <summary>Shows a chest of game points closed, opening and open.</summary>
public sealed class GamePointChestModelController : Component
{
    public SceneObject ClosedMesh { get; set; } = null!;

    public SceneObject OpenMesh { get; set; } = null!;

    public AnimationPlayer OpeningAnimation { get; set; } = null!;

    /// <summary>Fades while the chest opens.</summary>
    public MeshRenderer OpeningRenderer { get; set; } = null!;

    public GreyOutObjectScript GreyOutScript { get; set; } = null!;

    /// <summary>Seconds after the chest was opened.</summary>
    public float FadeStartTime { get; set; }

    public float FadeEndTime { get; set; }
}
