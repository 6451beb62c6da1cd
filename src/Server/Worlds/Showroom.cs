/*
 * Builds the whole world in one call to Create: ground first, then the unseen objects, the rows,
 * the pickups beside them and the machines at the end. PlaceOf turns a row and an index into
 * coordinates, and the number of rows also sets the length of the floor and where the machines
 * begin, so an added row shifts what lies behind it. Kinds that the tables don't mention can still
 * turn up in the last row, through NewKinds. Block also supplies small cube models to other
 * worlds.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// A world with one new object of each kind, complete with its parts, in rows to walk past. Use it to try out changes to a kind. Behind the
/// rows are machines of linked objects: <see cref="ShowroomMachines"/>.
/// </summary>
public static class Showroom
{
    /// <summary>
    /// In meters: along x, along z, and from the middle to the pickups. At 19 the pickups stand
    /// outside the outermost of seven things, at 15, and still on the floor, which ends at 22.
    /// </summary>
    const float BetweenThings = 5, BetweenRows = 16, BesideRows = 19;

    /// <summary>
    /// Cubes are centered on their coordinates, so a floor of 4 m cubes at y = 0 has its surface
    /// half a cube higher, at y = 2.
    /// </summary>
    const float TerrainScale = 4, Ground = TerrainScale / 2;
    const byte Stone = 32, Wood = 53;

    /// <summary>Invisible objects that every game can have.</summary>
    static readonly WorldObjectType[] unseen =
        [WorldObjectType.GamePassProgressionDataObject, WorldObjectType.GameOptionsDataObject, WorldObjectType.Theme];

    /// <summary>
    /// A row holds up to seven kinds, because PlaceOf centers seven. A kind that is taken out of
    /// this table moves to the last row if it passes the other conditions of NewKinds.
    /// </summary>
    static readonly WorldObjectType[][] rows =
    [
        [
            WorldObjectType.SpawnPointBlue, WorldObjectType.SpawnPointRed, WorldObjectType.SpawnPointGreen,
            WorldObjectType.SpawnPointYellow,
            WorldObjectType.TeamEditor, WorldObjectType.AvatarSpawnRoleCreator, WorldObjectType.CameraSettings,
        ],
        [
            WorldObjectType.Battery, WorldObjectType.ToggleBox, WorldObjectType.Negate, WorldObjectType.And, WorldObjectType.RandomBox,
            WorldObjectType.PulseBox, WorldObjectType.TimeTrigger,
        ],
        [
            WorldObjectType.TriggerBox, WorldObjectType.TriggerCube, WorldObjectType.PressurePlate, WorldObjectType.ShootableButton,
            WorldObjectType.UseLever, WorldObjectType.CountingCube, WorldObjectType.ModelToggle,
        ],
        [
            WorldObjectType.PointLight, WorldObjectType.LightPreset, WorldObjectType.SoundEmitter, WorldObjectType.GlobalSoundEmitter,
            WorldObjectType.TextMsg, WorldObjectType.Fire, WorldObjectType.Smoke,
        ],
        [
            WorldObjectType.Explosives, WorldObjectType.WindTurbine, WorldObjectType.GravityCube, WorldObjectType.Skybox,
            WorldObjectType.CubeModel,
        ],
        [
            WorldObjectType.Flag, WorldObjectType.Goal, WorldObjectType.CheckPoint, WorldObjectType.TimeAttackFlag,
            WorldObjectType.RoundCube,
            WorldObjectType.KillLimit, WorldObjectType.OculusKillLimit,
        ],
        [
            WorldObjectType.CollectibleItem, WorldObjectType.GamePoint, WorldObjectType.GamePointChest, WorldObjectType.GameCoin,
            WorldObjectType.GameCoinChest, WorldObjectType.CollectTheItem, WorldObjectType.CollectTheItemDropOff,
        ],
        [
            WorldObjectType.CollectTheItemCollectable, WorldObjectType.CollectTheItemCollectableInstance, WorldObjectType.PickupItemSpawner,
            WorldObjectType.PickupCubeGun, WorldObjectType.SentryGun, WorldObjectType.Ghost, WorldObjectType.AdvancedGhost,
        ],
        [
            WorldObjectType.JetPack, WorldObjectType.HoverCraft, WorldObjectType.HamsterWheel, WorldObjectType.WorldObjectSpawnerVehicle,
        ],
    ];

    /// <summary>The last row: groups with a function of their own, and <see cref="NewKinds"/>.</summary>
    static readonly BlueprintType[] groups =
        [BlueprintType.Movable, BlueprintType.Rotator, BlueprintType.MovingPlatformGroup, BlueprintType.Teleporter,
            BlueprintType.SentryGun];

    /// <summary>Kinds that aren't in any row yet, except parts of other kinds, plain groups and alternative names.</summary>
    static IEnumerable<ObjectKind> NewKinds =>
        ObjectKinds.All.Where(kind => kind is { EditableBy: EditAuthority.Builders, IsFormer: false }
        && kind.Type
            is not (WorldObjectType.Group or WorldObjectType.Blueprint or WorldObjectType.SpawnPoint or WorldObjectType.WaterPlane
                or WorldObjectType.WaterPlanePreset)
        && !unseen.Contains(kind.Type) && !rows.Any(row => row.Contains(kind.Type))
        && !ObjectKinds.All.Any(other => other.Parts.Any(part => part.Type == kind.Type)));

    public static World Create()
    {
        var world = new World();
        int root = world.Root.Id;
        // Eleven cubes of 4 m across reach from x = -22 to 22. With nine rows, z runs up to (9 +
        // 3) * 16 / 4 = 48 cubes, or 194 m, which leaves room for the groups and the machines
        // behind the rows.
        var floor = new Dictionary<IntVector, CubeCell>();
        for (int x = -5; x <= 5; x++)
            for (int z = -4; z <= (rows.Length + 3) * BetweenRows / TerrainScale; z++)
                floor[new(x, 0, z)] = new(Stone);
        world.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, root, Vector3.Zero, world.CreatePrototype(floor, TerrainScale));
        // Starts without cubes. The offset of -1.5 lines up four fine cubes with one coarse cube:
        // their centers from -1.5 to 1.5 fill the same space from -2 to 2.
        world.CreateModel(WorldObjectType.CubeModelTerrainFineGrained, root, new(-1.5f), world.CreatePrototype([], 1));
        world.Create(WorldObjectType.WaterPlane, root, Vector3.Zero);
        foreach (var kind in unseen)
            world.Create(kind, root, Vector3.Zero);

        for (int row = 0; row < rows.Length; row++)
            for (int i = 0; i < rows[row].Length; i++)
                Place(world, ObjectKinds.Of(rows[row][i]), PlaceOf(row, i));
        // The index runs on from the groups into the new kinds, so both share one row, and each
        // further kind stands 5 m farther along x.
        foreach (var (i, kind) in groups.Select(ObjectKinds.Of).Concat(NewKinds).Index())
            Place(world, kind, PlaceOf(rows.Length, i));
        // Pickups, on both sides of the rows.
        foreach (var (i, (item, variant)) in ItemKinds.Found.SelectMany(item => Enumerable.Range(0, item.Variants),
            (item, variant) => (item, variant)).OrderBy(pickup => pickup.variant).Index())
        {
            // Even indexes go left and odd ones right, and i / 2 is an integer division, so both
            // of a pair get the same z. Index 5 stands at x = 19 and z = 8 + 2 * 16 / 2 = 24. As
            // the sort is stable, variant 0 of all items comes first, in the order of ItemKinds.
            var place = new Vector3(i % 2 == 0 ? -BesideRows : BesideRows, Ground + 1, BetweenRows / 2 + i / 2 * BetweenRows / 2);
            world.Create(WorldObjectType.PickupItemSpawner, root, place,
                data: new() { ["itemType"] = (int)item.Type, ["variantId"] = variant });
        }
        // Row 10 leaves row 9 to the groups. Index 0 makes the first machine start at the left, at
        // x = -15 and z = 160, and the others follow to the right.
        ShowroomMachines.Build(world, PlaceOf(rows.Length + 1, 0));
        return world;
    }

    /// <summary>
    /// Index 3 is in the middle, so indexes 0 to 6 lie between x = -15 and 15.
    /// </summary>
    static Vector3 PlaceOf(int row, int i) => new((i - 3) * BetweenThings, Ground, row * BetweenRows);

    static void Place(World world, ObjectKind kind, Vector3 place)
    {
        // Players who start here face the objects, and the objects face them.
        var rotation = kind.Team is not (null or QBTeam.None)
            ? Quaternion.Identity
            : Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        // Lifts the object from the ground by the height of its kind. The vector is a copy, so the
        // caller's place stays as it was.
        place.Y += kind.Height;
        if (kind.Type == WorldObjectType.CubeModel)
        {
            // A cube model needs a prototype for its cubes, which CreateWithParts isn't given for
            // the object itself, so it is made here.
            world.CreateModel(kind.Type, world.Root.Id, place, Block(world, 1), rotation);
            return;
        }
        // Some parts need a place of their own to be told apart from the rest, so they are moved
        // afterwards, found by the names under which the whole refers to them. These positions are
        // relative to the whole.
        var whole = world.CreateWithParts(kind, world.Root.Id, place, part => ItemModels.Of(world, part), rotation);
        if (kind.Blueprint == BlueprintType.MovingPlatformGroup)
            world.PartOf(whole, "2").Position = new(0, 4, 0);
        else if (kind.Type == WorldObjectType.WorldObjectSpawnerVehicle)
            world.PartOf(whole, "spawnWorldObjectID").Position = new(0, 1, 0);
        else if (kind.Blueprint == BlueprintType.Teleporter)
            world.PartOf(whole, "teleporter2").Position = new(0, 0, -6);
    }

    /// <summary>A flat block with at least the given number of cubes, made of wood by default.</summary>
    internal static Prototype Block(World world, int cubes, byte material = Wood)
    {
        // Finds the smallest odd side whose square is enough, but at least 3, so even a request
        // for 0 cubes gives 9. For 10 cubes, 3 * 3 is too few, and half = 2 gives 25.
        int half = 1;
        while ((2 * half + 1) * (2 * half + 1) < cubes)
            half++;
        var block = new Dictionary<IntVector, CubeCell>();
        for (int x = -half; x <= half; x++)
            for (int z = -half; z <= half; z++)
                block[new(x, 0, z)] = new(material);
        // Blocks of more than 3 x 3 cubes get small cubes to stay compact: 25 cubes are 1.25 m
        // wide, while 9 cubes are 3 m wide.
        return world.CreatePrototype(block, half > 1 ? 0.25f : 1);
    }
}
