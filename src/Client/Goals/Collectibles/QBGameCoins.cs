using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;

namespace Pavuro.Client.Goals;

/// <summary>Coins in the world. They are counted again when some are added or removed.</summary>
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
        QBGameControllerBase.GameOrNull?.GameCoinManager.Evaluate();
    }

    /// <summary>Coins are only counted on this client, but servers that hide tiers expect this message.</summary>
    protected void TellServer(int instigator)
    {
        if (QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled))
            QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
    }

    protected override IEnumerable<UseRequirement> CreateRequirements(SceneObject root) => [new LevelBasedUseRequirement { Root = root }];
}
