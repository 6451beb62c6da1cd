/*
 * Builds an island with a pyramid, a tower, a lagoon and a shrine, and the treasure hunt on it.
 * Build first lets Shape form the land and turns it into cubes, then adds buildings, the gate,
 * plants and collectibles. These steps ask the land for its height, so Shape has to run before
 * them. The static places and paths are shared: moving one also moves its level ground, the things
 * placed relative to it and the area kept free of plants. Positions written out as numbers don't
 * move along.
 */
using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Worlds;

/// <summary>
/// An island of ruins with twelve hidden stars. The first player who finds them all wins. Two are in the pyramid, which opens when a player
/// returns the golden head to its place on top.
/// </summary>
static class Hunt
{
    /// <summary>
    /// Ground is the height to which the pyramid, the tower, the grove and most of the paths are
    /// leveled. Gate, chest and booster spawner use it directly instead of asking the land.
    /// </summary>
    const int Reach = 40, Seconds = 600, Ground = 6;

    /// <summary>
    /// Places on the map. The second number is the world's Z, not a height.
    /// </summary>
    static readonly Vector2 lagoon = new(-34, 4), pyramid = new(6, 38), tower = new(46, -14), grove = new(52, 46), shrine = new(-52, 10);

    /// <summary>
    /// Leads from the beach with the spawn points to the edge of the level ground around the
    /// pyramid. The middle number of each point is the height, so it climbs from 2 to 6.
    /// </summary>
    static readonly TerrainPath path = new(new(0, 2, -66), new(2, Ground, -44), new(8, Ground, -16), new(6, Ground, 16));

    /// <summary>
    /// Starts on the main path and ends 6 from the tower's center, within the ground leveled for
    /// it.
    /// </summary>
    static readonly TerrainPath sidePath = new(new(6, Ground, -20), new(26, Ground, -16), new(40, Ground, -14));

    public static Site Build()
    {
        var site = new Site(Reach);
        Shape(site.Land);
        site.Finish(site.Land.ToCubes());
        site.Create(WorldObjectType.WaterPlane, Vector3.Zero, new() { { "waterColor", new[] { 0.05f, 0.42f, 0.4f } } });
        foreach (int x in new[] { -3, 0, 3 })
            site.Create(WorldObjectType.SpawnPointBlue, At(new(x, -60), 0.2f));
        site.Create(WorldObjectType.RoundCube, new(0, Ground + 40, 0), new() { { "interval", Seconds } });

        var temple = site.Place(site.Model(Pyramid.Build()), At(pyramid));
        BuildGate(site);
        site.Place(site.Model(Ruins.Tower()), At(tower));
        var (arch, column, stump) = (site.Model(Ruins.Arch()), site.Model(Ruins.Column(5)), site.Model(Ruins.Column(2)));
        foreach (var (x, z, degrees) in new[] { (2, -40, 0), (8, -10, 10), (28, -16, 80) })
            site.Place(arch, At(new(x, z)), degrees);
        // The sum picks the model: 20 + 22 = 42 is divisible by 3 and gives a stump, as do all
        // three places in the grove. The other three get whole columns.
        foreach (var (x, z) in new[] { (-4, 12), (16, 12), (-8, 22), (20, 22), (50, 40), (56, 52), (46, 50) })
            site.Place((x + z) % 3 == 0 ? stump : column, At(new(x, z)), 15 * x);
        // Stepping stones through the lagoon to the shrine with the head.
        for (int i = 0; i < 6; i++)
            site.Place(stump, new(-22 - 5 * i, -1, 2 + 3 * MathF.Sin(i)), 40 * i);
        site.Place(site.Model(Ruins.Shrine()), At(shrine));
        Plant(site);
        HideThings(site);
        site.PlayMusic("Music/pvo_mus_hunt", 0.5f);
        site.OfferBoosters(GameBoosterSettingType.Speed, GameBoosterSettingType.JumpPower);
        foreach (var place in new[] { grove, new Vector2(-38, 50), new(10, -30) })
            site.PlaySound("Nature/pvo_amb_forest", At(place, -7), 2, 0.5f, 1 + place.X * 0.001f);
        site.PlaySound("Nature/pvo_amb_waves", At(new(0, -66), -5), 2, 0.5f);
        site.PlaySound("Nature/pvo_amb_stream", At(lagoon, -3), 1, 0.5f, 0.85f);
        // Ghosts haunt the grove and the western ruins.
        foreach (var place in new[] { grove, new Vector2(-38, 50) })
            site.Put(WorldObjectType.Ghost, At(place), 0, ("Speed", 3.5f), ("Distance", 8f));
        return site;

        // Puts a point on the land at this place. The height is that of the terrain alone and
        // ignores buildings, so things on or in them need a suitable offset.
        Vector3 At(Vector2 place, float up = 0) => new(place.X, site.Land.HeightAt(place.X, place.Y) + up, place.Y);
    }

    static void Shape(Land land)
    {
        land.Shape((place, _) =>
        {
            // Positive on the island and negative in the sea. The noise moves the shore in or out,
            // so that it isn't a circle.
            float inland = 74 + 16 * (Noise.At(place, 30, 1) - 0.5f) - place.Length();
            // The sea floor sinks from -2 to -16. The land rises from the shore to 6, the same as
            // Ground, and hills only begin 14 inland, which keeps the beach smooth.
            return inland < 0 ? -2 - 14 * Noise.Step(0, 50, -inland)
                : 7 * Noise.Step(-4, 26, inland) - 1 + 9 * (Noise.At(place, 26, 2) - 0.4f) * Noise.Step(14, 40, inland);
        });
        land.Level(pyramid, Ground, 20, 10);
        land.Level(tower, Ground, 8, 8);
        land.Level(grove, Ground, 10, 8);
        land.Level(path, 4, 6);
        land.Level(sidePath, 3, 5);
        // Digs the lagoon: -7 deep up to 10 from its center, then rising to the untouched land at
        // 22. Min makes sure that it only lowers the ground.
        land.Shape((place, height) => MathF.Min(height, float.Lerp(-7, height, Noise.Step(10, 22, Vector2.Distance(place, lagoon)))));
        // Has to come after the lagoon. The shrine is about 19 from its center, so the digging
        // would otherwise pull this ground down again.
        land.Level(shrine, 2, 5, 5);
        land.Settle();
        // The first match wins, so steep ground near the water is still sand.
        land.Cover((place, height, rise, _) =>
            height < 2.4f ? MaterialIds.Sand : rise > 4 ? MaterialIds.Rock : Noise.At(place, 9, 3) > 0.72f ? MaterialIds.Moss
                : MaterialIds.Grass);
        land.Cover(path, 3.2f, MaterialIds.Cobble);
        land.Cover(sidePath, 2.6f, MaterialIds.Earth);
        // Returning the old material leaves the ground outside the court as the earlier calls
        // covered it.
        land.Cover((place, _, _, old) => Vector2.Distance(place, pyramid) < 19 ? MaterialIds.Cobble : old);
    }

    /// <summary>The door of the pyramid, and the logic that opens it.</summary>
    static void BuildGate(Site site)
    {
        var world = site.World;
        var foot = new Vector3(pyramid.X, Ground, pyramid.Y);
        var gate = site.Place(site.Model(Pyramid.Gate()), foot + Pyramid.GatePlace, 90);

        var head = world.CreatePrototype(Ruins.Head().Cells, 0.25f);
        var altar = world.CreatePrototype(Ruins.Altar().Cells, 0.5f);
        // The quest brings two parts of its own: the drop-off gets the altar as its model and the
        // other one the head.
        var quest = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.CollectTheItem), world.Root.Id, foot,
            part => part.Name == "DropOffModel" ? altar : head);
        var (place, thing) = (world.PartOf(quest, "CollectTheItemDropOff"), world.PartOf(quest, "CollectTheItemCollectable"));
        place.Position = new(0, Pyramid.Height, 0);
        // Positions of parts are relative to the quest, which stands at the foot of the pyramid,
        // so the foot is subtracted from the place at the shrine.
        thing.Position = new Vector3(shrine.X, site.Land.HeightAt(shrine.X, shrine.Y) + 2.2f, shrine.Y) - foot;
        // The delivery feeds a toggle, which a second delivery could switch back.
        Blueprints.Settings(place.Data)!["doOnce"] = true;
        var sign = Signpost.Stand(site, "My golden head opens the gate.", "Mein goldener Kopf öffnet das Tor.",
            foot + new Vector3(0, Pyramid.Height, 4.5f), 0);
        var news = site.Write("My gate is open, down on the right.", "Mein Tor ist offen, rechts unten.", sign.Position, 0);

        // After the delivery, it stays open until the end of the round.
        var (memory, closed, door) = (Put(WorldObjectType.ToggleBox, 0), Put(WorldObjectType.Negate, 1),
            Put(WorldObjectType.ModelToggle, 2));
        // The signal goes from the altar to memory, then negated to the door, which acts on the
        // gate. While memory is off, closed is on and holds the gate and the first sign. Once it
        // is on, closed goes off and the news appears at the same spot.
        world.AddLink(place.Id, memory.Id);
        world.AddLink(memory.Id, closed.Id);
        world.AddLink(closed.Id, door.Id);
        world.AddObjectLink(door.Id, gate.Id);
        world.AddLink(closed.Id, sign.Id);
        world.AddLink(memory.Id, news.Id);

        WorldObjectNode Put(WorldObjectType type, int i) => site.Create(type, foot + new Vector3(2 * i - 2, 3, 0));
    }

    static void HideThings(Site site)
    {
        // On the ground or in the lagoon, unless there is a height, which is relative to the ground of the pyramid and the tower.
        foreach (var (x, z, up) in new[]
        {
            (14f, -62f, 1f), (tower.X, tower.Y, Ruins.TowerHeight + 1), (lagoon.X, lagoon.Y - 2, 1), (shrine.X - 6, shrine.Y + 8, 1),
            (pyramid.X + 11, pyramid.Y - 11, 5),
            (pyramid.X - 7, pyramid.Y + 7, 9), (pyramid.X - 2, pyramid.Y, 1.4f), (pyramid.X - 2, pyramid.Y + 3, 1.4f),
            (grove.X, grove.Y, 1), (-38, 50, 1), (28, 62, 1), (60, 8, 1),
        })
            site.Create(WorldObjectType.CollectibleItem, new(x, site.Land.HeightAt(x, z) + up, z), new() { { "gamePointAmount", 2 } });
        // These are 24 attempts, not 24 objects: those in water, on the low shore or near the
        // pyramid are dropped. Every third attempt is a point and the others are coins.
        for (int i = 0; i < 24; i++)
        {
            uint chance = Noise.Hash(i, 5, 11);
            // Each remainder is 0 to 120, so both coordinates are between -60 and 60.
            var place = new Vector2(chance % 121 - 60f, (chance >> 8) % 121 - 60f);
            if (site.Land.HeightAt(place.X, place.Y) > 1 && Vector2.Distance(place, pyramid) > 18)
                site.Create(i % 3 == 0 ? WorldObjectType.GamePoint : WorldObjectType.GameCoin,
                    new(place.X, site.Land.HeightAt(place.X, place.Y) + 0.9f, place.Y));
        }
        // A spring behind the tower, for players who have earned it. It gives them a view of everything.
        site.Create(WorldObjectType.PickupItemSpawner, new(tower.X + 9, Ground + 1, tower.Y), new()
        {
            { "itemType", (int)AvatarItemType.NinjaRun }, { "variantId", 0 }, { "gameCoinAmount", 50 },
        });
        site.Create(WorldObjectType.GamePointChest, new(pyramid.X + 1, Ground + Pyramid.Floor, pyramid.Y + 4),
            new() { { "gamePointAmount", 30 } }, 180);
    }

    /// <summary>Fills the rest of the island with jungle.</summary>
    static void Plant(Site site)
    {
        Prototype[] palms = [site.Model(Woods.Palm(7)), site.Model(Woods.Palm(9))],
            trees = [site.Model(Woods.OldOak()), site.Model(Woods.Oak(1, MaterialIds.Moss)), site.Model(Woods.Oak(2, MaterialIds.Grass))];
        Prototype[] low = [site.Model(Woods.Bush()), site.Model(Woods.Flowers(MaterialIds.Pink), 0.25f),
            site.Model(Woods.Flowers(MaterialIds.Amber), 0.25f), site.Model(Woods.Boulder(1.6f))];
        (Vector2 Place, float Radius)[] free = [(pyramid, 24), (tower, 10), (grove, 10), (lagoon, 20), (shrine, 8), (new(0, -60), 8)];
        for (int column = -11; column <= 11; column++)
            for (int row = -11; row <= 11; row++)
            {
                uint chance = Noise.Hash(column, row, 21);
                // Moves each plant by up to 0.75 of a grid step, or 5.25, so that the rows don't
                // show. Neighbors in a row still stay at least 1.75 apart.
                var place = new Vector2(column + (chance & 15) / 20f, row + (chance >> 4 & 15) / 20f) * 7;
                float height = site.Land.HeightAt(place.X, place.Y);
                // Skips water, paths and the clearings. The last clearing keeps the spawn points
                // free.
                if (height < 1 || path.DistanceTo(place) < 6 || sidePath.DistanceTo(place) < 5
                    || free.Any(around => Vector2.Distance(around.Place, place) < around.Radius))
                    continue;
                // Palms grow on the low shore. Higher up, remainders 0 to 2 give a tree, and 3 and
                // 4 something low.
                var kind = height < 2.6f ? palms : chance % 5 < 3 ? trees : low;
                // After the shift at most 20 bits are left, so the cast can't give a negative
                // index. Trees and palms are sunk into the ground, low plants aren't.
                site.Stand(kind[(int)(chance >> 12) % kind.Length], place.X, place.Y, (chance >> 8 & 3) * 90, kind == low ? 0 : 0.8f);
            }
    }
}
