using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A crystal: game points for who takes it.</summary>
[Kind(WorldObjectType.GamePoint)]
public sealed class QBGamePoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);

/// <summary>The parts of a game point.</summary>
public sealed class QBGamePointObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;

    public GreyOutObjectScript PickupItem { get; set; } = null!;

    public ObjectParticleEmitterScript Particles { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public RotateLocal RotateLocal { get; set; } = null!;
}

/// <summary>Shows how game points are gained. Being built here.</summary>
public static class GamePointGainEffectManager
{
    /// <summary>Nobody may listen on into the next session.</summary>
    public static void PostResetCleanup()
    {
    }
}
