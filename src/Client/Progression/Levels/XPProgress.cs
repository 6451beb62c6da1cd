using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Follows the experience of the player at this machine.</summary>
public sealed class XPProgress
{
    public XPProgress(QBLocalPlayer player, InitialLevelData data)
    {
        XPProgressData = new(data.XP, data.XPLevelLimits);
        player.OnLevelChanged += UpdateLevel;
    }

    public event Action<XPProgressData>? OnXPProgressData;

    public XPProgressData XPProgressData { get; }

    /// <summary>Experience was gained.</summary>
    public void Update(int currentPlayerXP, XPRewardType xpId, int xpDelta, int memberCount)
    {
        XPProgressData.XP = currentPlayerXP;
        XPProgressData.XpID = xpId;
        XPProgressData.XPDelta = xpDelta;
        XPProgressData.MemberCount = memberCount;
        OnXPProgressData?.Invoke(XPProgressData);
    }

    void UpdateLevel(int level)
    {
        if (level != XPProgressData.Level)
            AsyncWWWManager.WWWRequest(new GetRequest($"{Urls.XPLimit}{level}", OnLimits, WWWRequestPriority.ExecuteWhileSyncronizing));
    }

    void OnLimits(WebRequest request)
    {
        if (request.Error.Length > 0)
            return;
        XPProgressData.XPLevelLimits = JsonText.ReadInAnyCase<XPLevelLimits>(request.Text);
        OnXPProgressData?.Invoke(XPProgressData);
    }
}

/// <summary>The player's experience, and what was gained last.</summary>
public sealed class XPProgressData(int xp, XPLevelLimits limits)
{
    public XPLevelLimits XPLevelLimits { get; internal set; } = limits;

    public int XP { get; internal set; } = xp;

    /// <summary>What the last gain was for.</summary>
    public XPRewardType XpID { get; internal set; }

    public int XPDelta { get; internal set; }

    /// <summary>How many subscribers were there to raise the last gain.</summary>
    public int MemberCount { get; internal set; }

    public int Level => XPLevelLimits.Level;

    public int PrevXP => XPLevelLimits.PrevXP;

    public int NextXP => XPLevelLimits.NextXP;

    /// <summary>Since the level began.</summary>
    public int XpRel => XP - PrevXP;

    /// <summary>What the level takes as a whole.</summary>
    public int XpNextRel => NextXP - PrevXP;

    /// <summary>How much of that is there, from 0 to 1.</summary>
    public float Share => XpNextRel > 0 ? (float)XpRel / XpNextRel : 0;

    /// <summary>What the last gain was for, in a word.</summary>
    public string XPString => LocalizedEnums._(XpID);

    /// <summary>It is enough for the next level.</summary>
    public bool XPLimitExceeded => !XPLevelLimits.Validate(XP);
}

/// <summary>The player's level as the session finds it, read from JSON under these names.</summary>
public sealed class InitialLevelData
{
    public int Level { get; set; }

    public int XP { get; set; }

    public XPLevelLimits XPLevelLimits { get; set; } = new();

    public BadgeUrlData[] BadgeUrlData { get; set; } = [];

    public override string ToString() =>
        $"BadgeUrlData.Length {BadgeUrlData.Length}. Level {Level}. XP {XP}. XPLevelLimits {XPLevelLimits}.";
}
