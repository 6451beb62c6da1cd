using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Coins and other items to collect, the goods of the stalls, and secrets for curious players.</summary>
static class Treasure
{
    /// <summary>The line on which players actually slide down from the terrace.</summary>
    static readonly Vector3[] slide =
    [
        new(-71.5f, 53.3f, 87.3f), new(-78, 48.2f, 88.4f), new(-84.5f, 45.3f, 89.2f), new(-91.5f, 41.8f, 87), new(-97.8f, 35.3f, 83),
        new(-101.2f, 33.8f, 76.6f),
        new(-103.8f, 28.5f, 70.3f), new(-104.9f, 26, 63.4f), new(-105.2f, 22.6f, 57), new(-102.5f, 18.4f, 45.3f),
    ];

    public static void Lay(Site site)
    {
        // The first view follows the coins: along the jetty to the wind, and on into the air.
        for (int i = 0; i < 7; i++)
            site.Create(WorldObjectType.GameCoin, new(0, MathF.Max(site.Land.HeightAt(0, -128 + 7.5f * i), 2) + 1, -128 + 7.5f * i));
        for (int i = 0; i < 6; i++)
            site.Create(WorldObjectType.GameCoin, new(0, 25.5f + 7.5f * MathF.Sin(i * MathF.PI / 5), -61.8f + 2.2f * i));
        Sell(AvatarItemType.NinjaRun, 50, new(5.5f, 6, -68));
        Sell(AvatarItemType.GrowthPack, 100, new(-5.5f, 6, -48));
        site.Put(WorldObjectType.GameCoinChest, new(-138, site.Land.HeightAt(-138, -125), -125), 0, ("gameCoinAmount", 250));

        foreach (var feet in slide)
            site.Create(WorldObjectType.GamePoint, feet + Vector3.UnitY, new() { { "respawnTime", 60 } });
        // Under the jetty, and in the pool at the end of the slide.
        Hide(0, -126);
        Hide(Ground.Pool.X, Ground.Pool.Y);

        site.Put(WorldObjectType.PickupItemSpawner, new(64, site.Land.HeightAt(64, 62), 62), 0,
            ("itemType", (int)AvatarItemType.SixShooter));

        void Sell(AvatarItemType item, int price, Vector3 foot) =>
            site.Put(WorldObjectType.PickupItemSpawner, foot, 0, ("itemType", (int)item), ("gameCoinAmount", price));

        void Hide(float x, float z) =>
            site.Put(WorldObjectType.GamePointChest, new(x, site.Land.HeightAt(x, z), z), 180, ("gamePointAmount", 20),
                ("respawnTime", 1800));
    }
}
