using Pavuro.Client.Ads;
using Pavuro.Client.Session;

namespace Pavuro.Client.TouchControls;

/// <summary>What there is for those who play with their fingers: the controls on the screen, and all that hangs on them.</summary>
public sealed class TouchControlsArea : GameArea
{
    public override void Start(QBGameControllerBase root)
    {
        if (root is QBGameControllerTouch && QBGameControllerBase.AdManager is AdManager ads)
            ads.Network = new MobileAds(new HouseAds());
    }
}
