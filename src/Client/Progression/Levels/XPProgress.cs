using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Tracks the local player's XP.</summary>
public sealed class XPProgress
{
    public XPProgress(QBLocalPlayer player, InitialLevelData data)
    {
        XPProgressData = new(data.XP, data.XPLevelLimits);
        player.OnLevelChanged += UpdateLevel;
    }

    public event Action<XPProgressData>? OnXPProgressData;

    public XPProgressData XPProgressData { get; }

    /// <summary>Call this when the player has gained XP.</summary>
    public void Update(int currentPlayerXP, XPRewardType xpId, int xpDelta, int memberCount)
    {
        XPProgressData.XP = Math.Max(currentPlayerXP, XPProgressData.PrevXP);
        XPProgressData.XpID = xpId;
        XPProgressData.XPDelta = xpDelta;
        XPProgressData.MemberCount = memberCount;
        OnXPProgressData?.Invoke(XPProgressData);
    }

    /// <summary>Requests the XP range of the player's level, unless it is known.</summary>
    public void UpdateLevel(int level)
    {
        if (level != XPProgressData.Level)
            AsyncWWWManager.WWWRequest(new GetRequest($"{Urls.XPLimit}{level}", OnLimits, WWWRequestPriority.ExecuteWhileSyncronizing));
    }

    void OnLimits(WebRequest request)
    {
        if (request.Error.Length > 0)
            return;
        var limits = JsonText.ReadInAnyCase<XPLevelLimits>(request.Text);
        // A request that was retried can arrive after those for higher levels.
        if (limits.Level <= XPProgressData.Level)
            return;
        XPProgressData.XPLevelLimits = limits;
        // The messages about the XP that led to this level may still be on their way.
        XPProgressData.XP = Math.Max(XPProgressData.XP, XPProgressData.PrevXP);
        OnXPProgressData?.Invoke(XPProgressData);
    }
}

/// <summary>The player's XP and most recent gain.</summary>
public sealed class XPProgressData(int xp, XPLevelLimits limits)
{
    public XPLevelLimits XPLevelLimits { get; internal set; } = limits;

    public int XP { get; internal set; } = xp;

    /// <summary>The reason for the last gain.</summary>
    public XPRewardType XpID { get; internal set; }

    public int XPDelta { get; internal set; }

    /// <summary>The number of members whose presence increased the last gain.</summary>
    public int MemberCount { get; internal set; }

    public int Level => XPLevelLimits.Level;

    public int PrevXP => XPLevelLimits.PrevXP;

    public int NextXP => XPLevelLimits.NextXP;

    /// <summary>The XP since the start of the level.</summary>
    public int XpRel => XP - PrevXP;

    /// <summary>The total XP that the level requires.</summary>
    public int XpNextRel => NextXP - PrevXP;

    /// <summary>The progress in the level, from 0 to 1.</summary>
    public float Share => XpNextRel > 0 ? (float)XpRel / XpNextRel : 0;

    /// <summary>A short text with the reason for the last gain.</summary>
    public string XPString => LocalizedEnums._(XpID);

    /// <summary>Whether the XP is sufficient for the next level.</summary>
    public bool XPLimitExceeded => !XPLevelLimits.Validate(XP);
}

/// <summary>The player's level at the start of the session. The member names are the keys in the JSON.</summary>
public sealed class InitialLevelData
{
    public int Level { get; set; }

    public int XP { get; set; }

    public XPLevelLimits XPLevelLimits { get; set; } = new();

    public BadgeUrlData[] BadgeUrlData { get; set; } = [];

    public override string ToString() =>
        $"BadgeUrlData.Length {BadgeUrlData.Length}. Level {Level}. XP {XP}. XPLevelLimits {XPLevelLimits}.";
}
