/*
 * Keeps one XPProgressData object current from two sources: gains passed to Update, and level
 * limits requested when the player's level changes. Both raise OnXPProgressData with that same
 * object, so listeners that compare values must keep their own copies.
 */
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

    /// <summary>Drops an open request.</summary>
    public void Destroy() => AsyncWWWManager.UnsubscribeWWWRequest(OnLimits);

    void UpdateLevel(int level)
    {
        // Level is read from the limits held now: with limits for level 5, a change to 5 requests
        // nothing, a change to 6 does.
        if (level != XPProgressData.Level)
            AsyncWWWManager.WWWRequest(new GetRequest($"{Urls.XPLimit}{level}", OnLimits, WWWRequestPriority.ExecuteWhileSyncronizing));
    }

    void OnLimits(WebRequest request)
    {
        // On failure the old limits stay, so Level keeps its old value and listeners aren't
        // called.
        if (request.Error.Length > 0)
            return;
        XPProgressData.XPLevelLimits = JsonText.Read<XPLevelLimits>(request.Text);
        OnXPProgressData?.Invoke(XPProgressData);
    }
}
