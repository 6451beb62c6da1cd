using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Outputs a signal while a player stands on it. If it has a price or requirements, players must press the use button.</summary>
[Kind(WorldObjectType.PressurePlate)]
public sealed class QBPressurePlate : PlayerInputObject
{
    const float CullingRadius = 2;

    readonly QBPressurePlateObject plateObject;
    readonly UseInteractor useInteractor;

    /// <summary>The local player has stepped on it. It stays down until the server releases it.</summary>
    bool localIsDown;

    /// <summary>The local player's object on it, which has paid for that if it has a price.</summary>
    int? localVisitor;

    public QBPressurePlate(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        plateObject = (QBPressurePlateObject)Component!;
        var (volume, root) = (plateObject.TriggerBoxEvents, plateObject.UseInteractionRotator);
        volume.TriggerEnter += OnEnter;
        volume.TriggerExit += OnExit;
        useInteractor = new(this, root, volume, DoEnter)
        {
            CheckCanUse = user => user != localVisitor,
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
        SetPlayed(SessionState.IsInPlay);
    }

    public override void Destroy()
    {
        plateObject.TriggerBoxEvents.OrNull()?.TriggerEnter -= OnEnter;
        plateObject.TriggerBoxEvents.OrNull()?.TriggerExit -= OnExit;
        useInteractor.Destroy();
        base.Destroy();
    }

    protected override Vector3 GridSize => new(2);

    public override void OnIsFiringChanged(bool isFiring)
    {
        localIsDown &= isFiring;
        UpdatePlate();
    }

    internal override void OnUseRejected()
    {
        if (localVisitor is not null)
            useInteractor.ReturnUseCost();
        localVisitor = null;
    }

    protected override void SetPlayed(bool isPlayed)
    {
        foreach (var renderer in plateObject.MeshRenderers)
            renderer.Enabled = !IsHidden || !isPlayed && renderer.Object == plateObject.PlateLogicModel;
    }

    void OnEnter(int instigator)
    {
        if (!useInteractor.NeedsButton)
            DoEnter(instigator);
    }

    void OnExit(int instigator)
    {
        localVisitor = null;
        QBGameControllerBase.OperationRequests.TriggerBoxExit(Id, instigator);
    }

    bool DoEnter(int instigator)
    {
        QBGameControllerBase.OperationRequests.TriggerBoxEnter(Id, instigator);
        (localIsDown, localVisitor) = (true, instigator);
        UpdatePlate();
        return true;
    }

    void UpdatePlate() => plateObject.PlateModel.IsDown = localIsDown || IsFiring;
}

public sealed class QBPressurePlateObject : ObjectTemplate
{
    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    /// <summary>The moving plate.</summary>
    public required SlidingPart PlateModel { get; set; }

    public required PressurePlateTintObject TintObject { get; set; }

    /// <summary>The frame around the plate. Builders see it even if the plate is hidden.</summary>
    public required SceneObject PlateLogicModel { get; set; }

    /// <summary>Shows the price and the requirements.</summary>
    public required SceneObject UseInteractionRotator { get; set; }
}

/// <summary>Colors a pressure plate for a team.</summary>
public sealed class PressurePlateTintObject : TintObject
{
    public required MeshRenderer MeshRendererToTint { get; set; }

    public required Texture DefaultTexture { get; set; }

    /// <summary>Better suited for coloring than the default texture.</summary>
    public required Texture TeamTexture { get; set; }

    public override void Tint(Color color)
    {
        MeshRendererToTint.Material.MainTexture = color == Color.White ? DefaultTexture : TeamTexture;
        MeshRendererToTint.Material.Color = color;
    }

    public override void TeamTint(QBTeam team) => Tint(StrongColorOf(team) ?? Color.White);
}
