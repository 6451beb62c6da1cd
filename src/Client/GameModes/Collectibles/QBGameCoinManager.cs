using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>The coins that a player earns and spends within a round. Being built here.</summary>
public sealed class QBGameCoinManager
{
    /// <summary>What the player has.</summary>
    public int GameCoinAmount { get; private set; }

    /// <summary>What all things of this world cost together.</summary>
    public int TotalPurchaseAmount { get; private set; }

    /// <summary>False when the player hasn't that many, and keeps what he has.</summary>
    public bool Consume(int price)
    {
        if (GameCoinAmount < price)
            return false;
        GameCoinAmount -= price;
        return true;
    }

    /// <summary>A price has changed by so much.</summary>
    public void ReportPurchaseAmount(int difference) => TotalPurchaseAmount += difference;

    /// <summary>Once a frame while playing.</summary>
    public void Update(QBNetworkGame game)
    {
    }

    /// <summary>Starts counting afresh.</summary>
    public void Reset(QBNetworkGame game) => GameCoinAmount = 0;

    /// <summary>Coins come faster from now on, or no longer do.</summary>
    public void OnGameBoostChanged(bool isBoosted)
    {
    }
}
