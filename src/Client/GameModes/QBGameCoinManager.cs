using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>
/// The coins that this player earns and spends within a round. Nobody else knows of them. There is an income only in worlds where coins
/// are good for something.
/// </summary>
public sealed class QBGameCoinManager
{
    const int PickupValue = 25;

    /// <summary>Seconds for one coin.</summary>
    const float Interval = 2;

    float startTime, boostedInterval = Interval;

    /// <summary>Coins have become good for something, or no longer are; also told at each new beginning.</summary>
    public event Action<bool>? OnActivationChange;

    /// <summary>With what the player has now.</summary>
    public event Action<int>? OnGameCoinAmountChange;

    /// <summary>The player's membership brings him more, or no longer does.</summary>
    public event Action<bool>? BoostStateChanged;

    /// <summary>What the player has.</summary>
    public int GameCoinAmount { get; private set; }

    /// <summary>What all things of this world cost together.</summary>
    public int TotalPurchaseAmount { get; private set; }

    /// <summary>Coins are good for something here.</summary>
    public bool Active { get; private set; }

    public bool BoostEnabled { get; private set; }

    static int Multiplier =>
        QBGameControllerBase.LocalPlayer.BoostController.TryGetActiveBoost(BoostType.GameCoinsIntMultiplier, out _) ? 2 : 1;

    /// <summary>The player at this machine is ready.</summary>
    public void Initialize() =>
        OnGameBoostChanged(QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(SubscriptionBenefit.GameCoinBoost));

    /// <summary>Coins come faster from now on, or no longer do.</summary>
    public void OnGameBoostChanged(bool isBoosted)
    {
        BoostEnabled = isBoosted;
        boostedInterval = Interval;
        if (isBoosted)
            boostedInterval /= QBGameControllerBase.LocalPlayer.SubscriptionRules.GetRule<GameCoinBooster>(
                SubscriptionBenefit.GameCoinBoost).GetBoostedGameCoins(1);
        BoostStateChanged?.Invoke(isBoosted);
    }

    /// <summary>Once a frame while playing.</summary>
    public void Update(QBNetworkGame game)
    {
        if (!Active)
            return;
        if (game.IsPlaying && game.NetworkGameStateListener.CurrentGameState == QBGameStateType.Round)
        {
            if (Time.Now - startTime <= boostedInterval)
                return;
            Earn(1);
        }
        startTime = Time.Now;
    }

    /// <summary>The player has taken a coin.</summary>
    public void GameCoinCollect() => Earn(PickupValue);

    /// <summary>The player has opened a chest.</summary>
    public void GameCoinChestCollect(int amount) => Earn(amount);

    /// <summary>False when the player hasn't that many, and keeps what he has.</summary>
    public bool Consume(int price)
    {
        if (GameCoinAmount < price)
            return false;
        SetAmount(GameCoinAmount - price);
        return true;
    }

    /// <summary>Refunds a price. Boosters don't increase it.</summary>
    public void Return(int price) => SetAmount(GameCoinAmount + price);

    /// <summary>A price has changed by so much.</summary>
    public void ReportPurchaseAmountInEditor(int difference)
    {
        TotalPurchaseAmount += difference;
        Evaluate();
    }

    /// <summary>Coins, chests or prices have come or gone.</summary>
    public void Evaluate()
    {
        var things = QBGameControllerBase.WOCM;
        bool active = TotalPurchaseAmount > 0 || things.GetIdsByType(WorldObjectType.GameCoin).Count > 0
            || things.GetIdsByType(WorldObjectType.GameCoinChest).Count > 0;
        if (active == Active)
            return;
        Active = active;
        QBGameControllerBase.LocalPlayerOrNone?.BoostController.AllowBoost(BoostType.GameCoinsIntMultiplier, active);
        OnActivationChange?.Invoke(active);
    }

    /// <summary>Starts counting afresh.</summary>
    public void Reset()
    {
        startTime = Time.Now;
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
