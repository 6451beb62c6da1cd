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
}
