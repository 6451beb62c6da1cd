using Pavuro.Client.Ads;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>In the menu, where the game lies within a web page: gold for an advertisement, whenever the page has one for that.</summary>
public sealed class AdOfferGold : Component, IOffered
{
    /// <summary>Seconds for which the page's answer holds.</summary>
    const double RefreshTime = 60;

    const int NoticeLifetime = 5;

    double askedAt = double.NegativeInfinity;
    bool isAvailable;

    public bool IsOffered
    {
        get
        {
            if (Time.Real - askedAt >= RefreshTime)
            {
                askedAt = Time.Real;
                PageAds.AskForGold(isThere => isAvailable = isThere);
            }
            return isAvailable;
        }
    }

    /// <summary>The page gives the gold, too.</summary>
    public void OnClick()
    {
        (isAvailable, askedAt) = (false, Time.Real);
        PageAds.AskForGold(static isThere =>
        {
            if (isThere)
                PageAds.ShowForGold(Thank);
        });
    }

    static void Thank(bool hasWatched)
    {
        if (!hasWatched)
            return;
        BrowserComm.ToJavaScript.RefreshCredentials();
        NotificationController.PushNotification(TM._("Thank you for watching! Enjoy your gold!"), null, NoticeLifetime);
    }
}
