using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Worlds;

/// <summary>
/// A run against time over islands of ice in the sky: stones to leap over, a slide, springs, platforms that come and go, and a beam to the
/// flag. Checkpoints lie between. Who falls, falls deep.
/// </summary>
static class Race
{
    const int Seconds = 300;

    /// <summary>The islands, each with its middle and the height of its ground.</summary>
    static readonly Vector3 start = new(0, 50, 0), slideTop = new(0, 54, 60), slideEnd = new(84, 34, 60), springsTop = new(84, 50, 4),
        ferryEnd = new(36, 50, 4), finish = new(36, 54, 36);

    public static Site Build()
    {
        var site = new Site(0);
        var terrain = new CubeSculpture();
        Island(terrain, start, 3);
        Island(terrain, slideTop, 2);
        Island(terrain, slideEnd, 3);
        Island(terrain, springsTop, 2);
        Island(terrain, ferryEnd, 2);
        Island(terrain, finish, 3);
        // Far below and around: clouds, and peaks that nobody reaches.
        foreach (var (x, y, z, size) in new[] { (-60, -4, 40, 7), (130, -8, -30, 9), (50, -12, 110, 8), (-40, 2, -60, 6), (150, 6, 90, 6), (20, -16, -70, 7) })
            terrain.Ball(x / 4, y / 4 + 2, z / 4, size, Stuff.Snow, size / 3f);
        site.Finish(terrain);

        Stones(site);
        Slide(site);
        Springs(site);
        Ferries(site);
        Beam(site);
        foreach (var place in new[] { slideTop, slideEnd, springsTop, ferryEnd })
            site.Create(WorldObjectType.CheckPoint, place);
        foreach (int x in new[] { -3, 0, 3 })
            site.Create(WorldObjectType.SpawnPointBlue, start + new Vector3(x, 0.1f, -2));
        site.Create(WorldObjectType.TimeAttackFlag, finish + new Vector3(0, 0, 2), new() { { "gamePointAmount", 10 } });
        site.Create(WorldObjectType.Goal, finish + new Vector3(0, 0, -3));
        site.Create(WorldObjectType.RoundCube, start + new Vector3(0, 30, 0), new() { { "interval", Seconds } });
        return site;
    }

    /// <summary>A flat top of snow over a cone of ice. The terrain's cubes are four metres wide.</summary>
    static void Island(CubeSculpture terrain, Vector3 middle, int radius)
    {
        int x0 = (int)MathF.Round(middle.X / 4), z0 = (int)MathF.Round(middle.Z / 4), top = (int)((middle.Y - 2) / 4);
        for (int down = 0; down <= radius + 1; down++)
            for (int x = -radius; x <= radius; x++)
                for (int z = -radius; z <= radius; z++)
                    if (x * x + z * z <= (radius - down) * (radius - down) + 1 - down / 3)
                        terrain[x0 + x, top - down, z0 + z] = down == 0 ? Cut.Cover(new(Stuff.Ice), Stuff.Snow) : new(down % 2 == 0 ? Stuff.Ice : Stuff.Sky);
    }

    /// <summary>Each a leap from the last, and some lead astray.</summary>
    static void Stones(Site site)
    {
        var stone = site.Model(Stone(2, Stuff.Rock));
        foreach (var (x, y, z) in new[] { (0, 50, 18), (4, 51, 25), (0, 52, 32), (-5, 52, 38), (-1, 53, 45) })
            site.Place(stone, new(x, y - 1, z));
    }

    static CubeSculpture Stone(int half, byte material)
    {
        var stone = new CubeSculpture();
        stone.Fill(-half, 0, -half, half, 0, half, Cut.Cover(new(material), Stuff.Snow));
        stone.Fill(1 - half, -1, 1 - half, half - 1, -1, half - 1, material);
        stone.Put(0, -2, 0, material);
        return stone;
    }

    /// <summary>A channel of ice to the east, with two gaps that one flies over.</summary>
    static void Slide(Site site)
    {
        const int Length = 64, Half = 3;
        var slide = new CubeSculpture();
        for (int i = 0; i < Length; i++)
        {
            // Down by a quarter of a cube for each; every gap is followed by a step down.
            int quarters = Length - i, layer = (quarters + 3) / 4;
            if (i % 24 is > 19 and < 23)
                continue;
            int near = quarters - 4 * (layer - 1), far = near - 1;
            var row = slide.From(i, layer - 1, 0, 1);
            row.Fill(-Half, 0, 0, Half, 0, 0, Cut.Slope(Stuff.Ice, near, far));
            row.Fill(-Half, -1, 0, Half, -1, 0, Stuff.Sky);
            foreach (int side in new[] { -Half - 1, Half + 1 })
                row.Fill(side, -1, 0, side, 1, 0, Stuff.Snow);
        }
        site.Place(site.Model(slide), new(slideTop.X + 10, slideTop.Y - 17, slideTop.Z));
    }

    /// <summary>Up again, from one to the next.</summary>
    static void Springs(Site site)
    {
        var spring = new CubeSculpture();
        spring.Fill(-2, 0, -2, 2, 0, 2, Stuff.DarkWood);
        spring.Fill(-1, 0, -1, 1, 0, 1, Stuff.Trampoline);
        spring.Fill(-1, -1, -1, 1, -1, 1, Stuff.Ice);
        var model = site.Model(spring);
        for (int i = 0; i < 4; i++)
            site.Place(model, new(slideEnd.X, slideEnd.Y + 4 * i, slideEnd.Z - 17 - 9 * i));
    }

    /// <summary>Two platforms that meet halfway.</summary>
    static void Ferries(Site site)
    {
        var ferry = new CubeSculpture();
        ferry.Fill(-2, 0, -2, 2, 0, 2, Cut.Box(Stuff.Wood, 0, 2, 0, 4, 4, 4));
        var model = site.Model(ferry);
        float height = springsTop.Y - 0.5f;
        MovingPlatform.Create(site.World, model, new(springsTop.X - 13, height, springsTop.Z - 3), new Vector3(-13, 0, 0), 4);
        MovingPlatform.Create(site.World, model, new(ferryEnd.X + 13, height, ferryEnd.Z + 3), new Vector3(13, 0, 0), 4);
    }

    /// <summary>Narrow, and with a bend.</summary>
    static void Beam(Site site)
    {
        var beam = new CubeSculpture();
        for (int i = 0; i < 12; i++)
            beam[i < 6 ? 0 : 2, i / 3, i] = Cut.Box(Stuff.Ice, 0, 0, 0, 4, 4, 4);
        beam.Fill(0, 1, 5, 2, 1, 5, Stuff.Snow);
        site.Place(site.Model(beam), new(ferryEnd.X - 1, ferryEnd.Y - 1, ferryEnd.Z + 11));
    }
}
