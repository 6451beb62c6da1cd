using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Worlds;

/// <summary>
/// A time attack over islands of ice in the sky: jumping stones, a slide, springs, moving platforms, and a beam to the flag, with
/// checkpoints between them. Players who fall, fall deep. Where it pays, a vehicle is available: <see cref="Rides"/>.
/// </summary>
static class Race
{
    const int Seconds = 300;

    /// <summary>The islands, by center and height of the ground.</summary>
    static readonly Vector3 start = new(0, 50, 0), slideTop = new(0, 54, 60), slideEnd = new(84, 34, 60), springsTop = new(84, 50, 8),
        ferryEnd = new(44, 50, 0), finish = new(44, 58, -36);

    /// <summary>The centers of the rings that mark the way.</summary>
    static readonly Vector3[] rings =
    [
        new(0, 53, 12), new(1.5f, 54.5f, 28.5f), new(0, 56.5f, 50), new(12, 56.5f, 60), new(33, 51, 60), new(57, 45, 60),
        new(84, 37, 46), new(84, 46, 30),
        new(84, 55, 17), new(74, 53, 6), new(54, 53, 0), new(43, 53, -8), new(44, 60, -22),
    ];

    public static Site Build()
    {
        var site = new Site(0);
        var terrain = new CubeModelBuilder();
        Island(terrain, start, 3);
        Island(terrain, slideTop, 2);
        Island(terrain, slideEnd, 3);
        Island(terrain, springsTop, 2);
        Island(terrain, ferryEnd, 2);
        Island(terrain, finish, 3);
        // Scenery far below and around: clouds, and unreachable peaks.
        foreach (var (x, y, z, size) in new[] { (-90, 20, 40, 7), (170, 16, -30, 9), (50, 20, 150, 8), (-60, 30, -90, 6), (180, 36, 90, 6),
            (20, 16, -120, 7) })
            terrain.Ball(x / 4, y / 4 + 2, z / 4, size, MaterialIds.Snow, size / 3f);
        site.Finish(terrain);

        Stones(site);
        Slide(site);
        Springs(site);
        Ferries(site);
        Beam(site);
        Rides.Place(site, slideTop, slideEnd, springsTop, ferryEnd);
        // Players who respawn there look along the way.
        foreach (var (place, degrees) in new[] { (slideTop, 90), (slideEnd, 180), (springsTop, 260), (ferryEnd, 190) })
            site.Create(WorldObjectType.CheckPoint, place, degrees: degrees);
        // Players who just run straight on pass the gate.
        foreach (float x in new[] { -1.5f, 0, 1.5f })
            site.Create(WorldObjectType.SpawnPointBlue, start + new Vector3(x, 0.1f, -2));
        site.Create(WorldObjectType.TimeAttackFlag, finish + new Vector3(0, 0, -3), new() { { "gamePointAmount", 10 } }, 180);
        site.Create(WorldObjectType.Goal, finish + new Vector3(0, 0, 3), degrees: 180);
        var pine = site.Model(Woods.Pine(9, hasSnow: true));
        foreach (var (island, x, z) in new[]
        {
            (start, -9, -6), (start, 9, -7), (start, -10, 5), (slideTop, -7, 4), (slideEnd, 4, 10), (slideEnd, -4, 11), (springsTop, 8, -4),
            (ferryEnd, -8, -3),
            (finish, -9, -5), (finish, 9, -4), (finish, 5, -10),
        })
            site.Place(pine, island + new Vector3(x, 0, z), 90 * x);
        Decorate(site);
        foreach (var place in new[] { start, slideTop, slideEnd, springsTop, ferryEnd, finish })
            site.PlaySound("Nature/pvo_amb_wind", place - 3 * Vector3.UnitY, 2, 0.25f, 1.2f);
        site.PlayMusic("Music/pvo_mus_race", 0.5f);
        site.Create(WorldObjectType.RoundCube, start + new Vector3(0, 30, 0), new() { { "interval", Seconds } });
        return site;
    }

    static void Decorate(Site site)
    {
        site.Place(site.Model(Winter.StartGate), start + new Vector3(0, 0, 6));
        ShowTheWay(site);
        var (spires, snowman) = (site.Model(Winter.Spires), site.Model(Winter.Snowman, 0.25f));
        foreach (var (island, x, z) in new[] { (start, 10, 3), (slideTop, -7, -5), (slideEnd, -9, 3), (springsTop, 6, 6), (ferryEnd, 7, 3),
            (finish, -7, 4) })
            site.Place(spires, island + new Vector3(x, 0, z), 70 * x);
        site.Place(snowman, start + new Vector3(-6, 0, 2), 30);
        site.Place(snowman, finish + new Vector3(4, 0, 2), 180);
        byte[] colors = [MaterialIds.Red, MaterialIds.Amber, MaterialIds.Purple, MaterialIds.Blue];
        var pennants = Array.ConvertAll(colors, color => site.Model(Winter.Pennant(color), 0.5f));
        for (int i = 0; i < 4; i++)
            foreach (int side in new[] { -8, 8 })
                site.Place(pennants[i], start + new Vector3(side, 0, 3 * i - 4), 90);
        for (int i = 0; i < 4; i++)
            foreach (int side in new[] { -5, 5 })
                site.Place(pennants[i], finish + new Vector3(side, 0, 8 - 4 * i), 90);
        site.Place(site.Model(Winter.Balloon(MaterialIds.Red, MaterialIds.Snow)), new(34, 58, 34), 20);
        site.Place(site.Model(Winter.Balloon(MaterialIds.Amber, MaterialIds.Purple)), new(-34, 48, 44), 50);
        site.Place(site.Model(Winter.Balloon(MaterialIds.Blue, MaterialIds.Yellow)), new(66, 66, -32));
        foreach (var island in new[] { start, finish })
            foreach (int side in new[] { -1, 1 })
                Lantern.Place(site, island + new Vector3(side * 7, 0, 9 * MathF.Sign(island.Z + 1)));
    }

    /// <summary>Rings one behind the other. Each is visible through the previous one.</summary>
    static void ShowTheWay(Site site)
    {
        var ring = site.Model(Winter.Ring(11), 0.5f);
        for (int i = 0; i < rings.Length; i++)
        {
            var (here, ahead) = (rings[i], i + 1 < rings.Length ? rings[i + 1] - rings[i] : rings[i] - rings[i - 1]);
            float level = new Vector2(ahead.X, ahead.Z).Length();
            var turn = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(ahead.X, ahead.Z), -MathF.Atan2(ahead.Y, level) / 2, 0);
            site.World.CreateModel(WorldObjectType.CubeModel, site.World.Root.Id, here, ring, turn);
        }
    }

    /// <summary>A flat top of snow over a cone of ice. The terrain's cubes are four meters wide.</summary>
    static void Island(CubeModelBuilder terrain, Vector3 middle, int radius)
    {
        int x0 = (int)MathF.Round(middle.X / 4), z0 = (int)MathF.Round(middle.Z / 4), top = (int)((middle.Y - 2) / 4);
        for (int down = 0; down <= radius + 1; down++)
            for (int x = -radius; x <= radius; x++)
                for (int z = -radius; z <= radius; z++)
                    if (x * x + z * z <= (radius - down) * (radius - down) + 1 - down / 3)
                        terrain[x0 + x, top - down, z0 + z] = down == 0
                            ? CubeShapes.Cover(new(MaterialIds.Ice), MaterialIds.Snow)
                            : new(down % 2 == 0 ? MaterialIds.Ice : MaterialIds.Sky);
    }

    /// <summary>Each is one jump from the last, and some lead astray.</summary>
    static void Stones(Site site)
    {
        var stone = site.Model(Stone(2, MaterialIds.Rock));
        foreach (var (x, y, z) in new[] { (0, 50, 18), (4, 51, 25), (0, 52, 32), (-5, 52, 38), (-1, 53, 45) })
            site.Place(stone, new(x, y - 1, z));
    }

    static CubeModelBuilder Stone(int half, byte material)
    {
        var stone = new CubeModelBuilder();
        stone.Fill(-half, 0, -half, half, 0, half, CubeShapes.Cover(new(material), MaterialIds.Snow));
        stone.Fill(1 - half, -1, 1 - half, half - 1, -1, half - 1, material);
        stone.Put(0, -2, 0, material);
        return stone;
    }

    /// <summary>An ice channel to the east with two steps. Fast players fly over them, and a hamster ball rolls down by itself.</summary>
    static void Slide(Site site)
    {
        const int Length = 64, Half = 3;
        var slide = new CubeModelBuilder();
        for (int i = 0; i < Length; i++)
        {
            // Drops by a quarter of a cube each time. Below a step it is level, until the slope has reached the same height.
            int ahead = i % 24 is > 19 and < 23 ? 23 - i % 24 : 0, quarters = Length - i - ahead, layer = (quarters + 3) / 4;
            int near = quarters - 4 * (layer - 1), far = ahead > 0 ? near : near - 1;
            var row = slide.From(i, layer - 1, 0, 1);
            row.Fill(-Half, 0, 0, Half, 0, 0, CubeShapes.Slope(MaterialIds.Ice, near, far));
            row.Fill(-Half, -1, 0, Half, -1, 0, MaterialIds.Sky);
            foreach (int side in new[] { -Half - 1, Half + 1 })
                row.Fill(side, -1, 0, side, 1, 0, MaterialIds.Snow);
        }
        site.Place(site.Model(slide), new(slideTop.X + 10, slideTop.Y - 17, slideTop.Z));
    }

    /// <summary>Players who jump on it twice reach the next island.</summary>
    static void Springs(Site site)
    {
        const int Length = 24, Half = 3;
        var springs = new CubeModelBuilder();
        springs.Fill(-Half, 0, 0, Half, 0, Length, MaterialIds.DarkWood);
        springs.Fill(1 - Half, 0, 1, Half - 1, 0, Length - 1, MaterialIds.Trampoline);
        springs.Fill(1 - Half, -1, 1, Half - 1, -1, Length - 1, MaterialIds.Ice);
        site.Place(site.Model(springs), new(slideEnd.X, slideEnd.Y - 1, slideEnd.Z - 15 - Length));
    }

    /// <summary>Two platforms that meet halfway.</summary>
    static void Ferries(Site site)
    {
        var ferry = new CubeModelBuilder();
        ferry.Fill(-2, 0, -2, 2, 0, 2, CubeShapes.Box(MaterialIds.Wood, 0, 2, 0, 4, 4, 4));
        var model = site.Model(ferry);
        float height = springsTop.Y - 0.5f;
        MovingPlatform.Create(site.World, model, new(springsTop.X - 13, height, springsTop.Z - 2), new Vector3(-9, 0, 0), 4);
        MovingPlatform.Create(site.World, model, new(ferryEnd.X + 13, height, ferryEnd.Z), new Vector3(9, 0, 0), 4);
    }

    /// <summary>Leads up to the last island: narrow, and with a bend.</summary>
    static void Beam(Site site)
    {
        var beam = new CubeModelBuilder();
        for (int i = 0; i < 16; i++)
            beam.Put(i < 8 ? 0 : 2, i / 2, -i, i % 2 == 0 ? MaterialIds.Ice : MaterialIds.Snow);
        beam.Fill(0, 4, -8, 2, 4, -8, MaterialIds.Snow);
        site.Place(site.Model(beam), new(ferryEnd.X - 1, ferryEnd.Y - 1, ferryEnd.Z - 9));
    }
}
