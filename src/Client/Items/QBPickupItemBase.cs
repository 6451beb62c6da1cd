using Pavuro.Client.Avatars;
using Pavuro.Client.Logic;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>
/// An item to pick up in the world. Avatars that come near take it automatically. If they hold another weapon or the item has a price, they
/// have to press the button. The server decides when the item is taken and when it respawns.
/// </summary>
[Kind(WorldObjectType.PickupItemSpawner)]
public class QBPickupItemBase : QBLogicObject, IPickupStateHandler, IUpdatecontrollerSubscriberUpdate
{
    const float CullingRadius = 2, DegreesPerSecond = 68;

    readonly QBPickupItemBaseObject baseObject;
    readonly UseInteractor useInteractor;

    /// <summary>Ids of the objects in the trigger volume, in the order of arrival.</summary>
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

    /// <summary>False as soon as the local player takes the item or the server reports that it was taken.</summary>
    public bool CanPickUp { get; private set; } = true;

    public AvatarItemType Type => (AvatarItemType)GetSetting<int>("itemType");

    public int VariantID => GetSetting<int>("variantId");

    /// <summary>Special settings of the item; null for a normal one.</summary>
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
            QBGameControllerBase.LocalPlayerOrNull?.BoostController.AllowBoost(BoostType.AmmoIntMultiplier, allowed: true);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        SceneObject.Find("Cube").OrNull()?.SetActive(false);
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

    /// <summary>Automatically picks up the item as soon as that is possible.</summary>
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

    /// <summary>The object is only updated while an avatar is near, because worlds contain many of them.</summary>
    void OnEnter(int instigator)
    {
        if (instigatorsInTrigger.Count == 0)
            UpdateController.AddUpdateObject(this);
        instigatorsInTrigger.Add(instigator);
        // In the next frame, fast players on slow computers would be too far away.
        if (CanPickUp && ShouldDoAutoPickup(instigator))
            DoPickup(instigator);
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
    /// Players must not lose their weapon or pay without confirming it. Items that require a level are only taken automatically by players
    /// that hold the same item. Vehicles exchange their weapon automatically, but keep an object to deliver.
    /// </summary>
    bool ShouldDoAutoPickup(int instigator)
    {
        var holder = FindOwner(instigator) is { } owner ? QBPickupOwner.Of(owner.SceneObject) : null;
        var held = Item.Effect is null ? holder.OrNull()?.CurrentItem.OrNull()?.Type : null;
        if (holder is VehiclePickupOwner && held != AvatarItemType.CollectTheItemCollectable)
            held = null;
        bool isSame = held == Type, isOther = held is not (null or AvatarItemType.Hand) && !isSame;
        var result = useInteractor.EvaluateRequirementsUsability();
        if (!isOther && (result & (UseGUIResult.CanAfford | UseGUIResult.CannotAfford)) == 0)
            return true;
        return isSame && (result & UseGUIResult.CannotAfford) == 0
            && (useInteractor.GetGUIShowOptions() & ShowUseOption.UsingGameCoins) == 0;
    }

    bool CheckCanUse(int user) => CanPickUp && FindOwner(user) is { } owner && owner.SceneObject.Get<QBInteractableBase>() is { } body
        && !body.HasModifierEffect(AvatarModifierEffect.DisablePickups) && !body.HasModifierEffect(AvatarModifierEffect.DisableWeapons)
        && owner.SceneObject.Get<QBEquipable>()?.CanEquip(Type) != false && !ShouldDoAutoPickup(owner.Id);

    bool DoPickup(int instigator)
    {
        var taker = QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject;
        // Players who choose a team or class have just put away their weapon, but they can't take another one now.
        if (!QBGameControllerBase.LocalPlayer.IsAlive)
            return false;
        // The server already expects the avatar of the player's next class, and doesn't answer this one.
        if (QBAvatarLocal.IsEnteringVehicle || QBGameControllerBase.LocalPlayer.PlayAvatar is { IsSuspended: true }
            || taker.OrNull()?.Get<QBInteractableBase>()?.HasModifierEffect(AvatarModifierEffect.DisablePickups) != false
            || taker!.Get<QBEquipable>() is not { } hands || !hands.CanEquip(Type))
            return false;
        // The server only gives the item to avatars that are near, and players can only hold items that it has given them.
        (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(instigator) as QBNetworkReporter)?.ReportNow();
        QBGameControllerBase.OperationRequests.TriggerBoxEnter(Id, instigator);
        CanPickUp = false;
        return hands.Equip(Type, ItemData, VariantID, Id);
    }

    /// <summary>Called when the server hasn't given the item to the local player.</summary>
    internal void OnRejected() => useInteractor.ReturnUseCost();

    /// <summary>
    /// Returns the outermost object of the local player that contains this one: the vehicle in which the avatar sits, or the object itself.
    /// </summary>
    static QBWorldObjectClient? FindOwner(int id) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(QBGameControllerBase.WOCM.GetWoIDWithLocalOwnerHighestInHierarchy(id));
}

/// <summary>The parts of an item to pick up in the world.</summary>
public sealed class QBPickupItemBaseObject : ObjectTemplate
{
    /// <summary>The item that it gives.</summary>
    public AvatarItemType Item { get; set; }

    public required TriggerBoxEvents TriggerBoxEvents { get; set; }

    public required AudioSource AudioSource { get; set; }

    public required GreyOutObjectScript PickupItem { get; set; }

    public required SceneObject UseInteractionRotator { get; set; }
}

/// <summary>A cube gun to pick up in the world.</summary>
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

    /// <summary>Shows the material of the cubes that the gun will shoot.</summary>
    void ShowMaterial()
    {
        if (ItemData?.GetValueOrDefault("material") is byte material)
            SceneObject.GetBelow<CubeBullet>(includeInactive: true)?.SetCubeMaterial(material);
    }
}
