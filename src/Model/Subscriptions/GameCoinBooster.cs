namespace Pavuro.Model;

/// <summary>More game coins, in percent.</summary>
public sealed record GameCoinBooster(int GameCoinBoost) : SubscriptionRule
{
    /// <summary>Only whole hundreds of the percentage count: 50 adds nothing, 250 adds two coins for each.</summary>
    public int GetBoostedGameCoins(int coins) => coins + coins * (int)(GameCoinBoost / 100f);
}
