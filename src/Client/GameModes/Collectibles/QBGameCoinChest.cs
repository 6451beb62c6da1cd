using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A chest of coins for this round.</summary>
[Kind(WorldObjectType.GameCoinChest)]
public sealed class QBGameCoinChest(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);

/// <summary>The parts of a chest of coins.</summary>
public sealed class QBGameCoinChestObject : ObjectTemplate
{
    public ObjectParticleEmitterScript Particles { get; set; } = null!;

    public GameCoinChestModelSelector ModelSelector { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}

/// <summary>Shows a chest open or closed.</summary>
public sealed class GameCoinChestModelSelector : Component
{
    public MeshRenderer ClosedMesh { get; set; } = null!;

    public MeshRenderer OpenMesh { get; set; } = null!;
}
