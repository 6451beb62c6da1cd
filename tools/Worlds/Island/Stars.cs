using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// The goal of the island: seven stars. The last one is above the peak, for players who have the others. Rotating golden stars in the sky
/// mark their positions, so that players don't have to read anything.
/// </summary>
static class Stars
{
    const int Count = 7;

    /// <summary>The floor above the peak.</summary>
    static readonly Vector3 summit = new(Ground.Mountain.X, 95, Ground.Mountain.Y + 1.5f);

    public static void Hang(Site site)
    {
        // Players who run straight on from the jetty reach the wind and fly through the first star.
        site.Put(WorldObjectType.WindTurbine, new(0, 6, -66), 0, ("windSize", 10f), ("windPitch", 0f));
        Hang(new(0, 9.8f, -66.2f));
        Hang(new(-87, 26.6f, -46));   // in the tree, where the trampolines end
        Hang(new(-142, 11.4f, -128)); // on a rock in the sea
        Hang(new(-21, 8, 88), 1.5f);  // behind the lava
        Hang(new(84, 14.6f, 104));    // in the haunted forest
        Hang(new(88, 55.6f, 21.5f));  // over the gallery of the lighthouse

        // The last one, low above a wind turbine, so that nobody misses it.
        site.Place(site.Model(Summit()), summit - Vector3.UnitY);
        site.Put(WorldObjectType.WindTurbine, summit, 0, ("windSize", 8f), ("windPitch", 0f));
        Hang(summit + new Vector3(0, 4, -0.1f));
        // Right in front of players who arrive from the south or the west.
        site.Teleport(new(-54, Ground.TerraceHeight, 78), summit + new Vector3(3, 0, 3)).First.Data!["starAmount"] = Count - 1;

        var gold = site.Model(Sign(9), 0.5f);
        Turn(site.Model(Sign(14), 0.9f), 12.6f, new(Ground.Mountain.X, 121, Ground.Mountain.Y));
        Turn(gold, 4.5f, new(Ground.Tree.X, 58, Ground.Tree.Y));
        Turn(gold, 4.5f, new(-142, 26, -128));
        Turn(gold, 4.5f, new(84, 32, 104));
        Turn(gold, 4.5f, new(Ground.Hill.X, 77, Ground.Hill.Y));
        // At the entrance of the cave, between two fires. The short range keeps its light off the rock.
        Turn(site.Model(Sign(9), 0.25f), 2.25f, new(-22, 15, 43), reach: 7);
        foreach (var (x, z) in new[] { (-27.5f, 43.5f), (-21.5f, 48.5f) })
            site.Put(WorldObjectType.Fire, new(x, site.Land.HeightAt(x, z), z));

        Signpost.Stand(site, "Seven stars. The last one waits up there.", "Sieben Sterne. Der letzte wartet dort oben.",
            new(-7.5f, 6, -82), -10);
        Signpost.Stand(site, "Let all four shine!", "Lass alle vier leuchten!", new(-47.5f, 6, 62), -70);
        Signpost.Stand(site, "Beware of the eye!", "Vorsicht, ein Auge!", new(69, site.Land.HeightAt(69, 68), 68), 20);

        void Hang(Vector3 place, float scale = 2.5f) =>
            site.World.Create(WorldObjectType.CollectibleItem, site.World.Root.Id, place, scale: scale,
                data: new() { { "gamePointAmount", 5 } });

        // Lit from both sides, so that it is visible against the sun and at night.
        void Turn(Server.Prototype sign, float radius, Vector3 middle, float reach = 20)
        {
            site.Move(sign, middle, 0, ("Velocity", "0 0.5 0"), ("Distance", 1.5f), ("AngularSpeed", 0.6f));
            foreach (int side in new[] { -1, 1 })
                site.Light(middle + new Vector3(0, 0, side * radius), 1, 0.8f, 0.4f, MathF.Max(reach, 3 * radius), 4);
        }
    }

    /// <summary>A flat star with five points. One half of each point is darker.</summary>
    static CubeModelBuilder Sign(int radius)
    {
        var star = new CubeModelBuilder();
        for (int x = -radius; x <= radius; x++)
            for (int y = -radius; y <= radius; y++)
            {
                // Angle from the middle of the nearest point, to the left and to the right.
                float angle = MathF.Atan2(x, y), aside = MathF.IEEERemainder(angle, MathF.Tau / 5);
                var (sin, cos) = MathF.SinCos(MathF.Abs(aside));
                float away = MathF.Sqrt(x * x + y * y);
                // The edge of a point runs from its tip to the notch beside it.
                if (away * (cos + 1.38f * sin) <= radius + 0.3f)
                    star.Put(x, y, 0, aside > 0 ? MaterialIds.Yellow : MaterialIds.Amber);
            }
        return star;
    }

    /// <summary>Round, with a golden rim.</summary>
    static CubeModelBuilder Summit()
    {
        var floor = new CubeModelBuilder();
        for (int x = -5; x <= 5; x++)
            for (int z = -5; z <= 5; z++)
                if (MathF.Sqrt(x * x + z * z) is var away && away <= 5.4f)
                    floor.Put(x, 0, z, away > 4.4f ? MaterialIds.Amber : MaterialIds.Snow);
        return floor;
    }
}
