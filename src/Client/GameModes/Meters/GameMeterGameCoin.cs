using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>The player's coins. Only shown in worlds that use coins.</summary>
public sealed class GameMeterGameCoin : GameMeterBase
{
    int shown = -1;

    public required RollingNumberCounterAndroid Counter { get; set; }

    protected override bool IsWanted => Coins.Active;

    static QBGameCoinManager Coins => QBGameControllerBase.Game.GameCoinManager;

    protected override void UpdateValue()
    {
        if (shown == Coins.GameCoinAmount)
            return;
        shown = Coins.GameCoinAmount;
        Counter.SetCounter(shown);
    }
}

/// <summary>An icon that shows that the player earns more coins.</summary>
public sealed class GameCoinMeterBoostHandler : Component
{
    public required SceneObject ElementToExpand { get; set; }

    protected override void Update()
    {
        // Because of a booster or as a member.
        bool isBoosted = QBGameControllerBase.Game.GameCoinManager.BoostEnabled
            || QBGameControllerBase.LocalPlayer.BoostController.TryGetActiveBoost(BoostType.GameCoinsIntMultiplier, out _);
        if (ElementToExpand.ActiveSelf != isBoosted)
            ElementToExpand.SetActive(isBoosted);
    }
}
