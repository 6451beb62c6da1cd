/*
 * Fills the table of items that come with the game, and finds them by id or by documentation. An
 * entry holds a function rather than a finished object: StandardItem runs it in an empty world
 * when its type or package is first read, and keeps the result. Model makes the cube models, while
 * Pickup, Thing, Whole and Vehicle describe documented objects and end in the private Of, which
 * sets id, name and text. The builders must return the root of what they made, because type and
 * package are taken from it.
 */
using System.Numerics;
using Pavuro.Model;
using static Pavuro.Model.WorldObjectType;
using Category = Pavuro.Model.InventoryCategoryType;
using Doc = Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Server;

/// <summary>All items that come with the game, in the order of the inventory and the shop.</summary>
public static class StandardItems
{
    /// <summary>The ids of documented objects follow their documentation, and those of models their order.</summary>
    const int FirstThing = 100, FirstModel = 1000;

    /// <summary>
    /// The position decides only the order of display, since ids come from the model's number or
    /// the documentation. So entries can be moved freely, but a model must keep its number. Two
    /// entries with the same number or documentation would get the same id, and filling byId would
    /// throw. Ids must also stay at 10,000 or below, because ItemStore numbers the items of players
    /// from 10,001.
    /// </summary>
    static readonly StandardItem[] all =
    [
        Model(1, Category.CubeModels, "Door", "Link it to a Cube Model Hider, and a lever opens it.", 0, ItemModels.Door()),
        Model(2, Category.CubeModels, "Crate", "To climb on, to hide behind, or just to stand about.", 0, ItemModels.Crate()),
        Model(3, Category.CubeModels, "Tree", "Plant a few more, and you have a wood.", 0, ItemModels.Tree()),
        Model(4, Category.CubeModels, "Wall", "Put some side by side, and your castle is safe.", 0, ItemModels.Wall()),
        Model(5, Category.CubeModels, "Stairs", "Flight by flight they lead up to any tower.", 0, ItemModels.Stairs()),
        Model(6, Category.PremiumModels, "Street Lamp", "Shows players the way, along streets and through woods.", 20,
            ItemModels.StreetLamp()),
        Model(7, Category.PremiumModels, "Fir", "Stays green all year, and looks best in the mountains.", 20, ItemModels.Fir()),
        Model(8, Category.PremiumModels, "Bench", "For those who wait for their friends.", 20, ItemModels.Bench()),
        Model(9, Category.PremiumModels, "Well", "The place where everybody in the village meets.", 40, ItemModels.Well()),
        Model(10, Category.PremiumModels, "Watchtower", "Whoever stands up there sees everybody come.", 80, ItemModels.Watchtower()),

        .. ItemKinds.Found.Where(item => item.Price == 0).Select(Pickup),
        Thing(Category.Pickups, Doc.Coin, GameCoin),
        Thing(Category.Pickups, Doc.CoinChest, GameCoinChest),
        Thing(Category.Pickups, Doc.GamePoint, GamePoint),
        Thing(Category.Pickups, Doc.GamePointChest, GamePointChest),
        .. ItemKinds.Found.Where(item => item.Price > 0).Select(Pickup),
        Thing(Category.Pickups, Doc.ModelGun, PickupCubeGun, 20, (_, gun) => gun.Data!["variantId"] = 1),

        Whole(Doc.MovingPlatform, BlueprintType.MovingPlatformGroup, 0,
            (world, platform) => world.PartOf(platform, "2").Position = new(0, 4, 0)),
        Whole(Doc.Teleporter, BlueprintType.Teleporter, 0,
            (world, teleporter) => world.PartOf(teleporter, "teleporter2").Position = new(0, 0, -4)),
        Thing(Category.Blueprints, Doc.CollectTheItem, CollectTheItem,
            change: (world, whole) => world.PartOf(whole, "CollectTheItemDropOff").Position = new(0, 0, -4)),
        Thing(Category.Blueprints, Doc.AvatarClass, AvatarSpawnRoleCreator, 20),
        Whole(Doc.HorizontalRotator, BlueprintType.Rotator, 40),
        Whole(Doc.VerticalRotator, BlueprintType.Rotator, 40, (world, rotator) => Set(rotator, "AngularDirection", "1 0 0")),
        Thing(Category.Blueprints, Doc.Ghost, Ghost, 40),
        Thing(Category.Blueprints, Doc.Oculus, AdvancedGhost, 80),
        Whole(Doc.FireSentryTower, BlueprintType.SentryGun, 80),
        Whole(Doc.FrostSentryTower, BlueprintType.SentryGun, 80,
            (world, tower) => world.PartOf(tower, "sentryGun").Data!["beamType"] = (byte)1),
        Vehicle(Doc.HamsterBall, HamsterWheel, 60),
        Vehicle(Doc.Hovercraft, HoverCraft, 100),
        Vehicle(Doc.SmallJetpack, JetPack, 80),
        Vehicle(Doc.BigJetpack, JetPack, 150, jetPack => jetPack.Data!["jetPackType"] = (byte)1),

        Thing(Category.Logic, Doc.SpawnPointBlue, SpawnPointBlue),
        Thing(Category.Logic, Doc.SpawnPointRed, SpawnPointRed),
        Thing(Category.Logic, Doc.SpawnPointGreen, SpawnPointGreen),
        Thing(Category.Logic, Doc.SpawnPointYellow, SpawnPointYellow),
        Thing(Category.Logic, Doc.PlayerKillWinCondition, WorldObjectType.KillLimit),
        Thing(Category.Logic, Doc.RoundCube, RoundCube),
        Thing(Category.Logic, Doc.Star, CollectibleItem),
        Thing(Category.Logic, Doc.Flag, Flag),
        Thing(Category.Logic, Doc.TimeAttackFlag, TimeAttackFlag),
        Thing(Category.Logic, Doc.OculusKillWinCondition, WorldObjectType.OculusKillLimit),
        Thing(Category.Logic, Doc.Checkpoint, CheckPoint),
        Thing(Category.Logic, Doc.Lever, UseLever),
        Thing(Category.Logic, Doc.PressurePlate, PressurePlate),
        Thing(Category.Logic, Doc.ModelToggle, ModelToggle),
        Thing(Category.Logic, Doc.Text, TextMsg),
        Thing(Category.Logic, Doc.PointLight, PointLight),
        Thing(Category.Logic, Doc.SoundEmitter, SoundEmitter),
        Thing(Category.Logic, Doc.GlobalSoundEmitter, GlobalSoundEmitter),
        Thing(Category.Logic, Doc.Skybox, Skybox),
        Thing(Category.Logic, Doc.WaterPlane, WaterPlane),
        Thing(Category.Logic, Doc.Fire, Fire),
        Thing(Category.Logic, Doc.Smoke, Smoke),
        Thing(Category.Logic, Doc.Explosives, Explosives, 20),
        Thing(Category.Logic, Doc.WindTurbine, WindTurbine, 20),
        Thing(Category.Logic, Doc.CameraSettings, CameraSettings, 20),
        Thing(Category.Logic, Doc.TeamEditor, TeamEditor, 20),
        Thing(Category.Logic, Doc.GravityCube, GravityCube, 20),

        Thing(Category.AdvancedLogic, Doc.ToggleBox, ToggleBox),
        Thing(Category.AdvancedLogic, Doc.Negate, Negate),
        Thing(Category.AdvancedLogic, Doc.And, And),
        Thing(Category.AdvancedLogic, Doc.TimeTrigger, TimeTrigger),
        Thing(Category.AdvancedLogic, Doc.TriggerCube, TriggerCube, 20),
        Thing(Category.AdvancedLogic, Doc.ShootableButton, ShootableButton),
        Thing(Category.AdvancedLogic, Doc.PulseBox, PulseBox, 20),
        Thing(Category.AdvancedLogic, Doc.RandomBox, RandomBox, 20),
        Thing(Category.AdvancedLogic, Doc.CountingCube, CountingCube, 20),
    ];

    /// <summary>
    /// Has to stay below the table: static fields are initialized from top to bottom, and above it
    /// this would read null.
    /// </summary>
    static readonly Dictionary<int, StandardItem> byId = all.ToDictionary(item => item.Id);

    /// <summary>
    /// The items are shared by all callers, so the package of each is built at most once.
    /// </summary>
    public static IReadOnlyList<StandardItem> All => all;

    /// <summary>
    /// Gives null for an unknown id, such as that of a player's item, whereas the lookup by
    /// documentation throws. For example, 1003 finds the Tree.
    /// </summary>
    public static StandardItem? Find(int id) => byId.GetValueOrDefault(id);

    /// <summary>The item that places the object with this documentation.</summary>
    public static StandardItem Of(Doc documentation) => byId[FirstThing + (int)documentation];

    /// <summary>
    /// The id is 1000 plus the number, so the Fir with 7 is 1007. The model builder is created
    /// once, with the table, but ItemModels.Of has to wait for the world into which the item is
    /// built.
    /// </summary>
    static StandardItem Model(int number, Category category, string name, string description, int price, CubeModelBuilder model) =>
        new(FirstModel + number, category, name, description, price,
        world => world.CreateModel(CubeModel, world.Root.Id, Vector3.Zero, ItemModels.Of(world, model)));

    /// <summary>
    /// The object type comes from LiesAs, and itemType in its data says which item it gives. The
    /// cast stores the number instead of the enum value.
    /// </summary>
    static StandardItem Pickup(ItemKind item) =>
        Thing(Category.Pickups, item.Documentation, item.LiesAs, item.Price, (_, pickup) => pickup.Data!["itemType"] = (int)item.Type);

    /// <summary>
    /// For objects that are found by their WorldObjectType. The change is optional, and receives
    /// the world too, so that it can reach parts such as the drop-off of Collect The Item.
    /// </summary>
    static StandardItem Thing(Category category, Doc documentation, WorldObjectType type, int price = 0,
        Action<World, WorldObjectNode>? change = null) =>
        Of(category, documentation, price, world => Whole(world, ObjectKinds.Of(type), world.Root), change);

    /// <summary>
    /// For objects that are found by their BlueprintType. Several items can share one: both
    /// rotators use Rotator, and differ in their documentation, which gives them separate ids, and
    /// in the change that sets the direction of the vertical one.
    /// </summary>
    static StandardItem Whole(Doc documentation, BlueprintType blueprint, int price, Action<World, WorldObjectNode>? change = null) =>
        Of(Category.Blueprints, documentation, price, world => Whole(world, ObjectKinds.Of(blueprint), world.Root), change);

    /// <summary>A spawner that gives players the vehicle again and again.</summary>
    static StandardItem Vehicle(Doc documentation, WorldObjectType vehicle, int price, Action<WorldObjectNode>? change = null) =>
        Of(Category.Blueprints, documentation, price, world =>
    {
        // The spawner is the root of the item, and the vehicle is created inside it.
        var place = world.Create(WorldObjectSpawnerVehicle, world.Root.Id, Vector3.Zero);
        var kind = ObjectKinds.Of(vehicle);
        var offered = Whole(world, kind, place);
        // Whole creates everything at zero, so without this the vehicle would have the same
        // position as its spawner.
        offered.Position = new(0, kind.Height, 0);
        // Applied here and not passed on to Of, which would hand over the spawner: settings such
        // as jetPackType belong to the vehicle.
        change?.Invoke(offered);
        // Links the spawner to its vehicle. This is possible only now, because the id exists once
        // the vehicle has been created.
        Blueprints.Children(place.Data)!.Add("spawnWorldObjectID", offered.Id);
        return place;
    });

    /// <summary>
    /// The id is 100 plus the value of the documentation, so a changed enum value would give the
    /// item another id, and worlds that store the old one would no longer find it.
    /// </summary>
    static StandardItem Of(Category category, Doc documentation, int price, Func<World, WorldObjectNode> build,
        Action<World, WorldObjectNode>? change = null)
    {
        // Read while the table is filled, unlike the object, which is built later.
        var description = ObjectDescriptions.All[documentation];
        return new(FirstThing + (int)documentation, category, description.Name, description.Text, price, world =>
        {
            var root = build(world);
            // Must follow the build, because changes look up parts and data that exist only then.
            // It alters the root in place, so the same node is returned.
            change?.Invoke(world, root);
            return root;
        });
    }

    /// <summary>
    /// Shared by all documented objects. The group is the world's root for most, and the spawner
    /// for vehicles. The callback supplies models for the parts, made in the same world.
    /// </summary>
    static WorldObjectNode Whole(World world, ObjectKind kind, WorldObjectNode group) =>
        world.CreateWithParts(kind, group.Id, Vector3.Zero, part => ItemModels.Of(world, part));

    /// <summary>
    /// Writes to the settings inside a blueprint's data, while the changes to guns, pickups and
    /// jetpacks write to the data itself. The blueprint must have settings already, as none are
    /// created here.
    /// </summary>
    static void Set(WorldObjectNode blueprint, string setting, object value) => Blueprints.Settings(blueprint.Data)![setting] = value;
}
