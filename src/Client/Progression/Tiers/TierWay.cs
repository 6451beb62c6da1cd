namespace Pavuro.Client.Progression;

/// <summary>The way through a game's tiers, as bars show it: one stretch for each tier above the lowest.</summary>
public static class TierWay
{
    const int Tiers = 3;

    /// <summary>Where the player stands on it. What he owns he has passed, however he came by it.</summary>
    public static float Present => GamePassesManager.PlayerPlanetData is { } own
        ? MathF.Max(Of(own.ProgressionGamePoints), (int)own.GamePassTier) : 0;

    /// <summary>Game points that a tier takes on top of those below; 0 where there is nothing to collect.</summary>
    public static int NeededFor(GamePassTier tier) =>
        GamePassesManager.PlayerTierStateCalculator?.ProgressionThresholds.GetValueOrDefault(tier)?.GamePointRequirement ?? 0;

    /// <summary>Those of so many game points that lead to a tier.</summary>
    public static int PointsToward(GamePassTier tier, int points)
    {
        for (var below = GamePassTier.Tier1; below < tier; below++)
            points -= NeededFor(below);
        return Math.Clamp(points, 0, NeededFor(tier));
    }

    /// <summary>So far lead so many game points: 1.75 is three quarters of the way from the first tier to the second.</summary>
    public static float Of(int points)
    {
        float way = 0;
        for (int tier = 1; tier <= Tiers; tier++)
            if (NeededFor((GamePassTier)tier) is > 0 and var needed)
                way += PointsToward((GamePassTier)tier, points) / (float)needed;
        return way;
    }

    /// <summary>The other way round.</summary>
    public static int PointsAt(float way)
    {
        float points = 0;
        for (int tier = 1; tier <= Tiers; tier++)
            points += Math.Clamp(way - tier + 1, 0, 1) * NeededFor((GamePassTier)tier);
        return (int)MathF.Round(points);
    }
}
