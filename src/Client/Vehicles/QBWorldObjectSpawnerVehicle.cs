using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Vehicles;

/// <summary>A parked vehicle. Players who use it get a copy and drive off in it.</summary>
[Kind(WorldObjectType.WorldObjectSpawnerVehicle)]
public sealed class QBWorldObjectSpawnerVehicle : QBWorldObjectSpawner, IUpdatecontrollerSubscriberUpdate
{
    const float LabelHeight = 3.5f, CullingRadius = 2.5f, AuraShare = 0.9f;
    const int CullingBand = 2;

    /// <summary>Distance in meters at which a copy and its camera are far enough away.</summary>
    const float LeftDistance = 12;

    QBVehicleBase? vehicle;
    CullingSubscriberDynamic? cullingSubscriber;
    ParticleSystem groundAura = null!;

    /// <summary>
    /// A copy that is still at the spawner. The grayed-out vehicle stays hidden meanwhile, because the two would overlap. Builders always
    /// see it, because they may be working on it.
    /// </summary>
    QBWorldObjectClient? leaving;

    public QBWorldObjectSpawnerVehicle(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        PreviewLayerMask |= LayerFlags.Player;

    public override QBWorldObjectDocumentationType DocumentationType => vehicle?.DocumentationType ?? base.DocumentationType;

    public override void Initialize()
    {
        base.Initialize();
        vehicle = QBGameControllerBase.WOCM.GetWorldObjectClient(SpawnWorldObjectID) as QBVehicleBase;
        if (vehicle is null)
        {
            // Older servers still have a vehicle that clients no longer support.
            Log.Warning($"{this} contains no vehicle");
            return;
        }
        vehicle.Seats.EnterVehicleDisabled = true;
        InteractionFlags |= vehicle.InteractionFlags | InteractionFlags.DirectlySelectable | InteractionFlags.CanUseGameCoins
            | InteractionFlags.CanUseLevel;
        SpawnerObject.GreyOut.PickupObject = vehicle.SceneObject;
        SpawnerObject.GreyOut.Prepare();
        var ground = TemplatePool.Instance.ParticleFX_GroundAura.Copy(SceneObject);
        ground.Transform.LocalPosition =
            vehicle.Position - new Vector3(0, AuraShare * vehicle.GetLocalBounds(BoundsContext.Insert).Extents.Y, 0);
        groundAura = ground.GetBelow<ParticleSystem>()!;
        cullingSubscriber = new(CullingRadius, CullingBand, ground, vehicle.Visualization.Object);
        var root = SpawnerObject.UseInteractorRotator;
        Begin(LabelHeight, new GameCoinLogic { Root = root, HasUseWhenFree = true },
            new LevelBasedUseRequirement { Root = root, HasUseWhenFree = true },
            new GameRankRequirement(this) { Root = root });
    }

    /// <summary>Called when an avatar has taken a seat in a copy.</summary>
    /// <param name="takeTime">In milliseconds of the server's clock.</param>
    public void Take(int takeTime, QBWorldObjectClient copy)
    {
        Take(takeTime);
        if (leaving is null)
            UpdateController.AddUpdateObject(this);
        leaving = copy;
        vehicle!.SceneObject.ActiveSelf = !QBGameControllerBase.IsPlaying;
    }

    /// <summary>Shows builders which vehicle the spawner holds.</summary>
    public override void Select(Color color)
    {
        if (vehicle is null)
            base.Select(color);
        else
            vehicle.Select(color);
    }

    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (SpawnState == SpawnState.Taken)
            SpawnerObject.GreyOut.GreyIn();
        return vehicle?.OnEnterObject(editor) ?? base.OnEnterObject(editor);
    }

    protected override Vector3 GridSize => new(Scale.X, 2, Scale.Z);

    /// <summary>Spawners with a price don't count as the same item.</summary>
    public override bool CompareWithPavuroPackage(QBWorldObjectClient wo, PavuroPackageClient package, ref int insertedByProfileID)
    {
        string[] prices = ["gameCoinAmount", "starAmount", "levelAmount", "RequiredRank"];
        return wo is QBWorldObjectSpawnerVehicle { vehicle: { } other } && !prices.Any(Data!.ContainsKey)
            && vehicle?.CompareWithPavuroPackage(other, package, ref insertedByProfileID) == true;
    }

    public override void ShowWhole(Action look)
    {
        if (vehicle?.Visualization.Object is not { } model)
        {
            base.ShowWhole(look);
            return;
        }
        bool wasAwake = model.ActiveSelf;
        model.ActiveSelf = true;
        base.ShowWhole(look);
        model.ActiveSelf = wasAwake;
    }

    public override void Destroy()
    {
        cullingSubscriber?.Destroy();
        if (leaving is not null)
            UpdateController.RemoveUpdateObject(this);
        base.Destroy();
    }

    /// <summary>Waits until the copy has left or the next one is available.</summary>
    void IUpdatecontrollerSubscriberUpdate.UpdateControllerUpdate()
    {
        if (SpawnState == SpawnState.Taken && QBGameControllerBase.IsPlaying && QBGameControllerBase.WOCM.Contains(leaving!.Id)
            && Vector3.Distance(leaving.WorldPosition, WorldPosition) < LeftDistance)
            return;
        leaving = null;
        vehicle!.SceneObject.ActiveSelf = true;
        UpdateController.RemoveUpdateObject(this);
    }

    protected override void OnSpawnStateChange(SpawnState spawnState)
    {
        bool isTaken = spawnState == SpawnState.Taken;
        groundAura.Emits = !isTaken;
        if (isTaken && QBGameControllerBase.IsPlaying)
            SpawnerObject.GreyOut.GreyOut();
        else
            SpawnerObject.GreyOut.GreyIn();
    }

    protected override bool CheckCanUse(int user) =>
        SpawnState == SpawnState.Listening && !VehicleSeatManager.IsRefused(user, AvatarModifierEffect.DisableVehicles)
        && !VehicleSeatManager.IsRefused(user, AvatarModifierEffect.DisablePickups);

    protected override bool Use(int user) =>
        SpawnState == SpawnState.Listening && vehicle?.Seats.DriverSeat.OrNull() is { } seat
            && QBGameControllerBase.Game.PlayerVehicles.SpawnVehicleWithDriver(Id, user, seat, onRejected: UseInteractor!.ReturnUseCost);
}
