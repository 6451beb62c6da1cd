namespace Pavuro.Client.Progression;

/// <summary>
/// Computes the progress through a game's tiers for progress bars, which have one segment for each tier above the lowest.
/// </summary>
public static class TierProgressSegments
{
    const int Tiers = 3;

    /// <summary>The player's current progress. Includes all tiers that they own, even if they were bought.</summary>
    public static float Present => GamePassesManager.PlayerPlanetData is { } own
        ? MathF.Max(Of(own.ProgressionGamePoints), (int)own.GamePassTier) : 0;

    /// <summary>The number of crystals that a tier requires in addition to the lower ones. 0 if the game has none.</summary>
    public static int NeededFor(GamePassTier tier) =>
        GamePassesManager.PlayerTierStateCalculator?.ProgressionThresholds.GetValueOrDefault(tier)?.GamePointRequirement ?? 0;

    /// <summary>The part of the given number of crystals that counts for a tier.</summary>
    public static int PointsToward(GamePassTier tier, int points)
    {
        for (var below = GamePassTier.Tier1; below < tier; below++)
            points -= NeededFor(below);
        return Math.Clamp(points, 0, NeededFor(tier));
    }

    /// <summary>The progress for a number of crystals: 1.75 is three quarters of the way from the first tier to the second.</summary>
    public static float Of(int points)
    {
        float way = 0;
        for (int tier = 1; tier <= Tiers; tier++)
            if (NeededFor((GamePassTier)tier) is > 0 and var needed)
                way += PointsToward((GamePassTier)tier, points) / (float)needed;
        return way;
    }

    /// <summary>The number of crystals for a progress; the inverse of <see cref="Of"/>.</summary>
    public static int PointsAt(float way)
    {
        float points = 0;
        for (int tier = 1; tier <= Tiers; tier++)
            points += Math.Clamp(way - tier + 1, 0, 1) * NeededFor((GamePassTier)tier);
        return (int)MathF.Round(points);
    }
}
