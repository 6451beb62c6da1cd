using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Whether the player tries a higher tier than his own for a while, and may do so.</summary>
/// <param name="PreviewTier">The one that he tries; the lowest for none.</param>
/// <param name="CurrentTier">His own.</param>
public sealed record TogglePreviewState(GamePassTier PreviewTier, GamePassTier CurrentTier)
{
    [OutlivesSessions("There is one in a run of the program.")]
    static bool isFreeTrySpent;

    public bool IsOn => PreviewTier != GamePassTier.Tier0;

    /// <summary>He can try a higher tier, or give back the one that he tries.</summary>
    public bool CanToggle => IsOn || CurrentTier != GamePassTier.Tier3;

    /// <summary>The next try takes no advertisement: once in a run of the program.</summary>
    public static bool FreeTryWithoutAdAvailable
    {
        get => QBClientSettings.FirstPreviewTierFreeEnabled && !isFreeTrySpent;
        set => isFreeTrySpent = !value;
    }
}
