using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>A coin for this round.</summary>
[Kind(WorldObjectType.GameCoin)]
public sealed class QBGameCoin(WorldObjectTable data, WorldObjectMap worldObjects) : QBLogicObject(data, worldObjects);

/// <summary>The parts of a coin.</summary>
public sealed class QBGameCoinObject : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;

    public GreyOutObjectScript PickupItem { get; set; } = null!;

    public ObjectParticleEmitterScript Particles { get; set; } = null!;

    public SceneObject VisualObject { get; set; } = null!;

    public RotateLocal RotateLocal { get; set; } = null!;

    public SceneObject UseInteractionRotator { get; set; } = null!;
}

/// <summary>The price over a thing that costs coins.</summary>
public sealed class GameCoinDisplayObject : Component
{
    public TextMesh TextMesh1 { get; set; } = null!;

    /// <summary>The same, seen from behind.</summary>
    public TextMesh TextMesh2 { get; set; } = null!;

    public SceneObject CoinMesh { get; set; } = null!;

    public void SetAmount(int amount) => TextMesh1.Value = TextMesh2.Value = $"{amount}";
}
