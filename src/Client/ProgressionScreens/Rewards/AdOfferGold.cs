using Pavuro.Client.Ads;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Offers gold for watching a video, if the embedding page has one.</summary>
public sealed class AdOfferGold : Component, IConditionalButton
{
    const int NoticeLifetime = 5;

    bool isAvailable;

    public bool IsAvailable => isAvailable;

    public void OnClick()
    {
        isAvailable = false;
        // The video may not be available anymore.
        AdRequestHandler.GetGoldAdAvailable(isThere =>
        {
            if (isThere)
                AdRequestHandler.ShowGoldVideoAd(OnShown);
        });
    }

    /// <summary>Players who haven't watched the whole video can try again.</summary>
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
