using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>The time until the player can play: until the next round begins, or until the respawn.</summary>
static class PlayWait
{
    /// <summary>The remaining fraction of the wait, from 1 to 0. Null if the player can play.</summary>
    internal static float? Left
    {
        get
        {
            var game = QBGameControllerBase.Game;
            if (game.IsRoundOver)
                return game.NetworkGameStateListener.CountdownInPercentage;
            float seconds = QBGameControllerBase.LocalPlayer.RespawnTime - Time.Now;
            return seconds > 0 ? seconds / Lives.RespawnDuration : null;
        }
    }
}
