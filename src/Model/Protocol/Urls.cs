namespace Pavuro.Model;

/// <summary>The web addresses of the game's services, known once the client has joined. Each ends so that a path can follow.</summary>
public static class Urls
{
    static string api = "";
    static string streamingAssets = "";

    /// <summary>Tells those who wait for <see cref="StreamingAssets"/>; they leave the list themselves.</summary>
    public static event Action? onStreamingAssetsUrlAvailable;

    public static string API => ValidateGet(api);

    public static string StreamingAssets => ValidateGet(streamingAssets);

    public static bool StreamingAssetUrlReady => streamingAssets != "";

    /// <summary>What a level asks for; the level follows.</summary>
    public static string XPLimit => API + "xp_level/xp_limits_data/?level=";

    /// <summary>The level that a player has reached; the profile's id follows.</summary>
    public static string Level => API + "xp_level/level/?profile_id=";

    /// <summary>The level data with which a session starts; the profile's id follows.</summary>
    public static string InitialData => api + "xp_level/init_data/?profile_id=";

    public static void Init(string apiUrl, string streamingAssetsUrl)
    {
        api = apiUrl;
        streamingAssets = streamingAssetsUrl;
        onStreamingAssetsUrlAvailable?.Invoke();
    }

    static string ValidateGet(string url) => url != "" ? url : throw new InvalidOperationException("Url not set");
}
