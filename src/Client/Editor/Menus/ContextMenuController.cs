using Pavuro.Client.Flow;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Opens the menus of things and links, and does what their entries say.</summary>
public sealed class ContextMenuController : Component
{
    /// <summary>From the top down. Only what can be done with a thing is offered.</summary>
    static readonly Entry[] entries =
    [
        new(TM.N_("Stars"), InteractionFlags.CanUseStars,
            (menus, wo) => menus.Settings.CreateSettingsDialog(wo.Id, UseRequirementType.Star)),
        new(TM.N_("Team"), InteractionFlags.CanUseTeam, (menus, wo) => menus.Settings.CreateSettingsDialog(wo.Id, UseRequirementType.Team)),
        new(TM.N_("Game Coins"), InteractionFlags.CanUseGameCoins,
            (menus, wo) => menus.Settings.CreateSettingsDialog(wo.Id, UseRequirementType.GameCoin)),
        new(TM.N_("Levels"), InteractionFlags.CanUseLevel,
            (menus, wo) => menus.Settings.CreateSettingsDialog(wo.Id, UseRequirementType.Level)),
        new(TM.N_("Game Tier"), InteractionFlags.CanUseGameRank,
            (menus, wo) => menus.Settings.CreateSettingsDialog(wo.Id, UseRequirementType.GameRank), If: HasTiers),
        new(TM.N_("Settings"), InteractionFlags.HasSettings, (menus, wo) => menus.Settings.CreateSettingsDialog(wo.Id)),
        new(TM.N_("Sounds"), InteractionFlags.Sounds, (menus, wo) => menus.Settings.CreateSoundsInventory(wo.Id)),
        new(TM.N_("Global Sounds"), InteractionFlags.GlobalSounds, (menus, wo) => menus.Settings.CreateSoundsInventory(wo.Id)),
        new(TM.N_("Edit Model"), InteractionFlags.CanEdit, (menus, wo) => menus.Enter(wo), Control: PavuroControls.EnterObject,
            NotForPreviews: true),
        new(TM.N_("Edit Group"), InteractionFlags.None, (menus, wo) => menus.Enter(wo), Control: PavuroControls.EnterObject,
            If: static wo => wo is QBGroup { WorldObjectType: WorldObjectType.Group }),
        new(TM.N_("Reset Logic"), InteractionFlags.CanResetLogic, (_, wo) => QBGameControllerBase.OperationRequests.ResetLogicChunk(wo.Id)),
        new(TM.N_("Play"), InteractionFlags.CanEnterPlay, (menus, wo) => menus.EnterPlay(wo)),
        new(TM.N_("Crystals"), InteractionFlags.CanEarnGamePoints,
            (menus, wo) => menus.Settings.CreateGamePointsSettings(wo.Id), If: HasTiers),
        new(TM.N_("Crystals"), InteractionFlags.CanEarnGamePointsMinor,
            (menus, wo) => menus.Settings.CreateGamePointsMinorRewardSettings(wo.Id), If: HasTiers),
        new(TM.N_("Respawn"), InteractionFlags.CanRespawn, (menus, wo) => menus.Settings.CreateRespawnSetting(wo.Id)),
        new(TM.N_("Links"), InteractionFlags.None, (menus, wo) => menus.ShowLinks(wo), If: LinkChoices.Has),
        new(TM.N_("Clone"), InteractionFlags.CanClone, (menus, wo) => menus.Clone(wo), Control: PavuroControls.CloneObject,
            NotForPreviews: true),
        new(TM.N_("Clone"), InteractionFlags.CanCloneRoot,
            (menus, wo) => menus.Clone(QBGameControllerBase.WOCM.GetWorldObjectClientRoot(wo.Id)!), Control: PavuroControls.CloneObject,
            NotForPreviews: true),
        new(TM.N_("Add To Inventory"), InteractionFlags.CanAddToInventory, (menus, wo) => menus.AddToInventory(wo), NotForPreviews: true),
        new(TM.N_("Delete"), InteractionFlags.None, (menus, wo) => menus.Delete(wo), Control: PavuroControls.DeleteObject),
    ];

    const int NoticeSeconds = 4;

    EditorStateMachine machine = null!;
    ContextMenu? opened;
    int openedIn = -1;

    SettingsFactory Settings => Get<SettingsFactory>()!;

    /// <summary>The scene names it.</summary>
    public ContextMenu? ContextMenuTemplate { get; set; }

    /// <param name="Needs">What the thing has to allow.</param>
    /// <param name="Control">Does the same without the menu.</param>
    /// <param name="If">What else it takes.</param>
    sealed record Entry(string Text, InteractionFlags Needs, Action<ContextMenuController, QBWorldObjectClient> Action,
        PavuroControls? Control = null, bool NotForPreviews = false,
        Func<QBWorldObjectClient, bool>? If = null)
    {
        public bool IsFor(QBWorldObjectClient wo) =>
            wo.HasInteractionFlag(Needs) && !(NotForPreviews && wo.HasInteractionFlag(InteractionFlags.IsPreview))
                && If?.Invoke(wo) != false;
    }

    /// <summary>A menu has opened in this frame. The press that did it was for what it has closed, and for nothing behind.</summary>
    internal bool HasJustOpened => openedIn == Time.Frame;

    public void Initialize(EditorStateMachine machine) => this.machine = machine;

    /// <param name="byKeys">The keys go on in it, and in the dialog that it leads to.</param>
    public void ShowContextMenu(QBWorldObjectClient wo, Vector3 worldPosition, bool byKeys = false)
    {
        var menu = ContextMenuTemplate!.Object.Copy().Get<ContextMenu>()!;
        foreach (var entry in entries)
            if (entry.IsFor(wo))
                menu.AddButton(TM._(entry.Text), entry.Control, () =>
                {
                    Do(entry, wo.Id);
                    Component? next = opened == menu ? Object.GetBelow<SettingsBase>() : opened;
                    if (byKeys && next != null)
                        WindowKeys.LeadTo(next.Object);
                });
        Open(menu, wo, worldPosition);
        if (byKeys)
            WindowKeys.LeadTo(menu.Object);
    }

    public void ShowContextMenuLink(int link, bool isObjectLink, Vector3 worldPosition)
    {
        var menu = ContextMenuTemplate!.Object.Copy().Get<ContextMenu>()!;
        menu.AddButton(TM._("Delete"), null, () =>
        {
            if (isObjectLink)
                QBGameControllerBase.OperationRequests.RemoveObjectLink(link);
            else
                QBGameControllerBase.OperationRequests.RemoveLink(link);
            PopGizmos();
        });
        menu.Open(FindAbove<IUIStack>()!, null, worldPosition);
    }

    /// <summary>Closes menus and handles.</summary>
    public void PopGizmos() => FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);

    /// <summary>The key of an entry has been pressed, for what is selected.</summary>
    internal void HandleKeys(QBWorldObjectClient wo)
    {
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.OpenObjectMenu))
            ShowContextMenu(wo, wo.WorldPivot, byKeys: true);
        foreach (var entry in entries)
        {
            if (entry.Control is not { } control || !QBInputWrapper.GetBooleanControlDown(control) || !entry.IsFor(wo))
                continue;
            Do(entry, wo.Id);
            return;
        }
    }

    /// <summary>A server may keep tiers, and the crystals that lead to them, from players.</summary>
    static bool HasTiers(QBWorldObjectClient wo) => !QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled);

    void Open(ContextMenu menu, QBWorldObjectClient wo, Vector3 worldPosition)
    {
        (opened, openedIn) = (menu, Time.Frame);
        menu.Object.GetOrAdd<WindowKeys>();
        menu.Open(FindAbove<IUIStack>()!, wo.Id, worldPosition);
    }

    /// <summary>From its connectors to what is in sight.</summary>
    void ShowLinks(QBWorldObjectClient wo)
    {
        var choices = LinkChoices.Of(wo).ToList();
        if (choices.Count == 0)
        {
            NotificationController.Answer(TM._("Nothing in sight can be linked to it."), null, NoticeSeconds);
            return;
        }
        var menu = ContextMenuTemplate!.Object.Copy().Get<ContextMenu>()!;
        foreach (var (target, text, action) in choices)
            menu.AddButton(text, null, () =>
            {
                PopGizmos();
                action();
            }, target);
        Open(menu, wo, wo.WorldPivot);
    }

    void Do(Entry entry, int id)
    {
        PopGizmos();
        if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is { } wo)
            entry.Action(this, wo);
    }

    void Enter(QBWorldObjectClient wo)
    {
        machine.SelectWO(wo.Id, addToSelection: false, showVisuals: false);
        wo.OnEnterObject(machine);
    }

    /// <summary>In the role that players get there, whatever it asks of them.</summary>
    void EnterPlay(QBWorldObjectClient wo)
    {
        if (wo is QBAvatarSpawnRoleCreator role)
            TryingOut.ChooseRole(role);
        QBGameControllerBase.GameEventManager.GameState.OnDisableLobbyState.All?.Invoke();
        FindAbove<IEditModeController>()?.EnterPlayMode();
    }

    /// <summary>The server gets a picture of it first.</summary>
    void AddToInventory(QBWorldObjectClient wo)
    {
        var (id, inventory) = (wo.Id, QBGameControllerBase.EditModeUI!.PlayerInventoryRepository ??= new());
        var waiting = FindAbove<IModalPopupCreator>()!.Create().Object;
        inventory.OnInventoryItemAdded += OnAdded;
        inventory.OnFailedToAddItem += OnFailed;
        DataUploadManager.UploadData(ImageGenerator.CreateTextureFromData(wo),
            () => QBGameControllerBase.OperationRequests.AddWorldObjectToInventory(id), OnFailed);

        void OnAdded(int category, int slot) => End(TM._("It is in your inventory."));

        void OnFailed() => End(TM._("This can't go into your inventory."));

        void End(string text)
        {
            inventory.OnInventoryItemAdded -= OnAdded;
            inventory.OnFailedToAddItem -= OnFailed;
            FindAbove<IUIStack>()?.Close(waiting);
            NotificationController.Answer(text, null, NoticeSeconds);
        }
    }

    void Clone(QBWorldObjectClient wo) => FindAbove<ICloneHandler>()?.Clone(wo);

    void Delete(QBWorldObjectClient wo)
    {
        if (FindAbove<IEditModeController>()?.DeleteWoid(wo.Id) == true && machine.Selection.ParentGroupIsRoot)
            machine.Event = EditorEvent.ESTerrainEdit;
    }
}

/// <summary>What can be done with a thing or a link, beside it.</summary>
public sealed class ContextMenu : PanelInWorld
{
    /// <summary>The template names it: with a <see cref="ContextMenuButton"/>.</summary>
    public ContextMenuButton? ButtonTemplate { get; set; }

    /// <summary>The button that opened it is still held.</summary>
    bool isPressed = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect);

    protected override bool IsLeft
    {
        get
        {
            if (Interface.IsChosenWithin(Object) && Input.WentDown(Key.Escape))
                return true;
            if (!QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect))
                return false;
            bool wasPressed = isPressed;
            isPressed = false;
            return !wasPressed && !Interface.IsPointerOver;
        }
    }

    /// <param name="target">Gets a box around it while the entry is chosen.</param>
    internal void AddButton(string text, PavuroControls? control, Action clicked, QBWorldObjectClient? target = null)
    {
        var button = ButtonTemplate!.Object.Copy(Object).Get<ContextMenuButton>()!;
        button.Initialize(text, control, clicked, target);
    }
}

public sealed class ContextMenuButton : Component, IPointerEnter, IPointerExit
{
    QBWorldObjectClient? target;
    bool isUnderPointer, isShown;

    // The template names these.

    public Text? Text { get; set; }

    /// <summary>The key that does the same.</summary>
    public Text? KeyText { get; set; }

    public void OnPointerEnter(PointerEvent e) => isUnderPointer = true;

    public void OnPointerExit(PointerEvent e) => isUnderPointer = false;

    protected override void Update() => ShowTarget(isUnderPointer || ReferenceEquals(Interface.Selected, Object));

    protected override void OnDestroy() => ShowTarget(false);

    void ShowTarget(bool shows)
    {
        if (target is null || isShown == shows)
            return;
        isShown = shows;
        if (target.SceneObject == null)
            return;
        if (shows)
            target.AddSelectionBox();
        else
            target.RemoveSelectionBox();
    }

    internal void Initialize(string text, PavuroControls? control, Action clicked, QBWorldObjectClient? target)
    {
        this.target = target;
        Text!.Value = text;
        KeyText!.Value = control is { } known ? TM._(KeyNames.Of(known)) : "";
        Get<Button>()!.Clicked += clicked;
    }
}
