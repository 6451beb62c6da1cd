namespace Pavuro.Client.Session;

/// <summary>A player in the session.</summary>
public class QBPlayer : ModuleStore
{
    const string GuestName = "Tourist";

    int level = 1;

    public QBPlayer(int actorNr, int profileId, string regionCode, BuildTarget buildTarget, UserProfileData userProfileData, bool isReady)
    {
        ActorNr = actorNr;
        ProfileID = profileId;
        RegionCode = regionCode;
        BuildTarget = buildTarget;
        UserProfileData = userProfileData;
        SubscriptionRules = new(userProfileData.SubscriptionData.SubscriptionType);
        IsReady = isReady;
        if (IsTourist)
            userProfileData.UserName = userProfileData.UserName.Replace(GuestName, TM._(GuestName), StringComparison.Ordinal);
    }

    /// <summary>Raised with the new level.</summary>
    public event Action<int>? OnLevelChanged;

    /// <summary>Only raised for the local player.</summary>
    public event Action? OnGoldAmountChange;

    /// <summary>Identifies the player's connection in this session.</summary>
    public int ActorNr { get; }

    /// <summary>0 for a guest.</summary>
    public int ProfileID { get; }

    public string RegionCode { get; }

    public BuildTarget BuildTarget { get; }

    public UserProfileData UserProfileData { get; }

    public string Name => UserProfileData.UserName;

    public SubscriptionRulesWrapper SubscriptionRules { get; }

    /// <summary>Whether the player is in the world.</summary>
    public bool IsReady { get; private set; }

    public bool IsTourist => ProfileID < 1;

    public int Level
    {
        get => level;
        set
        {
            bool hasChanged = value != level;
            level = value;
            if (hasChanged)
                OnLevelChanged?.Invoke(value);
            IsLevelKnown = true;
        }
    }

    /// <summary>
    /// False for new players until their level arrives, shortly after they joined. Only later changes are level-ups in this session.
    /// </summary>
    public bool IsLevelKnown { get; private set; }

    public QBTeam Team { get; set; } = QBTeam.None;

    /// <summary>The player's progress in this game. Null until it is known.</summary>
    public PlayerPlanetDataRemote? PlayerPlanetDataRemote { get; set; }

    public void SetGold(int gold)
    {
        UserProfileData.Gold = gold;
        OnGoldAmountChange?.Invoke();
    }

    public void SetReady()
    {
        if (IsReady)
            Log.Error("Player already ready");
        IsReady = true;
    }

    /// <summary>Sets the level that the player had before, without raising <see cref="OnLevelChanged"/>.</summary>
    internal void SetInitialLevel(int initialLevel) => (level, IsLevelKnown) = (initialLevel, true);
}
