using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Small islands, each with one way to win its short rounds. Use them to try out changes to the rules.</summary>
public static class TestArenas
{
    /// <summary>The height of the flat ground around the spawn points.</summary>
    const float Ground = 6;

    const byte Lava = 26;

    /// <summary>By the names that scripts use to join them. They belong to the player "One".</summary>
    public static readonly IReadOnlyDictionary<string, Func<World>> All = new Dictionary<string, Func<World>>
    {
        // For building.
        ["pitch-bare"] = SmallIsland.Create,
        ["pitch-kills"] = () =>
            Lay(true, (world, root) => world.Create(WorldObjectType.KillLimit, root, new(0, 30, 0), data: new() { { "killLimit", 1 } })),
        ["pitch-stars"] = () => Lay(false, (world, root) =>
        {
            for (int x = -8; x <= 8; x += 8)
                world.Create(WorldObjectType.CollectibleItem, root, new(x, Ground + 1, 12));
        }),
        ["pitch-flag"] = () => Lay(true, (world, root) => world.Create(WorldObjectType.Flag, root, new(0, Ground, 12))),
        // The best run wins when the time is up.
        ["pitch-runs"] = () => Lay(false, (world, root) =>
        {
            world.Create(WorldObjectType.TimeAttackFlag, root, new(0, Ground, 12));
            world.Create(WorldObjectType.RoundCube, root, new(0, 30, 0), data: new() { { "interval", 30 } });
        }),
        // Usually ends by time, because it is too short for the required kills.
        ["pitch-time"] = () => Lay(true, (world, root) =>
        {
            world.Create(WorldObjectType.KillLimit, root, new(0, 30, 0), data: new() { { "killLimit", 5 } });
            world.Create(WorldObjectType.RoundCube, root, new(0, 30, 0), data: new() { { "interval", 30 } });
        }),
        ["pitch-oculi"] = () => Lay(false, (world, root) =>
        {
            world.Create(WorldObjectType.OculusKillLimit, root, new(0, 30, 0), data: new() { { "killLimit", 1 } });
            var oculus = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.AdvancedGhost), root, new(0, Ground + 3, 16),
                part => ItemModels.Of(world, part));
            oculus.Data!["Radius"] = 5f;
            world.Create(WorldObjectType.PickupItemSpawner, root, new(0, Ground + 1, 0),
                data: new() { { "itemType", (int)AvatarItemType.CenterGun }, { "variantId", 0 } });
        }),
        // A lid covers the star until a player delivers the crown.
        ["pitch-crown"] = () => Lay(false, (world, root) =>
        {
            world.Create(WorldObjectType.CollectibleItem, root, new(0, Ground + 1, -12));
            var lid = world.CreateModel(WorldObjectType.CubeModel, root, new(0, Ground + 1, -12), Showroom.Block(world, 9));
            var quest = world.CreateWithParts(ObjectKinds.Of(WorldObjectType.CollectTheItem), root, new(0, Ground, 12),
                part => ItemModels.Of(world, part));
            world.PartOf(quest, "CollectTheItemCollectable").Position = new(-8, 1, 0);
            var place = world.PartOf(quest, "CollectTheItemDropOff");
            place.Position = new(8, 0, 0);
            Blueprints.Settings(place.Data)!["doOnce"] = true;
            SellBoosters(world);
            // For players who want to fly or to be armed.
            StandardItems.Of(QBWorldObjectDocumentationType.SmallJetpack).Build(world).Position = new(-8, Ground, 2);
            StandardItems.Of(QBWorldObjectDocumentationType.Hovercraft).Build(world).Position = new(8, Ground + 1, 2);
            world.Create(WorldObjectType.PickupItemSpawner, root, new(12, Ground + 1, 2),
                data: new() { { "itemType", (int)AvatarItemType.CenterGun }, { "variantId", 0 } });
            var (memory, negate, toggle) = (Put(WorldObjectType.ToggleBox, 0), Put(WorldObjectType.Negate, 2),
                Put(WorldObjectType.ModelToggle, 4));
            world.AddLink(place.Id, memory.Id);
            world.AddLink(memory.Id, negate.Id);
            world.AddLink(negate.Id, toggle.Id);
            world.AddObjectLink(toggle.Id, lid.Id);

            WorldObjectNode Put(WorldObjectType type, int x) => world.Create(type, root, new(x, 30, 0));
        }),
        // The ten crystals on the right unlock the first tier, ten more the second, and all of them the third. Each tier has its own class
        // and lever.
        ["pitch-tiers"] = () => Lay(false, (world, root) =>
        {
            for (int i = 0; i < 40; i++)
            {
                var (sin, cos) = MathF.SinCos(i % 10 * MathF.Tau / 10);
                world.Create(WorldObjectType.GamePoint, root, new(i / 10 * 5 - 7.5f + cos, Ground + 1, 12 + sin));
            }
            for (int tier = 1; tier <= 3; tier++)
            {
                var lever = world.Create(WorldObjectType.UseLever, root, new(tier * 5 - 10, Ground, -8),
                    data: ObjectKinds.Of(WorldObjectType.UseLever).NewData(("RequiredRank", tier)));
                world.AddLink(lever.Id, world.Create(WorldObjectType.PointLight, root, new(tier * 5 - 10, Ground + 3, -10)).Id);
                RoleBodies.CreateRole(world, new(tier * 5 - 10, Ground, -14), Quaternion.Identity, QBTeam.None, body: tier + 1,
                    (GamePassTier)tier, (AvatarAttributeSettingType.SuperSpeed, 100 + 30 * tier));
            }
            // Boosters, a weapon, a coin, and lava that takes health.
            SellBoosters(world);
            world.Create(WorldObjectType.PickupItemSpawner, root, new(-8, Ground + 1, 0),
                data: new() { { "itemType", (int)AvatarItemType.CenterGun }, { "variantId", 0 } });
            world.Create(WorldObjectType.GameCoin, root, new(-8, Ground + 1, 4));
            world.CreateModel(WorldObjectType.CubeModel, root, new(10, Ground, 0), Showroom.Block(world, 25, Lava));
        }),
        // Twenty thousand objects, as many as large worlds have, to see how long joining takes and whether the game stays responsive.
        ["pitch-large"] = () => Lay(false, (world, root) =>
        {
            WorldObjectType[] kinds = [WorldObjectType.ToggleBox, WorldObjectType.PointLight, WorldObjectType.PressurePlate,
                WorldObjectType.TextMsg];
            var blocks = Enumerable.Range(0, 50).Select(number => Showroom.Block(world, 1 + number)).ToArray();
            for (int place = 0; place < 2000; place++)
            {
                int group = world.Create(WorldObjectType.Group, root, new(place % 40 * 6 - 120, Ground + 20, place / 40 * 12 - 300)).Id;
                for (int i = 1; i < 10; i++)
                {
                    var within = new Vector3(0, 0, i);
                    if (i % 2 == 0)
                        world.Create(kinds[(place + i / 2) % kinds.Length], group, within);
                    else
                        world.CreateModel(WorldObjectType.CubeModel, group, within, blocks[(place + i) % blocks.Length]);
                }
            }
        }),
    };

    static void SellBoosters(World world) => world.SetData(world.FindOrCreate(WorldObjectType.GameOptionsDataObject),
        GameBoosterPrototypeSettingsManager.GetDefaultSettingsSubSet([GameBoosterSettingType.Speed, GameBoosterSettingType.Health]));

    static World Lay(bool hasTeams, Action<World, int> add)
    {
        var world = SmallIsland.Create();
        if (!hasTeams)
            world.Remove(world.Objects.First(start => start.WorldObjectType == WorldObjectType.SpawnPointRed));
        add(world, world.Root.Id);
        return world;
    }
}
