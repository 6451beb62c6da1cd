using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;

namespace Pavuro.Client.Goals;

/// <summary>Coins in the world. The game mode is evaluated again when they are added or removed.</summary>
public abstract class QBGameCoins(WorldObjectTable data, WorldObjectMap worldObjects) : QBReachable(data, worldObjects)
{
    public override void Initialize()
    {
        base.Initialize();
        QBGameControllerBase.Game.GameCoinManager.Evaluate();
    }

    public override void Destroy()
    {
        base.Destroy();
        QBGameControllerBase.GameOrNone?.GameCoinManager.Evaluate();
    }

    /// <summary>Coins are only counted on this client, but older servers without public tiers expect this message.</summary>
    protected void TellServer(int instigator)
    {
        if (QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled))
            QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
    }

    protected override IEnumerable<UseRequirement> CreateRequirements(SceneObject root) => [new LevelBasedUseRequirement { Root = root }];
}
