using Pavuro.Client.Avatar;
using Pavuro.Client.Logic;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// An item that lies in the world to be picked up. Whoever comes near takes it, unless he holds another weapon or it has a price: then he
/// has to press the button. The server says when it is gone, and when it is there again.
/// </summary>
[Kind(WorldObjectType.PickupItemSpawner)]
public class QBPickupItemBase : QBLogicObject, IPickupStateHandler, IUpdatecontrollerSubscriberUpdate
{
    const float CullingRadius = 2, DegreesPerSecond = 68;

    readonly QBPickupItemBaseObject baseObject;
    readonly UseInteractor useInteractor;

    /// <summary>What stands in its volume, in the order in which it came.</summary>
    readonly List<int> instigatorsInTrigger = [];

    public QBPickupItemBase(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        baseObject = (QBPickupItemBaseObject)Component!;
        var (volume, root) = (baseObject.TriggerBoxEvents, baseObject.UseInteractionRotator);
        useInteractor = new(this, root, volume, DoPickup)
        {
            CheckCanUse = CheckCanUse,
            Requirements =
            {
                new GameCoinLogic { Root = root, HasUseWhenFree = true },
                new LevelBasedUseRequirement { Root = root, HasUseWhenFree = true }, new GameRankRequirement(this) { Root = root },
            },
        };
        volume.TriggerEnter += OnEnter;
        volume.TriggerExit += OnExit;
    }

    /// <summary>False from the moment in which this player takes it, or the server says that somebody has.</summary>
    public bool CanPickUp { get; private set; } = true;

    public AvatarItemType Type => (AvatarItemType)GetSetting<int>("itemType");

    public int VariantID => GetSetting<int>("variantId");

    /// <summary>What is special about it; none for an ordinary item.</summary>
    public DataDictionary? ItemData => Data!.GetValueOrDefault("itemData") as DataDictionary;

    public override QBWorldObjectDocumentationType DocumentationType => Item.Documentation;

    protected override SceneObject? Template => TemplatePool.PickupTemplateLUT[Type].Object;

    ItemKind Item => ItemKinds.Of(Type);

    public override void Initialize()
    {
        base.Initialize();
        useInteractor.UpdateData();
        var model = baseObject.PickupItem.PickupObject!;
        model.Add(new RotateLocal { RotationSpeed = DegreesPerSecond });
        SetupCulling(model, CullingRadius);
        if (Item.Effect is null)
            QBGameControllerBase.LocalPlayerOrNone?.BoostController.AllowBoost(BoostType.AmmoIntMultiplier, allowed: true);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        SceneObject.Find("Cube").OrNone()?.SetActive(false);
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        useInteractor.UpdateData();
    }

    public override void Destroy()
    {
        UpdateController.RemoveUpdateObject(this);
        useInteractor.Destroy();
        base.Destroy();
    }

    protected override Vector3 GridSize => new(2);

    public void HandleStateChange(PickupItemState state)
    {
        if (state == PickupItemState.Counting)
            return;
        CanPickUp = state == PickupItemState.Listening;
        baseObject.TriggerBoxEvents.Collider.Enabled = CanPickUp;
        if (CanPickUp)
        {
            baseObject.PickupItem.GreyIn();
            return;
        }
        baseObject.PickupItem.GreyOut();
        if (IsNews)
            baseObject.AudioSource.Play();
    }

    /// <summary>Who need not press the button takes it as soon as he can.</summary>
    public void UpdateControllerUpdate()
    {
        for (int i = instigatorsInTrigger.Count - 1; i >= 0 && CanPickUp; i--)
        {
            int instigator = instigatorsInTrigger[i];
            if (!QBGameControllerBase.WOCM.Contains(instigator))
                Forget(instigator);
            else if (ShouldDoAutoPickup(instigator))
                DoPickup(instigator);
        }
    }

    /// <summary>Takes part in the frames only while somebody is there: many such things lie about.</summary>
    void OnEnter(int instigator)
    {
        if (instigatorsInTrigger.Count == 0)
            UpdateController.AddUpdateObject(this);
        instigatorsInTrigger.Add(instigator);
    }

    void OnExit(int instigator)
    {
        QBGameControllerBase.OperationRequests.TriggerBoxExit(Id, instigator);
        Forget(instigator);
    }

    void Forget(int instigator)
    {
        if (instigatorsInTrigger.Remove(instigator) && instigatorsInTrigger.Count == 0)
            UpdateController.RemoveUpdateObject(this);
    }

    /// <summary>
    /// Nobody loses the weapon that he holds, nor pays, without wanting it. What asks for a level comes by itself only to who holds the
    /// same.
    /// </summary>
    bool ShouldDoAutoPickup(int instigator)
    {
        var held = Item.Effect is null ? FindOwner(instigator)?.SceneObject.Get<AvatarPickupOwner>()?.CurrentItem.OrNone()?.Type : null;
        bool isSame = held == Type, isOther = held is not (null or AvatarItemType.Hand) && !isSame;
        var result = useInteractor.EvaluateRequirementsUsability();
        if (!isOther && (result & (UseGUIResult.CanAfford | UseGUIResult.CannotAfford)) == 0)
            return true;
        return isSame && (result & UseGUIResult.CannotAfford) == 0
            && (useInteractor.GetGUIShowOptions() & ShowUseOption.UsingGameCoins) == 0;
    }

    bool CheckCanUse(int user) => CanPickUp && FindOwner(user) is { } owner && owner.SceneObject.Get<QBInteractableBase>() is { } body
        && !body.HasModifierEffect(AvatarModifierEffect.DisablePickups) && !body.HasModifierEffect(AvatarModifierEffect.DisableWeapons)
        && !ShouldDoAutoPickup(owner.Id);

    bool DoPickup(int instigator)
    {
        var taker = QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject;
        if (QBAvatarLocal.IsEnteringVehicle
            || taker.OrNone()?.Get<QBInteractableBase>()?.HasModifierEffect(AvatarModifierEffect.DisablePickups) != false
            || taker!.Get<QBEquipable>() is not { } hands || !hands.CanEquip(Type))
            return false;
        // The server gives it only to who is there, and nobody holds what it hasn't given him.
        (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(instigator) as QBNetworkReporter)?.ReportNow();
        QBGameControllerBase.OperationRequests.TriggerBoxEnter(Id, instigator);
        CanPickUp = false;
        return hands.Equip(Type, ItemData, VariantID);
    }

    /// <summary>The outermost of the player's own things around one: the vehicle in which his avatar sits, or that itself.</summary>
    static QBWorldObjectClient? FindOwner(int id) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.WOCM.GetWoIDWithLocalOwnerHighestInHierarchy(id));
}

/// <summary>The parts of what lies in the world to be picked up.</summary>
public sealed class QBPickupItemBaseObject : ObjectTemplate
{
    /// <summary>What it gives.</summary>
    public AvatarItemType Item { get; set; }

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required AudioSource AudioSource { get; set; }

    public required GreyOutObjectScript PickupItem { get; set; }

    public required SceneObject UseInteractionRotator { get; set; }
}

/// <summary>A cube gun that lies in the world to be picked up.</summary>
[Kind(WorldObjectType.PickupCubeGun)]
public sealed class QBCubeGun(WorldObjectTable data, WorldObjectMap worldObjects) : QBPickupItemBase(data, worldObjects)
{
    public override QBWorldObjectDocumentationType DocumentationType =>
        VariantID == 0 ? base.DocumentationType : QBWorldObjectDocumentationType.ModelGun;

    public override void Initialize()
    {
        base.Initialize();
        ShowMaterial();
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        ShowMaterial();
    }

    public override void OnDataUpdate()
    {
        base.OnDataUpdate();
        ShowMaterial();
    }

    /// <summary>Of the cubes that it will shoot.</summary>
    void ShowMaterial()
    {
        if (ItemData?.GetValueOrDefault("material") is byte material)
            SceneObject.GetBelow<CubeBullet>(includeInactive: true)?.SetCubeMaterial(material);
    }
}
