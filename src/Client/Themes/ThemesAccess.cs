/*
 * Adds static properties to QBGameControllerBase that look up the ThemesModule on each read, so
 * callers get null rather than a stale manager once the game is gone.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>Access to sky and water.</summary>
public static class ThemesAccess
{
    static ThemesModule? Area => QBGameControllerBase.IsAlive ? QBGameControllerBase.Area<ThemesModule>() : null;

    extension(QBGameControllerBase)
    {
        // Null without a game.

        public static WaterPlaneManager? WaterPlaneManager => Area?.WaterPlaneManager;

        public static SkyboxManager? SkyboxManager => Area?.SkyboxManager;
    }
}
