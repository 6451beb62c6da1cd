/*
 * Keeps the taken state of a single coin on this client and shows it. Reach sets isTaken, which
 * turns IsReachable false, then grays the coin out, adds it to the count in GameCoinManager and
 * calls TellServer, which only sends a message if a client flag is set. Reset reverses the state
 * and the look, but not the count.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A coin that each player can take once per round.</summary>
[Kind(WorldObjectType.GameCoin)]
public sealed class QBGameCoin(WorldObjectTable data, WorldObjectMap worldObjects) : QBGameCoins(data, worldObjects)
{
    /// <summary>Seconds for which a taken coin stops rotating.</summary>
    const float RestSeconds = 1.3f;

    bool isTaken;

    public override bool IsReachable => !isTaken;

    protected override Vector3 GridSize => new(2);

    QBGameCoinObject Coin => (QBGameCoinObject)Component!;

    public override void Reset()
    {
        base.Reset();
        if (!isTaken)
            return;
        isTaken = false;
        // A coin taken less than RestSeconds ago may still be resting, so 0 ends that pause early.
        Coin.RotateLocal.Rest(0);
        Coin.PickupItem.GreyIn();
    }

    protected override bool Reach(int instigator)
    {
        isTaken = true;
        Coin.PickupItem.GreyOut();
        Coin.Particles.Play();
        Coin.RotateLocal.Rest(RestSeconds);
        QBGameControllerBase.Game.GameCoinManager.GameCoinCollect();
        TellServer(instigator);
        return true;
    }
}

public sealed class QBGameCoinObject : ReachableObject
{
    public required GreyOutObjectScript PickupItem { get; set; }

    public required ObjectParticleEmitterScript Particles { get; set; }

    public required RotateLocal RotateLocal { get; set; }
}
