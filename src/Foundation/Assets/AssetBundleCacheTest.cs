namespace Pavuro.Foundation;

/// <summary>A developer command that measures how long a bundle takes to load from the server and from the cache.</summary>
public sealed class AssetBundleCacheTest
{
    const string Bundle = "Test/bignoise";

    readonly Action<string> notifyUser;
    int version;
    double start;

    /// <param name="notifyUser">Shows a line to the user who entered the command.</param>
    public AssetBundleCacheTest(Action<string> notifyUser) => this.notifyUser = notifyUser;

    /// <summary>Requests a different version than the current one, so that the first download isn't cached.</summary>
    public void Run(int versionStep)
    {
        var settings = PavuroSettingsContainer.Current;
        version = settings.StreamingAssetVersion;
        settings.SetStreamingAssetVersion(version + versionStep);
        Ask(request =>
        {
            if (Tell(1, request))
                Ask(second =>
                {
                    Tell(2, second);
                    settings.SetStreamingAssetVersion(version);
                });
            else
                settings.SetStreamingAssetVersion(version);
        });
    }

    void Ask(Action<WebRequest> callback)
    {
        var settings = PavuroSettingsContainer.Current;
        string address = StreamingAsset.AssetBundleUrl + Bundle;
        Log.Info(
            $"Url: {RedactedUrl.Of(address)}\nUrl appendage: {settings.UrlCacheAssetVersionArgument}\nVersion: {settings.StreamingAssetVersion}");
        start = Time.Real;
        AsyncWWWManager.WWWRequest(new CachedAssetBundleRequest(address, callback, WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    bool Tell(int number, WebRequest request)
    {
        if (request.Error.Length == 0)
        {
            notifyUser($"Download time {number}: {Time.Real - start}");
            return true;
        }
        notifyUser($"Error executing command: {request.Error}");
        Log.Error($"Error executing command: {request.Error}");
        return false;
    }
}
