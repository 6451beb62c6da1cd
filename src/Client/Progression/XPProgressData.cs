namespace Pavuro.Client.Progression;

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

    /// <summary>It is enough for the next level.</summary>
    public bool XPLimitExceeded => !XPLevelLimits.Validate(XP);
}
