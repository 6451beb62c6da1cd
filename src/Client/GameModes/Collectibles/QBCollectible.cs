using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A star to be collected.</summary>
[Kind(WorldObjectType.CollectibleItem)]
public sealed class QBCollectible : QBGamePointRewardLogicObject
{
    public QBCollectible(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        TakenByList = RuntimeDataVariables.New("takenByList", 1, writeThrough: false);

    public QBRuntimeDataVariable TakenByList { get; }

    /// <summary>A player has taken it. Being built here.</summary>
    public void OnPickup(int actorNr)
    {
    }
}

/// <summary>The parts of a star.</summary>
public sealed class QBCollectibleObject : ObjectTemplate
{
    public GreyOutObjectScript GreyOutObject { get; set; } = null!;

    public SceneObject PickupMesh { get; set; } = null!;

    public ObjectParticleEmitterScript Particles { get; set; } = null!;

    public AudioSource? AudioSource { get; set; }

    public WorldObjectEnableController EnableController { get; set; } = null!;

    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AllWorldObjectTriggerBoxEvents AllTriggerBoxEvents { get; set; } = null!;

    public CollectibleEffects Effects { get; set; } = null!;
}

/// <summary>The look of a star while it waits, is taken and comes back.</summary>
public sealed class CollectibleEffects : Component
{
    /// <summary>Radians a second.</summary>
    public float RotationSpeed { get; set; } = 0.6f;
}
