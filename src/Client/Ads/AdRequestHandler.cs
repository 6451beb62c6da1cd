using Pavuro.Client.Session;

namespace Pavuro.Client.Ads;

/// <summary>
/// Shows video ads of the page that embeds the client, for gold or health. Callbacks get the page's response. They aren't called if the
/// page can't respond.
/// </summary>
public static class AdRequestHandler
{
    public static void GetGoldAdAvailable(Action<bool> onAvailable) => AskWhether("requestGoldVideoAd", onAvailable);

    /// <param name="onShown">Gets whether the player has watched it to the end.</param>
    public static void ShowGoldVideoAd(Action<bool> onShown) => Show("showGoldVideoAd", onShown);

    public static void GetHealthAdAvailable(Action<bool> onAvailable) => AskWhether("requestVideoAd", onAvailable);

    /// <inheritdoc cref="ShowGoldVideoAd"/>
    public static void ShowHealthVideoAd(Action<bool> onShown) => Show("showVideoAd", onShown);

    static void AskWhether(string function, Action<bool> onAvailable) => BrowserComm.ToJavaScript.ExternalCall(function, (isAnswer, json) =>
    {
        if (isAnswer)
            onAvailable(JsonText.Read<PageAnswer>(json).available);
        else
            Log.Info("Ad not available");
    });

    static void Show(string function, Action<bool> onShown) => BrowserComm.ToJavaScript.ExternalCall(function, (isAnswer, json) =>
    {
        if (!isAnswer)
        {
            Log.Info("Ad not shown");
            return;
        }
        bool hasWatched = JsonText.Read<PageAnswer>(json).shouldReward;
        if (!hasWatched)
            Log.Info("User did not finish watching ad");
        onShown(hasWatched);
    });

    sealed class PageAnswer
    {
        public bool available = false, shouldReward = false;
    }
}
