namespace Pavuro.Client.Progression;

/// <summary>The badges for levels, as defined by the level service.</summary>
public static class BadgeManager
{
    const int DefaultFriendsLimit = 200;

    /// <summary>Tells the service the kind of client.</summary>
    const string ClientMark = "?client=2";

    static PerSession Present => SessionState.Get<PerSession>();

    /// <summary>If a level occurs several times, the first badge is used.</summary>
    public static void Initialize(IEnumerable<BadgeUrlData> badges)
    {
        foreach (var badge in badges)
            Present.Badges.TryAdd(badge.Level, badge);
    }

    /// <summary>
    /// Loads a badge. If it is already cached, calls back immediately. Levels without a badge use that of the highest level.
    /// </summary>
    /// <param name="callback">Receives the request, which contains the texture unless it failed.</param>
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

    /// <summary>For components that are destroyed before the response arrives.</summary>
    public static void UnsubscribeGetBadgeRequest(Action<WebRequest> callback) => AsyncWWWManager.UnsubscribeWWWRequest(callback);

    /// <summary>The maximum number of friends for players of that level.</summary>
    public static int GetFriendsLimit(int level) => Present.Badges.GetValueOrDefault(level)?.FriendsLimit ?? DefaultFriendsLimit;

    sealed class PerSession
    {
        public readonly Dictionary<int, BadgeUrlData> Badges = [];
    }
}

/// <summary>The level service's data about a level. The member names are the keys in the JSON.</summary>
public sealed class BadgeUrlData
{
    public int Level { get; set; } = -1;

    /// <summary>The address of the badge.</summary>
    public string URL { get; set; } = "";

    public int FriendsLimit { get; set; } = 200;

    public override string ToString() => $"Level {Level}. Url {URL}. FriendsLimit {FriendsLimit}.";
}
