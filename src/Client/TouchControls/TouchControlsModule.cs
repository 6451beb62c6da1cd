/*
 * When the module starts under a touch controller, gives the ad manager a mobile network built
 * around house ads.
 */
using Pavuro.Client.Ads;
using Pavuro.Client.Session;

namespace Pavuro.Client.TouchControls;

/// <summary>Sets up the client for touch controls.</summary>
public sealed class TouchControlsModule : GameModule
{
    public override void Start(QBGameControllerBase root)
    {
        // The type pattern also fails on null, so a missing ad manager is skipped.
        if (root is QBGameControllerTouch && QBGameControllerBase.AdManager is AdManager ads)
            ads.Network = new MobileAds(new HouseAds());
    }
}
