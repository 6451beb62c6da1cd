using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Whether the player is trying a higher tier than their own, and whether they can.</summary>
/// <param name="PreviewTier">The tier that the player is trying. GamePassTier.Tier0 for none.</param>
/// <param name="CurrentTier">The tier that the player owns.</param>
public sealed record TogglePreviewState(GamePassTier PreviewTier, GamePassTier CurrentTier)
{
    [OutlivesSessions("There is only one free trial until the program is closed.")]
    static bool isFreeTrySpent;

    public bool IsOn => PreviewTier != GamePassTier.Tier0;

    /// <summary>Whether the player can start a trial or end the current one.</summary>
    public bool CanToggle => IsOn || CurrentTier != GamePassTier.Tier3;

    /// <summary>Whether the next trial doesn't require an ad. Available once until the program is closed.</summary>
    public static bool FreeTryWithoutAdAvailable
    {
        get => QBClientSettings.FirstPreviewTierFreeEnabled && !isFreeTrySpent;
        set => isFreeTrySpent = !value;
    }
}
