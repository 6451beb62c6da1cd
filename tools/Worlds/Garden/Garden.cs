using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// The template for new worlds: a meadow with room to build, seen from a hill, and two unfinished buildings. The bridge straight ahead has
/// a gap, and the house on the left lacks half of its roof.
/// </summary>
static class Garden
{
    const int Reach = 30, Meadow = 6, Hill = 12;

    /// <summary>In cells of the terrain, to the north: the bridge and its gap.</summary>
    const int BridgeFrom = -2, BridgeTo = 4, GapFrom = 0, GapTo = 2;

    static readonly Vector2 start = new(0, -38);

    static readonly TerrainPath path = new(new(0, Hill, -36), new(0, 9, -24), new(0, Meadow, -14));

    static readonly TerrainPath stream =
        new(new(-130, 0, 34), new(-60, 0, 14), new(-24, 0, 4), new(0, 0, 4), new(24, 0, 4), new(60, 0, -6), new(130, 0, -20));

    public static Site Build()
    {
        var site = new Site(Reach);
        Shape(site.Land);
        var terrain = site.Land.ToCubes();
        for (int z = BridgeFrom; z <= BridgeTo; z++)
            if (z is < GapFrom or > GapTo)
                terrain.Put(0, Meadow / Land.CubeSize, z, MaterialIds.Rock); // the material of new players' first cubes
        site.Finish(terrain);
        site.Create(WorldObjectType.WaterPlane, Vector3.Zero);
        site.Create(WorldObjectType.SpawnPointBlue, new(-0.9f, Hill + 0.1f, start.Y));
        site.Create(WorldObjectType.SpawnPointRed, new(0.9f, Hill + 0.1f, start.Y));

        site.Place(site.Model(HouseInTheMaking()), new(-24, Meadow + House.FloorHeight, -14), -90);
        // Lifts players high above their own world.
        site.Put(WorldObjectType.WindTurbine, new(0, site.Land.HeightAt(0, 34), 34), 0, ("windSize", 8f), ("windPitch", 0f));
        Plant(site);
        // There can only be one. This one leads builders who want other music to its settings.
        site.PlayMusic("Music/pvo_mus_garden", 0.7f, new(4, Hill, start.Y));
        return site;
    }

    /// <summary>Half of the roof is missing on the side that is visible from the start, with a heap of tiles beside it.</summary>
    static CubeModelBuilder HouseInTheMaking()
    {
        const int Height = 4;
        var house = new House(4, 5, Height, MaterialIds.Plaster, MaterialIds.Tiles, MaterialIds.Red, MaterialIds.Yellow).Build();
        foreach (var cell in house.Cells.Keys.Where(
            cell => cell.X < -1 && cell.Y >= Height - 2 && house[cell.X, cell.Y, cell.Z][Face.Top] == MaterialIds.Tiles).ToArray())
            house[cell.X, cell.Y, cell.Z] = default;
        house.Fill(-8, 0, -1, -7, 0, 1, MaterialIds.Tiles);
        house.Put(-7, 1, 0, MaterialIds.Tiles);
        return house;
    }

    static void Shape(Land land)
    {
        land.Shape((place, _) =>
        {
            float inland = 96 + 10 * (Noise.At(place, 30, 1) - 0.5f) - place.Length();
            return inland < 0 ? -2 - 14 * Noise.Step(0, 40, -inland) : -1 + (Meadow + 1) * Noise.Step(0, 22, inland);
        });
        land.Level(start, Hill, 7, 14);
        land.Level(path, 3, 7);
        land.Shape((place, height) => MathF.Min(height, float.Lerp(-4, height, Noise.Step(3, 13, stream.DistanceTo(place)))));
        land.Settle();
        land.Cover((_, height, rise, _) => height < 2.6f ? MaterialIds.Sand : rise > 4 ? MaterialIds.Rock : MaterialIds.Grass);
        land.Cover(path, 2, MaterialIds.Earth);
    }

    /// <summary>Plants trees around the edge, to leave the middle to the builder.</summary>
    static void Plant(Site site)
    {
        Server.Prototype[] trees =
            [site.Model(Woods.OldOak()), site.Model(Woods.Oak(1, MaterialIds.Moss)), site.Model(Woods.Oak(2, MaterialIds.Grass)),
            site.Model(Woods.Pine(11, hasSnow: false))];
        Server.Prototype[] flowers = [site.Model(Woods.Flowers(MaterialIds.Red), 0.25f), site.Model(Woods.Flowers(MaterialIds.Blue), 0.25f),
            site.Model(Woods.Flowers(MaterialIds.Yellow), 0.25f)];
        for (int i = 0; i < 26; i++)
        {
            uint chance = Noise.Hash(i, 3, 17);
            float around = i * MathF.Tau / 26 + (chance & 15) * 0.01f;
            Stand(trees[(int)(chance >> 8) % trees.Length], around, 66 + (chance >> 4 & 15), 0.5f);
            if (i % 2 == 0)
                Stand(flowers[i / 2 % flowers.Length], around, 30 + (chance >> 6 & 15), 0);

            void Stand(Server.Prototype plant, float around, float away, float sunk)
            {
                var (sin, cos) = MathF.SinCos(around);
                if (site.Land.HeightAt(sin * away, cos * away) is > 4 and < 7)
                    site.Stand(plant, sin * away, cos * away, (chance >> 12 & 3) * 90, sunk);
            }
        }
    }
}
