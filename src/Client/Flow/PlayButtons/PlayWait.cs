using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>What the player waits for before he may play: the next round, or his respawn.</summary>
static class PlayWait
{
    internal static bool RoundHasEnded => QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;

    /// <summary>How much of the wait is left, from 1 to 0; null when there is nothing to wait for.</summary>
    internal static float? Left
    {
        get
        {
            if (RoundHasEnded)
                return QBGameControllerBase.Game.NetworkGameStateListener.CountdownInPercentage;
            float seconds = QBGameControllerBase.LocalPlayer.RespawnTime - Time.Now;
            return seconds > 0 ? seconds / Lives.RespawnDuration : null;
        }
    }
}
