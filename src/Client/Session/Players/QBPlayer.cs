namespace Pavuro.Client.Session;

/// <summary>Somebody who takes part in the game.</summary>
public class QBPlayer : AreaStore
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

    /// <summary>Told with the new level.</summary>
    public event Action<int>? OnLevelChanged;

    /// <summary>Only told of the player at this machine.</summary>
    public event Action? OnGoldAmountChange;

    /// <summary>The number of the connection in this session.</summary>
    public int ActorNr { get; }

    /// <summary>0 for a guest.</summary>
    public int ProfileID { get; }

    public string RegionCode { get; }

    public BuildTarget BuildTarget { get; }

    public UserProfileData UserProfileData { get; }

    public string Name => UserProfileData.UserName;

    public SubscriptionRulesWrapper SubscriptionRules { get; }

    /// <summary>In the world.</summary>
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

    /// <summary>Of those who come others hear it a little later. Only what follows are levels that they reach here.</summary>
    public bool IsLevelKnown { get; private set; }

    public QBTeam Team { get; set; } = QBTeam.None;

    /// <summary>How far the player has come in this game. Null before it is known.</summary>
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

    /// <summary>The level as it is found: nothing has changed.</summary>
    internal void SetInitialLevel(int initialLevel) => (level, IsLevelKnown) = (initialLevel, true);
}
