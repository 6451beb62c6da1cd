using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A chest of coins for this round. Everybody can open it once.</summary>
[Kind(WorldObjectType.GameCoinChest)]
public sealed class QBGameCoinChest(WorldObjectTable data, WorldObjectMap worldObjects) : QBReachable(data, worldObjects)
{
    bool isOpen;

    protected override bool IsReachable => !isOpen;

    QBGameCoinChestObject Chest => (QBGameCoinChestObject)Component!;

    public override void Initialize()
    {
        base.Initialize();
        QBGameControllerBase.Game.GameCoinManager.Evaluate();
    }

    public override void Reset()
    {
        base.Reset();
        isOpen = false;
        Chest.ModelSelector.Show(isOpen);
    }

    public override void Destroy()
    {
        base.Destroy();
        QBGameControllerBase.Game?.GameCoinManager.Evaluate();
    }

    protected override IEnumerable<UseRequirement> CreateRequirements(SceneObject root) => [new LevelBasedUseRequirement { Root = root }];

    protected override bool Reach(int instigator)
    {
        isOpen = true;
        Chest.ModelSelector.Show(isOpen);
        Chest.Particles.Play();
        QBGameControllerBase.Game.GameCoinManager.GameCoinChestCollect(GetSetting<int>("gameCoinAmount"));
        return true;
    }
}

/// <summary>The parts of a chest of coins.</summary>
public sealed class QBGameCoinChestObject : ReachableObject
{
    public ObjectParticleEmitterScript Particles { get; set; } = null!;

    public GameCoinChestModelSelector ModelSelector { get; set; } = null!;
}

/// <summary>Shows a chest open or closed.</summary>
public sealed class GameCoinChestModelSelector : Component
{
    public MeshRenderer ClosedMesh { get; set; } = null!;

    public MeshRenderer OpenMesh { get; set; } = null!;

    public void Show(bool isOpen) => (OpenMesh.Enabled, ClosedMesh.Enabled) = (isOpen, !isOpen);
}
