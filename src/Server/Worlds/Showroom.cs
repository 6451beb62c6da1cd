using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// A world with one new thing of each kind, in rows to walk past. Whoever teaches a kind something new tries it here.
/// </summary>
public static class Showroom
{
    const float BetweenThings = 5, BetweenRows = 16;

    const float TerrainScale = 4, Ground = TerrainScale / 2;
    const byte Stone = 32, Wood = 53;

    /// <summary>What nobody sees, but every game may have.</summary>
    static readonly WorldObjectType[] unseen =
        [WorldObjectType.GamePassProgressionDataObject, WorldObjectType.GameOptionsDataObject, WorldObjectType.Theme];

    static readonly WorldObjectType[][] rows =
    [
        [
            WorldObjectType.SpawnPointBlue, WorldObjectType.SpawnPointRed, WorldObjectType.SpawnPointGreen, WorldObjectType.SpawnPointYellow,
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
            WorldObjectType.Explosives, WorldObjectType.WindTurbine, WorldObjectType.GravityCube, WorldObjectType.Teleporter,
            WorldObjectType.Skybox, WorldObjectType.CubeModel,
        ],
        [
            WorldObjectType.Flag, WorldObjectType.Goal, WorldObjectType.CheckPoint, WorldObjectType.TimeAttackFlag, WorldObjectType.RoundCube,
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
            WorldObjectType.Blueprint,
        ],
    ];

    public static World Create()
    {
        var world = new World();
        int root = world.Root.Id;
        var floor = new Dictionary<IntVector, CubeCell>();
        for (int x = -5; x <= 5; x++)
            for (int z = -4; z <= rows.Length * BetweenRows / TerrainScale + 1; z++)
                floor[new(x, 0, z)] = new(Stone);
        world.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, root, Vector3.Zero, world.CreatePrototype(floor, TerrainScale));
        world.CreateModel(WorldObjectType.CubeModelTerrainFineGrained, root, new(-1.5f), world.CreatePrototype([], 1));
        world.Create(WorldObjectType.WaterPlane, root, Vector3.Zero);
        foreach (var kind in unseen)
            world.Create(kind, root, Vector3.Zero);

        var plate = new Dictionary<IntVector, CubeCell>();
        for (int x = -1; x <= 1; x++)
            for (int z = -1; z <= 1; z++)
                plate[new(x, 0, z)] = new(Wood);
        var model = world.CreatePrototype(plate, 1);
        for (int row = 0; row < rows.Length; row++)
            for (int i = 0; i < rows[row].Length; i++)
                Place(world, rows[row][i], new((i - 3) * BetweenThings, Ground, row * BetweenRows), model);
        return world;
    }

    static void Place(World world, WorldObjectType kind, Vector3 place, Prototype model)
    {
        // Who starts here looks at the things, and their fronts at him.
        var rotation = ObjectKinds.Of(kind).Team is not (null or QBTeam.None) ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        place.Y += ObjectKinds.Of(kind).Height;
        switch (kind)
        {
            case WorldObjectType.CubeModel:
                world.CreateModel(kind, world.Root.Id, place, model, rotation);
                break;
            case WorldObjectType.Blueprint:
                MovingPlatform.Create(world, model, place, height: 4, speed: 2);
                break;
            default:
                world.Create(kind, world.Root.Id, place, rotation);
                break;
        }
    }
}
