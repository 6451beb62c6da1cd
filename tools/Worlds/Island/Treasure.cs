using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>What lies about to be gathered, what the stalls sell for it, and what only the curious find.</summary>
static class Treasure
{
    /// <summary>On the line on which one really slides down from the terrace.</summary>
    static readonly (float X, float Z)[] slide = [(-72, 87), (-80, 88), (-88, 87), (-95, 85), (-100, 80), (-103, 74), (-105, 67), (-105, 60), (-104, 52), (-102, 44)];

    public static void Lay(Site site)
    {
        // The first look follows them: along the jetty to the wind, and on in the air.
        for (int i = 0; i < 7; i++)
            site.Create(WorldObjectType.GameCoin, new(0, MathF.Max(site.Land.HeightAt(0, -128 + 7.5f * i), 2) + 1, -128 + 7.5f * i));
        for (int i = 0; i < 6; i++)
            site.Create(WorldObjectType.GameCoin, new(0, 25.5f + 7.5f * MathF.Sin(i * MathF.PI / 5), -61.8f + 2.2f * i));
        Sell(AvatarItemType.NinjaRun, 50, new(5.5f, 6, -68));
        Sell(AvatarItemType.GrowthPack, 100, new(-5.5f, 6, -48));
        site.Put(WorldObjectType.GameCoinChest, new(-138, site.Land.HeightAt(-138, -125), -125), 0, ("gameCoinAmount", 250));

        foreach (var (x, z) in slide)
            site.Create(WorldObjectType.GamePoint, new(x, site.Land.HeightAt(x, z) + 1, z), new() { { "respawnTime", 60 } });
        // Under the jetty, and in the pool where the slide ends.
        Hide(0, -126);
        Hide(Ground.Pool.X, Ground.Pool.Y);

        site.Put(WorldObjectType.PickupItemSpawner, new(64, site.Land.HeightAt(64, 62), 62), 0, ("itemType", (int)AvatarItemType.SixShooter));

        void Sell(AvatarItemType item, int price, Vector3 foot) =>
            site.Put(WorldObjectType.PickupItemSpawner, foot, 0, ("itemType", (int)item), ("gameCoinAmount", price));

        void Hide(float x, float z) =>
            site.Put(WorldObjectType.GamePointChest, new(x, site.Land.HeightAt(x, z), z), 180, ("gamePointAmount", 20), ("respawnTime", 1800));
    }
}
