namespace Pavuro.Foundation;

/// <summary>The web addresses of the game's services, known once the client has joined. Each ends so that a path can follow.</summary>
public static class Urls
{
    /// <summary>Tells those who wait for <see cref="StreamingAssets"/>; they leave the list themselves.</summary>
    public static ref Listeners<Action> onStreamingAssetsUrlAvailable => ref Present.Waiting;

    public static string API => ValidateGet(Present.Api);

    public static string StreamingAssets => ValidateGet(Present.StreamingAssets);

    public static bool StreamingAssetUrlReady => Present.StreamingAssets != "";

    /// <summary>What a level asks for; the level follows.</summary>
    public static string XPLimit => API + "xp_level/xp_limits_data/?level=";

    /// <summary>The level that a player has reached; the profile's id follows.</summary>
    public static string Level => API + "xp_level/level/?profile_id=";

    /// <summary>The level data with which a session starts; the profile's id follows.</summary>
    public static string InitialData => Present.Api + "xp_level/init_data/?profile_id=";

    static Kept Present => SessionState.Get<Kept>();

    public static void Init(string apiUrl, string streamingAssetsUrl)
    {
        (Present.Api, Present.StreamingAssets) = (apiUrl, streamingAssetsUrl);
        Present.Waiting.All?.Invoke();
    }

    static string ValidateGet(string url) => url != "" ? url : throw new InvalidOperationException("Url not set");

    sealed class Kept
    {
        public string Api = "", StreamingAssets = "";
        public Listeners<Action> Waiting;
    }
}
