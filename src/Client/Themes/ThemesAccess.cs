using Pavuro.Client.Session;

namespace Pavuro.Client.Themes;

/// <summary>Access to sky and water.</summary>
public static class ThemesAccess
{
    static ThemesModule? Module => QBGameControllerBase.IsAlive ? QBGameControllerBase.GetModule<ThemesModule>() : null;

    extension(QBGameControllerBase)
    {
        // Null without a game.

        public static WaterPlaneManager? WaterPlaneManager => Module?.WaterPlaneManager;

        public static SkyboxManager? SkyboxManager => Module?.SkyboxManager;
    }
}
