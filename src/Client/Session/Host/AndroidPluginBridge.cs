namespace Pavuro.Client.Session;

/// <summary>
/// The application that starts the client on a phone. The desktop has none: these methods do nothing and return empty values.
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

    /// <param name="client">The client of the ad service.</param>
    public static void InitializeAds(object client)
    {
    }
}
