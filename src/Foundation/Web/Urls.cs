namespace Pavuro.Foundation;

/// <summary>
/// The base addresses of the game's web services, which are known once the client has joined. A path can be appended to each.
/// </summary>
public static class Urls
{
    /// <summary>Called when <see cref="StreamingAssets"/> is known. Subscribers unsubscribe themselves.</summary>
    public static ref Listeners<Action> onStreamingAssetsUrlAvailable => ref Present.Waiting;

    public static string API => ValidateGet(Present.Api);

    public static string StreamingAssets => ValidateGet(Present.StreamingAssets);

    public static bool StreamingAssetUrlReady => Present.StreamingAssets != "";

    /// <summary>The experience that a level requires. Append the level.</summary>
    public static string XPLimit => API + "xp_level/xp_limits_data/?level=";

    /// <summary>The level that a player has reached. Append the profile's id.</summary>
    public static string Level => API + "xp_level/level/?profile_id=";

    /// <summary>The level data at the start of a session. Append the profile's id.</summary>
    public static string InitialData => Present.Api + "xp_level/init_data/?profile_id=";

    static PerSession Present => SessionState.Get<PerSession>();

    public static void Init(string apiUrl, string streamingAssetsUrl)
    {
        (Present.Api, Present.StreamingAssets) = (apiUrl, streamingAssetsUrl);
        Present.Waiting.All?.Invoke();
    }

    static string ValidateGet(string url) => url != "" ? url : throw new InvalidOperationException("Url not set");

    sealed class PerSession
    {
        public string Api = "", StreamingAssets = "";
        public Listeners<Action> Waiting;
    }
}
