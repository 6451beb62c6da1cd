using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>Access to ads.</summary>
public static class AdsAccess
{
    extension(QBGameControllerBase)
    {
        /// <summary>Null without a game.</summary>
        public static IAdManager? AdManager => QBGameControllerBase.IsAlive ? QBGameControllerBase.Area<AdsModule>().AdManager : null;
    }

    extension(QBNetworkGame game)
    {
        // Null before the client has joined.

        public OrvySettings? OrvySettings => QBGameControllerBase.Area<AdsModule>().OrvySettings;

        public ElitePromotionSettings? EliteSettings => QBGameControllerBase.Area<AdsModule>().EliteSettings;
    }
}
