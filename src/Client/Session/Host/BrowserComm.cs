using System.Globalization;

namespace Pavuro.Client.Session;

/// <summary>
/// Communicates with the web page that embeds the client, if there is one, and opens pages in the player's browser. The page responds by
/// calling this component's methods by name, with one string each.
/// </summary>
public sealed partial class BrowserComm : Component
{
    /// <summary>The page requests a new image of the edited world, or wants to publish the world.</summary>
    public event Action? PictureWanted, PublishingWanted;

    /// <summary>The current gold and the added amount, after a purchase on a web page.</summary>
    public event Action<int, int>? OnGoldPurchasedFromWeb;

    /// <summary>Whether pages open in the launcher's web view.</summary>
    public static bool RedirectBrowserRequestToWebView
    {
        get => Present.RedirectsBrowserRequests;
        set => Present.RedirectsBrowserRequests = value;
    }

    /// <summary>Whether the page can be called.</summary>
    public static bool EnableExternalCall
    {
        get => Present.EnablesExternalCall;
        set => Present.EnablesExternalCall = value;
    }

    /// <summary>Whether pages can be opened.</summary>
    public static bool EnableBrowserRequest
    {
        get => Present.EnablesBrowserRequest;
        set => Present.EnablesBrowserRequest = value;
    }

    public static string BrowserName => Present.BrowserName;

    public static int BrowserVersion => Present.BrowserVersion;

    static PerSession Present => SessionState.Get<PerSession>();

    /// <summary>Returns false if no browser opened the page.</summary>
    public static bool ExecuteBrowserRequest(string address)
    {
        if (!EnableBrowserRequest)
            return false;
        if (!RedirectBrowserRequestToWebView)
            return Browser.Open(address);
        AndroidPluginBridge.SetWebViewUrl(address);
        return true;
    }

    /// <summary>Handles the page's response to a call.</summary>
    public void ExternalCallback(string json)
    {
        var answer = JsonText.Read<JsonReturnData>(json);
        if (Present.Callbacks.Remove(answer.callbackId, out var callback))
        {
            bool isValid = answer.Validate();
            callback(isValid, isValid ? answer.data : answer.error);
        }
        else
        {
            Log.Warning($"No callback function with callbackId {answer.callbackId}");
        }
    }

    /// <summary>Name and version, separated by a comma.</summary>
    public void GiveBrowserInfo(string info)
    {
        if (info.Split(',') is not [var name, var number, ..]
            || !int.TryParse(number, NumberStyles.Integer, CultureInfo.InvariantCulture, out int version))
            return;
        (Present.BrowserName, Present.BrowserVersion) = (name, version);
    }

    public void UserGoldUpdate(string json)
    {
        var gold = JsonText.Read<JsonGoldUpdateData>(json);
        OnGoldPurchasedFromWeb?.Invoke(gold.currentGold, gold.goldAmountDelta);
    }

    public void CreatePlanetScreenshot(string _)
    {
        if (QBGameControllerBase.JoinState == QBJoinState.Playing && QBGameControllerBase.GameMode == QBGameMode.Edit)
            PictureWanted?.Invoke();
    }

    public void PublishPlanetFromWeb(string _) => PublishingWanted?.Invoke();

    public void Exit(string _) => Log.Warning("This does nothing remove from web");

    sealed class PerSession
    {
        public readonly Dictionary<int, Action<bool, string>> Callbacks = [];
        public int CallbackCount, BrowserVersion = -1;
        public string BrowserName = "browser name not set";
        public bool RedirectsBrowserRequests, EnablesExternalCall = true, EnablesBrowserRequest = true;
    }

    sealed class JsonReturnData
    {
        public int callbackId = -1;
        public string data = "", error = "";

        public bool Validate()
        {
            if (callbackId == -1)
                Log.Error("package does not contain callbackId");
            else if (data.Length == 0 && error.Length == 0)
                Log.Error("package does not contain data or error");
            else if (error.Length == 0)
                return true;
            else
            {
                if (data.Length > 0)
                    Log.Error("package contains both data and error. These are mutually exclusive");
                Log.Error("JavaScript externalCall error: " + error);
            }
            return false;
        }
    }

    sealed class JsonGoldUpdateData
    {
        public int goldAmountDelta = 0, currentGold = 0;
    }
}
