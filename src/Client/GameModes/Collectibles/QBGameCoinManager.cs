using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>The coins that a player earns and spends within a round. Being built here.</summary>
public sealed class QBGameCoinManager
{
    /// <summary>Once a frame while playing.</summary>
    public void Update(QBNetworkGame game)
    {
    }

    /// <summary>Starts counting afresh.</summary>
    public void Reset(QBNetworkGame game)
    {
    }

    /// <summary>Coins come faster from now on, or no longer do.</summary>
    public void OnGameBoostChanged(bool isBoosted)
    {
    }
}
