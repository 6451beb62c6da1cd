namespace Pavuro.Client.Progression;

/// <summary>The badges that stand for levels, as the level service names them.</summary>
public static class BadgeManager
{
    const int UsualFriendsLimit = 200;

    /// <summary>Tells the service what kind of client asks.</summary>
    const string ClientMark = "?client=2";

    static Kept Present => SessionState.Get<Kept>();

    /// <summary>The first that is named for a level counts.</summary>
    public static void Initialize(IEnumerable<BadgeUrlData> badges)
    {
        foreach (var badge in badges)
            Present.Badges.TryAdd(badge.Level, badge);
    }

    /// <summary>
    /// Fetches a badge, or takes it from where it is already: then the answer comes at once. A level without one has the highest.
    /// </summary>
    /// <param name="callback">Finds the picture in the request, or none if it failed.</param>
    public static void GetBadgeTexture(int level, Action<WebRequest> callback)
    {
        var badges = Present.Badges;
        if (badges.Count == 0)
        {
            Log.Error("No badges was loaded");
            return;
        }
        if (!badges.TryGetValue(level, out var badge))
        {
            Log.Warning("Level exceeds defined badges. Using maxBadge");
            badge = badges[badges.Keys.Max()];
        }
        AsyncWWWManager.WWWRequest(new CachedTextureRequest(badge.URL + ClientMark, callback, WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    /// <summary>For who asked and goes away.</summary>
    public static void UnsubscribeGetBadgeRequest(Action<WebRequest> callback) => AsyncWWWManager.UnsubscribeWWWRequest(callback);

    /// <summary>How many friends a player of that level may have.</summary>
    public static int GetFriendsLimit(int level) => Present.Badges.GetValueOrDefault(level)?.FriendsLimit ?? UsualFriendsLimit;

    sealed class Kept
    {
        public readonly Dictionary<int, BadgeUrlData> Badges = [];
    }
}

/// <summary>What the level service says about one level, read from JSON under these names.</summary>
public sealed class BadgeUrlData
{
    public int Level { get; set; } = -1;

    /// <summary>Where its badge is to be had.</summary>
    public string URL { get; set; } = "";

    public int FriendsLimit { get; set; } = 200;

    public override string ToString() => $"Level {Level}. Url {URL}. FriendsLimit {FriendsLimit}.";
}
