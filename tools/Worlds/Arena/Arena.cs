using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// Two forts on the banks of a river of lava. The first team with twenty kills wins, or the first player who buys the other team's flag
/// with coins. Both sides are the same, rotated by half a turn.
/// </summary>
static class Arena
{
    const int Reach = 48, Floor = 6, LavaLevel = 1;

    const int Kills = 20, Seconds = 300;

    /// <summary>The price of twenty coins. There are fewer on the way to the flag, so that nobody wins by running past the fight.</summary>
    const int FlagPrice = 500;

    /// <summary>Distance of the forts from the center.</summary>
    const int FortAway = 58;

    static readonly TerrainPath river =
        new(new(10, 0, -70), new(4, 0, -40), new(-4, 0, -18), new(0, 0, 0), new(4, 0, 18), new(-4, 0, 40), new(-10, 0, 70));

    /// <summary>From gate to gate over the broad bridge, and around over the narrow ones.</summary>
    static readonly TerrainPath[] roads =
    [
        new(new(-46, 0, 0), new(0, 0, 0), new(46, 0, 0)),
        new(new(-46, 0, 4), new(-34, 0, 24), new(-12, 0, 32), new(12, 0, 28), new(40, 0, 22), new(58, 0, 16)),
        new(new(46, 0, -4), new(34, 0, -24), new(12, 0, -32), new(-12, 0, -28), new(-40, 0, -22), new(-58, 0, -16)),
    ];

    /// <summary>The pickups on each side. They respawn.</summary>
    static readonly (AvatarItemType Item, float X, float Z)[] pickups =
    [
        (AvatarItemType.SixShooter, 42, Fort.GateAside), (AvatarItemType.SixShooter, 42, -Fort.GateAside),
        (AvatarItemType.Shotgun, 40, -22), (AvatarItemType.Sword, 52, 24), (AvatarItemType.ThrowingStar, 30, 34),
        (AvatarItemType.ImpulseGun, 27, -38), (AvatarItemType.Flamethrower, 20, 12), (AvatarItemType.MouseGun, 62, -30),
        (AvatarItemType.GrowthGun, 34, 0),
        (AvatarItemType.HealRay, 50, -22), (AvatarItemType.CenterGun, 22, -14), (AvatarItemType.Health, 36, 16),
        (AvatarItemType.Health, 30, -30),
        (AvatarItemType.NinjaRun, 64, 32), (AvatarItemType.MultiThrowingStar, 14, 42),
    ];

    /// <summary>A trail of coins from the gate over the broad bridge to the flag. It pays for more than half of the flag.</summary>
    static readonly (float X, float Z)[] trail = [(50, 7), (42, 5), (34, 3), (26, 1), (18, 0), (8, 0)];

    static readonly (float X, float Z)[] coins =
        [(14, 26), (16, -6), (24, -24), (28, 22), (44, 38), (46, -38), (12, -40), (36, -12), (60, 40), (20, 0)];

    public static Site Build()
    {
        var site = new Site(Reach);
        Shape(site.Land);
        var terrain = site.Land.ToCubes();
        terrain.Wear([MaterialIds.Clay], (point, x, _, z) =>
        {
            uint chance = Noise.Hash(point.X, point.Y, point.Z);
            return ((int)(chance & 1) * x, 0, (int)(chance >> 1 & 1) * z);
        });
        Desert.Layer(terrain);
        site.Finish(terrain);
        site.Create(WorldObjectType.WaterPlane, Vector3.Zero, new() { { "waterColor", new[] { 1f, 0.66f, 0.42f } } });

        BuildMiddle(site);
        BuildSide(site, QBTeam.Blue, MaterialIds.Blue, -1);
        BuildSide(site, QBTeam.Red, MaterialIds.Red, 1);
        LeadAcross(site);
        SetRules(site);
        return site;
    }

    static void Shape(Land land)
    {
        // A basin with steep walls, far enough from the sea that it isn't visible from below.
        land.Shape((place, _) =>
        {
            float away = new Vector2(place.X / 92, place.Y / 62).Length() + 0.06f * (Noise.At(place, 16, 1) - 0.5f);
            float wall = 20 * Noise.Step(0.93f, 1.02f, away) + 8 * Noise.At(place, 12, 2) * Noise.Step(0.95f, 1.1f, away);
            return Floor + wall - 50 * Noise.Step(1.25f, 1.6f, away);
        });
        land.Shape((place, height) => MathF.Min(height, float.Lerp(LavaLevel, height, Noise.Step(6, 10, river.DistanceTo(place)))));
        land.Settle();
        land.Cover((place, height, rise, _) => height > 10 || rise > 4 ? MaterialIds.Clay : MaterialIds.Sand);
        foreach (var road in roads)
            land.Cover(road, 3.5f, MaterialIds.Sandstone);
        land.Cover((place, height, _, old) => height < Floor - 3 && height > -2 && river.DistanceTo(place) < 8 ? MaterialIds.Lava : old);
    }

    /// <summary>Three ways across the river: a broad bridge with a watchtower, and a narrow one on each side.</summary>
    static void BuildMiddle(Site site)
    {
        site.Place(site.Model(Bridges.Broad()), new(0, Floor, 0));
        var narrow = site.Model(Bridges.Narrow());
        site.Place(narrow, new(0, Floor, -30), 8);
        site.Place(narrow, new(0, Floor, 30), 8);
        Spawn(site, AvatarItemType.Bazooka, new(0, Floor + Bridges.TowerHeight, 0));
        Spawn(site, AvatarItemType.RailGun, new(0, Floor + 1, 30));
        Spawn(site, AvatarItemType.DoubleSixShooter, new(0, Floor + 1, -30));
        foreach (int z in new[] { -44, -20, 20, 44 })
        {
            site.Light(new(0, LavaLevel + 3, z), 1, 0.35f, 0.08f, 14, 2.4f);
            site.PlaySound("Nature/pvo_amb_lava", new(0, LavaLevel - 5, z), 1, 0.8f, 1 + z * 0.002f);
        }
        site.PlaySound("Nature/pvo_amb_wind", new(0, LavaLevel - 5, 0), 2, 0.3f);
        site.PlayMusic("Music/pvo_mus_arena", 0.5f);
        site.OfferBoosters(GameBoosterSettingType.Health, GameBoosterSettingType.Speed, GameBoosterSettingType.Ammo,
            GameBoosterSettingType.JumpPower, GameBoosterSettingType.XRayVision);
    }

    /// <param name="side">-1 in the west, 1 in the east.</param>
    static void BuildSide(Site site, QBTeam team, byte paint, int side)
    {
        // The gate faces the river.
        site.Place(site.Model(Fort.Build(paint)), At(FortAway, 0), 90 * side);
        // The first weapons are straight ahead, beyond the side gates. There is room for the camera behind the spawn points.
        foreach (int z in new[] { -Fort.GateAside - 1, 1 - Fort.GateAside, Fort.GateAside - 1, Fort.GateAside + 1 })
            site.Create(team == QBTeam.Blue ? WorldObjectType.SpawnPointBlue : WorldObjectType.SpawnPointRed,
                At(FortAway + 1, z, Fort.TerraceHeight + 0.1f), degrees: -90 * side);
        for (int i = 0; i < Classes.Count; i++)
            Classes.Place(site, team, i, At(FortAway + 6, (i % 2 * 2 - 1) * Fort.GateAside + (i < 2 ? -1 : 1), Fort.TerraceHeight + 0.1f),
                -90 * side);
        // Players can't take their own flag.
        site.Create(WorldObjectType.Flag, At(FortAway, 0, Fort.TowerHeight), new()
        {
            { "team", (int)(team == QBTeam.Blue ? QBTeam.Red : QBTeam.Blue) }, { "gameCoinAmount", FlagPrice }, { "gamePointAmount", 10 },
        }, -90 * side);

        foreach (var (item, x, z) in pickups)
            Spawn(site, item, At(x, z));
        foreach (int aside in new[] { -1, 1 })
            site.Write($"To win: {Kills} kills or your flag over there ({FlagPrice} coins)",
                $"Sieg: {Kills} Abschüsse oder eure Flagge drüben ({FlagPrice} Münzen)",
                At(FortAway - Fort.BoardAway, aside * Fort.BoardAside, Fort.BoardHeight), -90 * side);
        site.Move(site.Model(Fort.Banner(paint, team == QBTeam.Blue ? MaterialIds.Snow : MaterialIds.Yellow)),
            At(FortAway + 3, 0, Fort.TowerHeight + 0.5f), 0, ("Velocity", "0 0 0"), ("AngularSpeed", 0.4f));
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[.. trail, .. coins])
            site.Create(WorldObjectType.GameCoin, At(x, z, 0.8f));
        var (wall, crates, rock) = (site.Model(Cover.Wall()), site.Model(Cover.Crates()), site.Model(Cover.Needle()));
        foreach (var (x, z, degrees) in new[] { (30, 12, 80), (32, -18, 100), (24, 28, 30), (40, 30, 0), (42, -32, 20) })
            site.Place(wall, At(x, z), degrees);
        foreach (var (x, z, degrees) in new[] { (18, 20, 15), (22, -10, 60), (38, 14, 5), (48, -18, 40), (50, 18, 75) })
            site.Place(crates, At(x, z), degrees);
        foreach (var (x, z) in new[] { (24, -34), (34, 42), (68, 18), (70, -22), (36, -44) })
            site.Place(rock, At(x, z, -1), 37 * x);
        var cactus = site.Model(Desert.Cactus);
        foreach (var (x, z) in new[] { (20, 36), (28, -28), (38, 40), (52, -34), (56, 30), (74, 12), (16, -20) })
            site.Place(cactus, At(x, z), 50 * x);
        site.Place(site.Model(Desert.Ribs), At(22, 44), 90);
        foreach (var (x, z) in new[] { (46, 4), (46, -4), (26, 14), (26, -24) })
            Lantern.Place(site, At(x, z));

        // The two sides are half a turn apart.
        Vector3 At(float x, float z, float up = 0) => new(x * side, Floor + up, z * side);
    }

    /// <summary>Each team has its own way over the lava: Storm flies, and Ember walks through fire.</summary>
    static void LeadAcross(Site site)
    {
        var pad = new CubeModelBuilder();
        pad.Fill(-2, 0, -2, 2, 0, 2, CubeShapes.Box(MaterialIds.Blue, 0, 0, 0, 4, 1, 4));
        foreach (int z in new[] { -22, 22 })
        {
            site.Place(site.Model(pad), new(-36, Floor, z));
            site.Put(WorldObjectType.WindTurbine, new(-36, Floor, z), 90, ("windSize", 12f), ("windPitch", 35f));
        }
        var (gate, bank) = site.Teleport(new(42, Floor, 12), new(-16, Floor, -16));
        gate.Data!["team"] = bank.Data!["team"] = (int)QBTeam.Red;
    }

    static void SetRules(Site site)
    {
        var behind = new Vector3(0, Floor + 30, 80);
        site.Create(WorldObjectType.KillLimit, behind, new() { { "killLimit", Kills }, { "gamePointAmount", 1 } });
        site.Create(WorldObjectType.RoundCube, behind + new Vector3(3, 0, 0), new() { { "interval", Seconds } });
        site.Create(WorldObjectType.TeamEditor, behind + new Vector3(6, 0, 0), new() { { "Blue", "Storm" }, { "Red", "Ember" } });
    }

    static void Spawn(Site site, AvatarItemType item, Vector3 ground) =>
        site.Create(WorldObjectType.PickupItemSpawner, ground + new Vector3(0, ObjectKinds.Of(WorldObjectType.PickupItemSpawner).Height, 0),
            new() { { "itemType", (int)item }, { "variantId", 0 } });
}
