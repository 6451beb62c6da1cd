using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Worlds;

/// <summary>
/// A puzzle in the cave. Each of four plates switches its own crystal and those beside it. When all crystals shine, a bridge over the lava
/// appears, to a chamber with a chest. Once solved, it stays solved for everybody until the end of the round.
/// </summary>
static class CrystalBridge
{
    const int Crystals = 4, BridgeWidth = 1, BridgeLength = 16;
    const float Floor = 6, BetweenCrystals = 4, Seconds = 25;

    /// <summary>The crystals that shine at the start. The solution is to step on the first three plates, in any order.</summary>
    static readonly bool[] shining = [true, false, true, false];

    /// <summary>The first plate, and the start of the bridge.</summary>
    static readonly Vector3 first = new(-43.5f, Floor, 60), shore = new(-42, Floor, 88);

    /// <summary>The chamber behind the lake and its door, in cells of the terrain.</summary>
    public static void Dig(CubeModelBuilder terrain)
    {
        terrain.Clear(-5, 2, 22, -4, 3, 23);
        terrain.Clear(-7, 2, 22, -6, 2, 22);
    }

    public static void Build(Site site)
    {
        var (world, hidden) = (site.World, 0);
        var (changes, all, solved) = (new WorldObjectNode[Crystals], Hide(WorldObjectType.And),
            Hide(WorldObjectType.ToggleBox, ("once", true)));
        Link(all, solved);
        var (dull, bright) = (site.Model(Crystal(MaterialIds.DarkRock, 4), 0.5f), site.Model(Crystal(MaterialIds.Yellow, 4), 0.6f));
        for (int i = 0; i < Crystals; i++)
        {
            var place = first + new Vector3(4, 0, i * BetweenCrystals);
            site.Place(dull, place, 25 * i);
            var (shine, glow) = (Hide(WorldObjectType.ModelToggle), site.Place(bright, place, 25 * i + 45));
            world.AddObjectLink(shine.Id, glow.Id);
            var light = site.Put(WorldObjectType.PointLight, place + new Vector3(0, 3, 0), 0,
                ("color", new[] { 1f, 0.72f, 0.15f }), ("intensity", 3f), ("range", 10f), ("halo", 1), ("hide", false));
            var shines = changes[i] = Hide(WorldObjectType.ToggleBox);
            if (shining[i])
                Link(changes[i], shines = Hide(WorldObjectType.Negate));
            Link(shines, all);
            // After the solution, the plates have no visible effect.
            foreach (var source in new[] { shines, solved })
            {
                Link(source, shine);
                Link(source, light);
            }
        }
        for (int i = 0; i < Crystals; i++)
        {
            // A short pulse, however long somebody stands on the plate, and whether or not the next one is occupied.
            var step = Hide(WorldObjectType.TimeTrigger, ("time", 0f), ("duration", 0.1f));
            Link(site.Put(WorldObjectType.PressurePlate, first + new Vector3(0, 0, i * BetweenCrystals)), step);
            for (int j = Math.Max(i - 1, 0); j <= Math.Min(i + 1, Crystals - 1); j++)
                Link(step, changes[j]);
        }

        var (bridge, model) = (Hide(WorldObjectType.ModelToggle), site.Place(site.Model(Bridge()), shore + new Vector3(0.5f, -1, 0)));
        world.AddObjectLink(bridge.Id, model.Id);
        Link(solved, bridge);
        // The speaker is in the ground, out of the way.
        var melody = Hide(WorldObjectType.TimeTrigger, ("time", 0f), ("duration", Seconds));
        Link(solved, melody);
        Link(melody, site.Put(WorldObjectType.SoundEmitter, shore - 3 * Vector3.UnitY, 0, ("url", "AmbientAudio/Music/pvo_mus_ruins"),
            ("range", 2)));

        // The way back for players who have reached the chamber in another way.
        var back = Hide(WorldObjectType.TimeTrigger, ("time", 0f), ("duration", Seconds));
        Link(site.Put(WorldObjectType.PressurePlate, new(-22.5f, Floor, 88)), back);
        Link(back, bridge);
        site.Put(WorldObjectType.GamePointChest, new(-16, Floor, 91), -90);
        site.Light(new(-18, Floor + 3, 90), 1, 0.8f, 0.4f, 10, 2);
        // The guardian catches players who stay too long.
        site.Put(WorldObjectType.Ghost, new(-15, Floor, 93), 0, ("Speed", 2.5f), ("Distance", 5f));

        void Link(WorldObjectNode from, WorldObjectNode to) => world.AddLink(from.Id, to.Id);

        // Builders find all of it above the crystals.
        WorldObjectNode Hide(WorldObjectType type, params ReadOnlySpan<(string, object)> settings) =>
            site.Put(type, first + new Vector3(1.5f * (hidden / 6), 5, 1.5f * (hidden++ % 6)), 0, settings);
    }

    /// <summary>A pointed stone. The bright one appears around the dull one.</summary>
    static CubeModelBuilder Crystal(byte stuff, int height)
    {
        var crystal = new CubeModelBuilder();
        crystal[0, 0, 0] = CubeShapes.Taper(stuff, 2, 4);
        crystal.Fill(0, 1, 0, 0, height - 1, 0, stuff);
        crystal[0, height, 0] = CubeShapes.Taper(stuff, 4, 0);
        return crystal;
    }

    /// <summary>Its floor is level with the shore.</summary>
    static CubeModelBuilder Bridge()
    {
        var bridge = new CubeModelBuilder();
        for (int x = 0; x < BridgeLength; x++)
            bridge.Fill(x, 0, -BridgeWidth, x, 0, BridgeWidth,
                CubeShapes.Box(x % 2 == 0 ? MaterialIds.Sky : MaterialIds.Snow, 0, 2, 0, 4, 4, 4));
        return bridge;
    }
}
