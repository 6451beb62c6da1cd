using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal while somebody stands on it. One that costs something is used with the button.</summary>
[Kind(WorldObjectType.PressurePlate)]
public sealed class QBPressurePlate : QBLogicObject, IIsLogicObjectFiringEventHandler
{
    const float CullingRadius = 2;

    readonly QBPressurePlateObject plateObject;
    readonly UseInteractor useInteractor;

    /// <summary>The player at this machine has stepped on it. Until the server says otherwise it stays down.</summary>
    bool localIsDown;

    public QBPressurePlate(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        plateObject = (QBPressurePlateObject)Component!;
        var (volume, root) = (plateObject.TriggerBoxEvents, plateObject.UseInteractionRotator);
        volume.TriggerEnter += OnEnter;
        volume.TriggerExit += OnExit;
        useInteractor = new(this, root, volume, DoEnter)
        {
            Requirements =
            {
                new GameCoinLogic { Root = root }, new LevelBasedUseRequirement { Root = root }, new StarRequirement { Root = root },
                new GameRankRequirement(this) { Root = root }, new TeamRequirement(plateObject.TintObject),
            },
        };
    }

    public override Vector3 OutputConnectorOffset => new(2, 0.25f, 0);

    bool IsHidden => GetSetting<bool>("hide");

    public override void Initialize()
    {
        base.Initialize();
        OnDataUpdate();
        if (!IsHidden || QBGameControllerBase.EditModeUI is not null)
            SetupCulling(plateObject.PlateLogicModel, CullingRadius);
        UpdatePlate();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        useInteractor.UpdateData();
        foreach (var renderer in plateObject.MeshRenderers)
            renderer.Enabled = !IsHidden;
    }

    public override void Destroy()
    {
        plateObject.TriggerBoxEvents.OrNone()?.TriggerEnter -= OnEnter;
        plateObject.TriggerBoxEvents.OrNone()?.TriggerExit -= OnExit;
        useInteractor.Destroy();
        base.Destroy();
    }

    public override Vector3 GetClosestGridPoint(float gridSize, Vector3 position) =>
        SharedCubeFunctions.GetClosestGridPoint(position, WorldRotation, gridSize, new(2));

    public void OnIsFiringChanged(bool isFiring)
    {
        localIsDown &= isFiring;
        UpdatePlate();
    }

    void OnEnter(int instigator)
    {
        if (!useInteractor.NeedsButton)
            DoEnter(instigator);
    }

    void OnExit(int instigator) => QBGameControllerBase.OperationRequests.TriggerBoxExit(Id, instigator);

    bool DoEnter(int instigator)
    {
        QBGameControllerBase.OperationRequests.TriggerBoxEnter(Id, instigator);
        localIsDown = true;
        UpdatePlate();
        return true;
    }

    void UpdatePlate() => plateObject.PlateModel.IsDown = localIsDown || Logic is PlayerInputLogic { IsFiring: true };
}
