using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>The time until the player can play: until the next round begins, or until the respawn.</summary>
static class PlayWait
{
    /// <summary>Whether the player is in the world: playing, dead, or waiting for the next round.</summary>
    internal static bool IsInWorld => QBGameControllerBase.LocalPlayer.IsAlive
        || QBGameControllerBase.IsInitialized
            && QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: not AvatarRuntimeState.Hidden };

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

    /// <summary>
    /// The same until the player can leave a menu. Players who have only paused can wait for the next round in the world.
    /// </summary>
    internal static float? LeftInMenu => QBGameControllerBase.Game.IsRoundOver && IsInWorld ? null : Left;
}
