using Pavuro.Client.Ads;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>Gold for a video that the page around the game has, when it has one.</summary>
public sealed class AdOfferGold : Component, IOffered
{
    const int NoticeLifetime = 5;

    bool isAvailable;

    public bool IsOffered => isAvailable;

    public void OnClick()
    {
        isAvailable = false;
        // Somebody else may have had the last one.
        AdRequestHandler.GetGoldAdAvailable(isThere =>
        {
            if (isThere)
                AdRequestHandler.ShowGoldVideoAd(OnShown);
        });
    }

    /// <summary>Who hasn't seen all of it may try again.</summary>
    void OnShown(bool hasWatched)
    {
        isAvailable = !hasWatched;
        if (!hasWatched)
            return;
        BrowserComm.ToJavaScript.RefreshCredentials();
        NotificationController.Answer(TM._("Thank you for watching! Enjoy your gold!"), null, NoticeLifetime);
    }

    protected override void OnCreate()
    {
        if (QBGameControllerBase.GameSessionData is { embedded: true })
            AdRequestHandler.GetGoldAdAvailable(isThere => isAvailable = isThere);
    }
}
