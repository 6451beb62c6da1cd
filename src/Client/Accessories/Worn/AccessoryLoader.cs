using System.Text;
using System.Text.RegularExpressions;

namespace Pavuro.Client.Accessories;

/// <summary>
/// Loads accessories as soon as the server's address is known, once for all wearers. If loading fails, it is tried again the next time that
/// the accessory is equipped.
/// </summary>
public static partial class AccessoryLoader
{
    /// <param name="path">
    /// The path below the streamed bundles. It can come from another player's avatar, so no other addresses are allowed.
    /// </param>
    /// <param name="onLoaded">
    /// Called immediately if the accessory is already loaded. Receives a function that creates a copy below the given parent.
    /// </param>
    public static void Load(string path, Action<Func<SceneObject, Accessory>> onLoaded)
    {
        if (!Path().IsMatch(path) || path.Contains(".."))
        {
            Log.Warning($"Invalid accessory path: {path}");
            return;
        }
        var kept = SessionState.Get<PerSession>();
        if (kept.Models.TryGetValue(path, out var model))
            onLoaded(parent => model.Object.Copy(parent).Get<Accessory>()!);
        else if (kept.Waiting.TryGetValue(path, out var others))
            others.Add(onLoaded);
        else
        {
            kept.Waiting.Add(path, [onLoaded]);
            Fetch(path);
        }
    }

    /// <summary>Adds an accessory that doesn't have to be downloaded.</summary>
    public static void Add(string path, AccessoryLook look)
    {
        var kept = SessionState.Get<PerSession>();
        kept.Models[path] = AccessoryModel.Build(path, look);
        if (!kept.Waiting.Remove(path, out var waiting))
            return;
        foreach (var one in waiting)
            Load(path, one);
    }

    static void Fetch(string path)
    {
        if (Urls.StreamingAssetUrlReady)
        {
            AsyncWWWManager.WWWRequest(new AssetBundleRequest(StreamingAsset.AssetBundleUrl + StreamingAsset.DBUrlToServerUrl(path),
                request => OnFetched(path, request),
                WWWRequestPriority.WaitUntilSyncronizingIsDone));
            return;
        }
        Urls.onStreamingAssetsUrlAvailable += OnAddressKnown;

        void OnAddressKnown()
        {
            Urls.onStreamingAssetsUrlAvailable -= OnAddressKnown;
            Fetch(path);
        }
    }

    static void OnFetched(string path, WebRequest request)
    {
        if (request.Error.Length == 0 && StreamingAsset.UnpackBundle_NonCached<byte[]>(request) is { } text)
        {
            try
            {
                Add(path, JsonText.Read<AccessoryLook>(Encoding.UTF8.GetString(text)));
                return;
            }
            catch (Exception exception) when (exception is System.Text.Json.JsonException or FormatException)
            {
                Log.Error($"Invalid accessory {path}: {exception.Message}");
            }
        }
        SessionState.Get<PerSession>().Waiting.Remove(path);
    }

    [GeneratedRegex("^[A-Za-z0-9_./-]{1,200}$")]
    private static partial Regex Path();

    sealed class PerSession : IDisposable
    {
        public readonly Dictionary<string, Accessory> Models = [];
        public readonly Dictionary<string, List<Action<Func<SceneObject, Accessory>>>> Waiting = [];

        public void Dispose()
        {
            foreach (var model in Models.Values)
                foreach (var filter in model.Object.GetAllBelow<MeshFilter>(includeInactive: true))
                    if (filter.Mesh.OrNull() is { IsDrawnTogether: true } mesh)
                        mesh.Destroy();
        }
    }
}
