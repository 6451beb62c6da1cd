using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Npcs;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.Themes;
using Pavuro.Client.Vehicles;

namespace Pavuro.Client.World;

public sealed partial class PavuroPackageClient
{
    delegate QBWorldObjectClient Builder(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes);

    /// <summary>The class of each kind of world object. Those that depend on more than the kind follow in the factory.</summary>
    static readonly Dictionary<WorldObjectType, Builder> builders = new()
    {
        [WorldObjectType.CubeModel] = (data, worldObjects, prototypes) => new QBCubeModelInstance(data, worldObjects, prototypes),
        [WorldObjectType.CubeModelPrototypeTerrain] = (data, worldObjects, prototypes) => new QBCubeModelPrototypeTerrain(data, worldObjects, prototypes),
        [WorldObjectType.CubeModelTerrainFineGrained] = (data, worldObjects, prototypes) => new QBCubeModelFineGrainedTerrain(data, worldObjects, prototypes),
        [WorldObjectType.PointLight] = (data, worldObjects, _) => new QBPointLight(data, worldObjects),
        [WorldObjectType.TriggerBox] = (data, worldObjects, _) => new QBTriggerBox(data, worldObjects),
        [WorldObjectType.Group] = (data, worldObjects, _) => new QBGroup(data, worldObjects),
        [WorldObjectType.SoundEmitter] = (data, worldObjects, _) => new QBSoundEmitter(data, worldObjects),
        [WorldObjectType.Flag] = (data, worldObjects, _) => new QBFlag(data, worldObjects),
        [WorldObjectType.Battery] = (data, worldObjects, _) => new QBBattery(data, worldObjects),
        [WorldObjectType.ToggleBox] = (data, worldObjects, _) => new QBToggleBox(data, worldObjects),
        [WorldObjectType.Negate] = (data, worldObjects, _) => new QBNegate(data, worldObjects),
        [WorldObjectType.And] = (data, worldObjects, _) => new QBAnd(data, worldObjects),
        [WorldObjectType.Explosives] = (data, worldObjects, _) => new QBExplosives(data, worldObjects),
        [WorldObjectType.TextMsg] = (data, worldObjects, _) => new QBTextMsg(data, worldObjects),
        [WorldObjectType.Fire] = (data, worldObjects, _) => new QBFire(data, worldObjects),
        [WorldObjectType.Smoke] = (data, worldObjects, _) => new QBSmoke(data, worldObjects),
        [WorldObjectType.TimeTrigger] = (data, worldObjects, _) => new QBTimeTrigger(data, worldObjects),
        [WorldObjectType.Teleporter] = (data, worldObjects, _) => new QBTeleporter(data, worldObjects),
        [WorldObjectType.Goal] = (data, worldObjects, _) => new QBGoal(data, worldObjects),
        [WorldObjectType.PressurePlate] = (data, worldObjects, _) => new QBPressurePlate(data, worldObjects),
        [WorldObjectType.PickupItemSpawner] = (data, worldObjects, _) => new QBPickupItemBase(data, worldObjects),
        [WorldObjectType.Skybox] = (data, worldObjects, _) => new QBSkybox(data, worldObjects),
        [WorldObjectType.SpawnPointRed] = (data, worldObjects, _) => new QBSpawnPointRed(data, worldObjects),
        [WorldObjectType.SpawnPointGreen] = (data, worldObjects, _) => new QBSpawnPointGreen(data, worldObjects),
        [WorldObjectType.SpawnPointYellow] = (data, worldObjects, _) => new QBSpawnPointYellow(data, worldObjects),
        [WorldObjectType.SpawnPointBlue] = (data, worldObjects, _) => new QBSpawnPointBlue(data, worldObjects),
        [WorldObjectType.ModelToggle] = (data, worldObjects, _) => new QBObjectEnabler(data, worldObjects),
        [WorldObjectType.WaterPlane] = (data, worldObjects, _) => new QBWaterPlane(data, worldObjects),
        [WorldObjectType.PulseBox] = (data, worldObjects, _) => new QBPulseBox(data, worldObjects),
        [WorldObjectType.RandomBox] = (data, worldObjects, _) => new QBRandomBox(data, worldObjects),
        [WorldObjectType.SentryGun] = (data, worldObjects, _) => new QBSentryGun(data, worldObjects),
        [WorldObjectType.CollectibleItem] = (data, worldObjects, _) => new QBCollectible(data, worldObjects),
        [WorldObjectType.MovingPlatformNode] = (data, worldObjects, _) => new QBMovingPlatformNode(data, worldObjects),
        [WorldObjectType.WaterPlanePreset] = (data, worldObjects, _) => new QBWaterPlanePreset(data, worldObjects),
        [WorldObjectType.LightPreset] = (data, worldObjects, _) => new QBPointLightPreset(data, worldObjects),
        [WorldObjectType.Ghost] = (data, worldObjects, _) => new QBGhostInstance(data, worldObjects),
        [WorldObjectType.PickupCubeGun] = (data, worldObjects, _) => new QBCubeGun(data, worldObjects),
        [WorldObjectType.CheckPoint] = (data, worldObjects, _) => new QBCheckpoint(data, worldObjects),
        [WorldObjectType.HoverCraft] = (data, worldObjects, _) => new QBHoverCraft(data, worldObjects),
        [WorldObjectType.WorldObjectSpawnerVehicle] = (data, worldObjects, _) => new QBWorldObjectSpawnerVehicle(data, worldObjects),
        [WorldObjectType.JetPack] = (data, worldObjects, _) => new QBJetPack(data, worldObjects),
        [WorldObjectType.RoundCube] = (data, worldObjects, _) => new QBRoundCube(data, worldObjects),
        [WorldObjectType.AdvancedGhost] = (data, worldObjects, _) => new QBAdvancedGhost(data, worldObjects),
        [WorldObjectType.HamsterWheel] = (data, worldObjects, _) => new QBHamsterWheel(data, worldObjects),
        [WorldObjectType.KillLimit] = (data, worldObjects, _) => new QBKillLimit(data, worldObjects),
        [WorldObjectType.OculusKillLimit] = (data, worldObjects, _) => new QBOculusKillLimit(data, worldObjects),
        [WorldObjectType.CountingCube] = (data, worldObjects, _) => new QBCountingCube(data, worldObjects),
        [WorldObjectType.GamePoint] = (data, worldObjects, _) => new QBGamePoint(data, worldObjects),
        [WorldObjectType.GamePassProgressionDataObject] = (data, worldObjects, _) => new QBGamePassProgressionDataObject(data, worldObjects),
        [WorldObjectType.AvatarSpawnRoleCreator] = (data, worldObjects, _) => new QBAvatarSpawnRoleCreator(data, worldObjects),
        [WorldObjectType.GameOptionsDataObject] = (data, worldObjects, _) => new QBGameOptionDataObject(data, worldObjects),
        [WorldObjectType.CameraSettings] = (data, worldObjects, _) => new QBCameraSettings(data, worldObjects),
        [WorldObjectType.GravityCube] = (data, worldObjects, _) => new QBGravityCube(data, worldObjects),
        [WorldObjectType.GameCoin] = (data, worldObjects, _) => new QBGameCoin(data, worldObjects),
        [WorldObjectType.GameCoinChest] = (data, worldObjects, _) => new QBGameCoinChest(data, worldObjects),
        [WorldObjectType.Theme] = (data, worldObjects, _) => new ThemeWorldObject(data, worldObjects),
        [WorldObjectType.TeamEditor] = (data, worldObjects, _) => new TeamEditor(data, worldObjects),
        [WorldObjectType.TriggerCube] = (data, worldObjects, _) => new TriggerCube(data, worldObjects),
        [WorldObjectType.CollectTheItemCollectableInstance] = (data, worldObjects, _) => new CollectTheItemCollectableInstance(data, worldObjects),
        [WorldObjectType.ShootableButton] = (data, worldObjects, _) => new ShootableButton(data, worldObjects),
        [WorldObjectType.UseLever] = (data, worldObjects, _) => new UseLever(data, worldObjects),
        [WorldObjectType.CollectTheItemDropOff] = (data, worldObjects, _) => new CollectTheItemDropOff(data, worldObjects),
        [WorldObjectType.CollectTheItemCollectable] = (data, worldObjects, _) => new CollectTheItemCollectable(data, worldObjects),
        [WorldObjectType.CollectTheItem] = (data, worldObjects, _) => new CollectTheItem(data, worldObjects),
        [WorldObjectType.WindTurbine] = (data, worldObjects, _) => new WindTurbine(data, worldObjects),
        [WorldObjectType.GlobalSoundEmitter] = (data, worldObjects, _) => new QBGlobalSoundEmitter(data, worldObjects),
        [WorldObjectType.TimeAttackFlag] = (data, worldObjects, _) => new TimeAttackFlag(data, worldObjects),
        [WorldObjectType.GamePointChest] = (data, worldObjects, _) => new QBGamePointChest(data, worldObjects),
    };

    static readonly Dictionary<BlueprintType, Builder> blueprintBuilders = new()
    {
        [BlueprintType.Movable] = (data, worldObjects, _) => new QBMovable(data, worldObjects),
        [BlueprintType.Body] = (data, worldObjects, _) => new QBBody(data, worldObjects),
        [BlueprintType.Teleporter] = (data, worldObjects, _) => new QBTeleportGroup(data, worldObjects),
        [BlueprintType.SentryGun] = (data, worldObjects, _) => new QBSentryGunBlueprint(data, worldObjects),
        [BlueprintType.MovingPlatform] = (data, worldObjects, _) => new QBMovingPlatform(data, worldObjects),
        [BlueprintType.MovingPlatformGroup] = (data, worldObjects, _) => new QBMovingPlatformGroup(data, worldObjects),
        [BlueprintType.Rotator] = (data, worldObjects, _) => new QBRotator(data, worldObjects),
        [BlueprintType.Ghost] = (data, worldObjects, _) => new QBGhostInstance(data, worldObjects),
    };

    /// <summary>
    /// Builds a world object from its record. It joins its group, which has to be among the world objects, and is not registered yet.
    /// Null for a kind that this client doesn't know.
    /// </summary>
    public static QBWorldObjectClient? WorldObjectFactory(WorldObjectTable data, WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var type = (WorldObjectType)data[(byte)WorldObjectDataParameters.WorldObjectType]!;
        switch (type)
        {
            case WorldObjectType.PlayModeAvatar:
                return GetOwner(data) switch
                {
                    int owner when owner == LocalActorNr => new QBAvatarLocal(data, worldObjects),
                    -1 => new QBPreviewAvatar(data, worldObjects),
                    _ => new QBAvatarRemote(data, worldObjects),
                };
            case WorldObjectType.BuildModeAvatar:
                return GetOwner(data) == LocalActorNr ? new QBBuildModeAvatarLocal(data, worldObjects) : new QBBuildModeAvatarRemote(data, worldObjects);
            case WorldObjectType.SpawnPoint:
                Log.Error("Attempt to create abstract SpawnPoint. Is Server up-to-date? return ing blue spawn-point");
                return new QBSpawnPointBlue(data, worldObjects);
            case WorldObjectType.Blueprint:
                var kind = GetBlueprintType((DataDictionary)data[(byte)WorldObjectDataParameters.Data]!);
                if (blueprintBuilders.TryGetValue(kind, out var blueprintBuilder))
                    return blueprintBuilder(data, worldObjects, prototypes);
                Log.Error($"WOCM trying to create unknown blueprint: {kind}");
                return null;
            default:
                if (builders.TryGetValue(type, out var builder))
                    return builder(data, worldObjects, prototypes);
                Log.Error($"WOCM trying to create unknown type: {type}");
                return null;
        }
    }

    static int? LocalActorNr => QBGameControllerBase.LocalPlayer?.ActorNr;

    /// <summary>A figure of which nobody says whose it is counts as another player's.</summary>
    static int GetOwner(WorldObjectTable data)
    {
        if (data.TryGetValue((byte)WorldObjectDataParameters.OwnerActorNumber, out object? owner))
            return (int)owner!;
        Log.Warning($"A figure without an owner: {string.Join(", ", data)}");
        return 0;
    }

    static BlueprintType GetBlueprintType(DataDictionary data) =>
        (BlueprintType)data.GetDataValue<DataDictionary>("BlueprintData").GetDataValue<byte>(nameof(BlueprintData.ClientSideType));
}
