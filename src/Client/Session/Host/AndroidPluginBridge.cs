namespace Pavuro.Client.Session;

/// <summary>
/// The application that starts the client on a phone. On the desktop there is none: nothing is asked, and all answers are empty.
/// </summary>
public static class AndroidPluginBridge
{
    public static string GetLauncherURI() => "";

    public static string GetRegionUrl() => "";

    public static string GetAdConsent() => "";

    public static bool IsLaunchedFromWebview() => false;

    public static void SetDataDirectorySuffix()
    {
    }

    public static void SetWebViewUrl(string address)
    {
    }

    public static void RestartMainActivity()
    {
    }

    /// <param name="client">Of the service that shows advertisements there.</param>
    public static void InitializeAds(object client)
    {
    }
}
