using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>What there is to be earned in a world.</summary>
public static class GamePointAmountManager
{
    /// <summary>Game points of all who give some, for a player who achieves everything.</summary>
    public static int GetTotalGamePointAmount() =>
        QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBGamePointRewardLogicObject>().Sum(giver => giver.GamePointRewardAmount);
}
