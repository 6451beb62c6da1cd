using Pavuro.Client.Avatar;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Vehicles;

/// <summary>Holds a vehicle of which players get copies, one after the other.</summary>
[Kind(WorldObjectType.WorldObjectSpawnerVehicle)]
public sealed class QBWorldObjectSpawnerVehicle : QBBlueprintBase, IUpdatecontrollerSubscriberUpdate
{
    const string TemplatePart = "spawnWorldObjectID", UseTime = "UseTime";
    const float LabelHeight = 3.5f, CullingRadius = 2.5f, AuraShare = 0.9f;
    const int CullingBand = 2;

    readonly SpawnerObject spawnerObject;
    QBVehicleBase? vehicle;
    UseInteractor? useInteractor;
    CullingSubscriberDynamic? cullingSubscriber;
    ParticleSystem aura = null!;
    int takenTime;
    bool? isTaken;

    public QBWorldObjectSpawnerVehicle(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        spawnerObject = (SpawnerObject)Component!;
        PreviewLayerMask |= LayerFlags.Player;
    }

    /// <summary>The vehicle that is copied; -1 for none.</summary>
    public int SpawnWorldObjectID => vehicle?.Id ?? -1;

    public override QBWorldObjectDocumentationType DocumentationType => vehicle?.DocumentationType ?? base.DocumentationType;

    /// <summary>Milliseconds after which the next player gets one.</summary>
    int RespawnInterval => Data!.GetDataValue<int>("RespawnInterval");

    public override void Initialize()
    {
        base.Initialize();
        if (ChildIds.ContainsKey(TemplatePart))
            vehicle = GetChild(TemplatePart) as QBVehicleBase;
        if (vehicle is null)
        {
            Log.Error($"{this} holds no vehicle.");
            return;
        }
        vehicle.Seats.EnterVehicleDisabled = true;
        takenTime = RunTimeData.GetDataValue<int>(UseTime);
        InteractionFlags |= vehicle.InteractionFlags | InteractionFlags.DirectlySelectable | InteractionFlags.CanUseGameCoins | InteractionFlags.CanUseLevel;
        var root = spawnerObject.UseInteractorRotator;
        useInteractor = new(this, root, spawnerObject.TriggerBoxEvents, Use, LabelHeight)
        {
            ResetsOthers = true,
            CheckCanUse = user => !IsTaken && !VehicleSeatManager.IsRefused(user, AvatarModifierEffect.DisableVehicles)
                && !VehicleSeatManager.IsRefused(user, AvatarModifierEffect.DisablePickups),
            Requirements =
            {
                new GameCoinLogic { Root = root, HasUseWhenFree = true }, new LevelBasedUseRequirement { Root = root, HasUseWhenFree = true },
                new GameRankRequirement(this) { Root = root },
            },
        };
        useInteractor.UpdateData();
        spawnerObject.GreyOut.PickupObject = vehicle.SceneObject;
        var ground = TemplatePool.Instance.ParticleFX_GroundAura.Copy(SceneObject);
        ground.Transform.LocalPosition = vehicle.Position - new Vector3(0, AuraShare * vehicle.GetLocalBounds(BoundsContext.BoxVisualization).Extents.Y, 0);
        aura = ground.GetBelow<ParticleSystem>()!;
        cullingSubscriber = new(CullingRadius, CullingBand, ground, vehicle.Visualization.Object);
        UpdateController.AddUpdateObject(this);
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        useInteractor?.UpdateData();
    }

    /// <summary>Somebody got a copy.</summary>
    /// <param name="takeTime">In ms of the server's clock.</param>
    public void Take(int takeTime)
    {
        RunTimeData[UseTime] = takeTime;
        takenTime = takeTime;
    }

    void IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate()
    {
        if (isTaken == IsTaken)
            return;
        isTaken = IsTaken;
        aura.Emits = !IsTaken;
        if (!IsTaken)
            spawnerObject.GreyOut.GreyIn();
        else if (QBGameControllerBase.IsPlaying)
            spawnerObject.GreyOut.GreyOut();
    }

    /// <summary>Builders see which vehicle it is.</summary>
    public override void Select(Color color)
    {
        if (vehicle is null)
            base.Select(color);
        else
            vehicle.Select(color);
    }

    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (isTaken == true)
            spawnerObject.GreyOut.GreyIn();
        return vehicle?.OnEnterObject(editor) ?? base.OnEnterObject(editor);
    }

    public override Vector3 GetClosestGridPoint(float gridSize, Vector3 position) =>
        SharedCubeFunctions.GetClosestGridPoint(position, WorldRotation, gridSize, new(Scale.X, 2, Scale.Z));

    /// <summary>One with a price isn't what the package holds.</summary>
    public override bool CompareWithPavuroPackage(QBWorldObjectClient wo, PavuroPackageClient package, ref int insertedByProfileID)
    {
        string[] prices = ["gameCoinAmount", "starAmount", "levelAmount", "RequiredRank"];
        return wo is QBWorldObjectSpawnerVehicle { vehicle: { } other } && !prices.Any(Data!.ContainsKey)
            && vehicle?.CompareWithPavuroPackage(other, package, ref insertedByProfileID) == true;
    }

    public override void Destroy()
    {
        UpdateController.RemoveUpdateObject(this);
        useInteractor?.Destroy();
        cullingSubscriber?.Destroy();
        base.Destroy();
    }

    bool IsTaken => takenTime != 0 && unchecked(QBNetworkGame.ServerTimeInMilliSeconds - takenTime) <= RespawnInterval;

    bool Use(int user) => !IsTaken && vehicle?.Seats.DriverSeat.OrNone() is { } seat && QBGameControllerBase.Game.PlayerController.SpawnVehicleWithDriver(Id, user, seat);
}

/// <summary>The parts of the place where a vehicle waits.</summary>
public sealed class SpawnerObject : ObjectTemplate
{
    public SceneObject UseInteractorRotator { get; set; } = null!;

    /// <summary>Who stands in it can have a vehicle.</summary>
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    /// <summary>Of the vehicle, until there is another.</summary>
    public GreyOutObjectScript GreyOut { get; set; } = null!;
}
