using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>
/// The coins that the local player earns and spends in a round. They only exist on this client. Players only get an income in worlds that
/// use coins.
/// </summary>
public sealed class QBGameCoinManager
{
    const int PickupValue = 25;

    /// <summary>Seconds until the player gets another coin.</summary>
    const float Interval = 2;

    float startTime, boostedInterval = Interval;

    /// <summary>The number of coins that the player has paid in this round.</summary>
    int paid;

    /// <summary>The world has started or stopped using coins. Also raised by each reset.</summary>
    public event Action<bool>? OnActivationChange;

    /// <summary>Raised with the current amount.</summary>
    public event Action<int>? OnGameCoinAmountChange;

    /// <summary>The coin bonus of the player's membership has started or ended.</summary>
    public event Action<bool>? BoostStateChanged;

    /// <summary>The player's current coins.</summary>
    public int GameCoinAmount { get; private set; }

    /// <summary>The sum of all prices in this world.</summary>
    public int TotalPurchaseAmount { get; private set; }

    /// <summary>Whether this world uses coins.</summary>
    public bool Active { get; private set; }

    public bool BoostEnabled { get; private set; }

    static int Multiplier =>
        QBGameControllerBase.LocalPlayer.BoostController.TryGetActiveBoost(BoostType.GameCoinsIntMultiplier, out _) ? 2 : 1;

    /// <summary>Called when the local player is ready.</summary>
    public void Initialize() =>
        OnGameBoostChanged(QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(SubscriptionBenefit.GameCoinBoost));

    /// <summary>Called when the coin bonus starts or ends.</summary>
    public void OnGameBoostChanged(bool isBoosted)
    {
        BoostEnabled = isBoosted;
        boostedInterval = Interval;
        if (isBoosted)
            boostedInterval /= QBGameControllerBase.LocalPlayer.SubscriptionRules.GetRule<GameCoinBooster>(
                SubscriptionBenefit.GameCoinBoost).GetBoostedGameCoins(1);
        BoostStateChanged?.Invoke(isBoosted);
    }

    /// <summary>Called every frame during play.</summary>
    public void Update(QBNetworkGame game)
    {
        if (!Active)
            return;
        if (game.IsPlaying && game.IsRoundRunning)
        {
            if (Time.Now - startTime <= boostedInterval)
                return;
            Earn(1);
        }
        startTime = Time.Now;
    }

    /// <summary>Called when the player has collected a coin.</summary>
    public void GameCoinCollect() => Earn(PickupValue);

    /// <summary>Called when the player has opened a chest.</summary>
    public void GameCoinChestCollect(int amount) => Earn(amount);

    /// <summary>Returns false, and changes nothing, if the player doesn't have enough coins.</summary>
    public bool Consume(int price)
    {
        if (GameCoinAmount < price)
            return false;
        paid += price;
        SetAmount(GameCoinAmount - price);
        return true;
    }

    /// <summary>Refunds a price. Boosters don't increase it. If the next round has begun, the coins are lost like all others.</summary>
    public void Return(int price)
    {
        price = Math.Min(price, paid);
        paid -= price;
        SetAmount(GameCoinAmount + price);
    }

    /// <summary>Called when a price has changed, with the difference.</summary>
    public void ReportPurchaseAmountInEditor(int difference)
    {
        TotalPurchaseAmount += difference;
        Evaluate();
    }

    /// <summary>Called when coins, chests or prices were added or removed.</summary>
    public void Evaluate()
    {
        var things = QBGameControllerBase.WOCM;
        bool active = TotalPurchaseAmount > 0 || things.GetIdsByType(WorldObjectType.GameCoin).Count > 0
            || things.GetIdsByType(WorldObjectType.GameCoinChest).Count > 0;
        if (active == Active)
            return;
        Active = active;
        QBGameControllerBase.LocalPlayerOrNull?.BoostController.AllowBoost(BoostType.GameCoinsIntMultiplier, active);
        OnActivationChange?.Invoke(active);
    }

    /// <summary>Removes the player's coins.</summary>
    public void Reset()
    {
        startTime = Time.Now;
        paid = 0;
        SetAmount(0);
        OnActivationChange?.Invoke(Active);
    }

    void Earn(int amount) => SetAmount(GameCoinAmount + amount * Multiplier);

    void SetAmount(int amount)
    {
        GameCoinAmount = amount;
        OnGameCoinAmountChange?.Invoke(amount);
    }
}
