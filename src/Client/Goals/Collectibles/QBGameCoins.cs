using Pavuro.Client.GameModes;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;

namespace Pavuro.Client.Goals;

/// <summary>Coins that lie in a world. The game mode counts them anew when some come or go.</summary>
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

    /// <summary>Coins are counted here alone, but servers that still keep tiers to themselves want to hear of them.</summary>
    protected void TellServer(int instigator)
    {
        if (QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled))
            QBGameControllerBase.OperationRequests.ReachGoal(Id, instigator);
    }

    protected override IEnumerable<UseRequirement> CreateRequirements(SceneObject root) => [new LevelBasedUseRequirement { Root = root }];
}
