using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Opens the context menus of objects and links, and runs their actions.</summary>
public sealed class ContextMenuController : Component
{
    /// <summary>The menu entries in order. Only those that are possible for an object are shown.</summary>
    static readonly Entry[] entries =
    [
        Condition(TM.N_("Stars"), InteractionFlags.CanUseStars, UseRequirementType.Star),
        Condition(TM.N_("Team"), InteractionFlags.CanUseTeam, UseRequirementType.Team),
        Condition(TM.N_("Game Coins"), InteractionFlags.CanUseGameCoins, UseRequirementType.GameCoin),
        Condition(TM.N_("Levels"), InteractionFlags.CanUseLevel, UseRequirementType.Level),
        Condition(TM.N_("Game Tier"), InteractionFlags.CanUseGameRank, UseRequirementType.GameRank, HasTiers),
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
    int openedIn = -1;

    SettingsFactory Settings => Get<SettingsFactory>()!;

    public required ContextMenu ContextMenuTemplate { get; set; }

    public required DeleteConfirmation DeleteQuestionTemplate { get; set; }

    /// <param name="Needs">Flags that the object must have.</param>
    /// <param name="Control">The keyboard shortcut for the same action.</param>
    /// <param name="If">Additional condition.</param>
    sealed record Entry(string Text, InteractionFlags Needs, Action<ContextMenuController, QBWorldObjectClient> Action,
        PavuroControls? Control = null, bool NotForPreviews = false,
        Func<QBWorldObjectClient, bool>? If = null)
    {
        /// <summary>Set for entries that restrict who can use the object.</summary>
        public UseRequirementType? Condition { get; init; }

        public bool IsFor(QBWorldObjectClient wo) =>
            wo.HasInteractionFlag(Needs) && !(NotForPreviews && wo.HasInteractionFlag(InteractionFlags.IsPreview))
                && If?.Invoke(wo) != false;
    }

    /// <summary>Whether a menu was opened in this frame. The click that opened it must not affect anything else.</summary>
    internal bool HasJustOpened => openedIn == Time.Frame;

    public void Initialize(EditorStateMachine machine) => this.machine = machine;

    public void ShowContextMenu(QBWorldObjectClient wo, Vector3 worldPosition)
    {
        var menu = ContextMenuTemplate.Object.Copy().Get<ContextMenu>()!;
        bool isAmongConditions = false;
        foreach (var entry in entries.Where(entry => entry.IsFor(wo)))
        {
            if (entry.Condition is not null && !isAmongConditions)
                menu.AddHeading(wo is ITeamInteractorNPC ? TM._("Whom it doesn't attack") : TM._("Who may use it"));
            else if (entry.Condition is null && isAmongConditions)
                menu.AddLine();
            isAmongConditions = entry.Condition is not null;
            menu.AddButton(TM._(entry.Text), SideOf(entry, wo), () => Do(entry, wo.Id),
                isLoss: entry.Control == PavuroControls.DeleteObject);
        }
        Open(menu, wo.Id, worldPosition);
    }

    public void ShowContextMenuLink(int link, bool isObjectLink, Vector3 worldPosition)
    {
        var menu = ContextMenuTemplate.Object.Copy().Get<ContextMenu>()!;
        menu.AddButton(TM._("Delete"), "", () =>
        {
            if (isObjectLink)
                QBGameControllerBase.OperationRequests.RemoveObjectLink(link);
            else
                QBGameControllerBase.OperationRequests.RemoveLink(link);
            PopGizmos();
        }, isLoss: true);
        Open(menu, null, worldPosition);
    }

    /// <summary>Closes the menus and the gizmo.</summary>
    public void PopGizmos() => FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);

    /// <summary>Runs the entry whose shortcut was pressed, for the selected object.</summary>
    internal void HandleKeys(QBWorldObjectClient wo)
    {
        foreach (var entry in entries)
        {
            if (entry.Control is not { } control || !QBInputWrapper.GetShortcutDown(control) || !entry.IsFor(wo))
                continue;
            Do(entry, wo.Id);
            Object.GetBelow<DeleteConfirmation>()?.LeadKeys();
            return;
        }
    }

    /// <summary>A server can hide tiers, and the crystals that lead to them, from players.</summary>
    static bool HasTiers(QBWorldObjectClient wo) => !QBClientSettings.IsFlagSet(ClientSettingFlags.GamePassSilentReleaseEnabled);

    static Entry Condition(string text, InteractionFlags needs, UseRequirementType condition,
        Func<QBWorldObjectClient, bool>? onlyIf = null) =>
        new(text, needs, (menus, wo) => menus.Settings.CreateSettingsDialog(wo.Id, condition), If: onlyIf) { Condition = condition };

    /// <summary>The current setting or the keyboard shortcut.</summary>
    static string SideOf(Entry entry, QBWorldObjectClient wo) => entry switch
    {
        { Condition: { } condition } => SettingsPages.ValueOf(wo, condition) ?? "–",
        { Control: { } control } => TM._(KeyNames.Of(control)),
        _ => "",
    };

    void Open(ContextMenu menu, int? owner, Vector3 worldPosition)
    {
        openedIn = Time.Frame;
        menu.Object.GetOrAdd<WindowKeyboardFocus>();
        menu.Open(FindAbove<IUIStack>()!, owner, worldPosition);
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

    /// <summary>Playtests with the class of this spawn point, even if the builder doesn't meet its requirements.</summary>
    void EnterPlay(QBWorldObjectClient wo)
    {
        if (wo is QBAvatarSpawnRoleCreator role)
            Playtest.ChooseRole(role);
        QBGameControllerBase.GameEventManager.GameState.OnDisableLobbyState.All?.Invoke();
        FindAbove<IEditModeController>()?.EnterPlayMode();
    }

    /// <summary>Other servers need an image of the object first. Uploading it takes many seconds if the server is far away.</summary>
    void AddToInventory(QBWorldObjectClient wo)
    {
        int id = wo.Id;
        var waiting = FindAbove<IModalPopupCreator>()!.Create().Object;
        if (QBGameControllerBase.Game.Peer.UsesExtensions)
            Add();
        else
            DataUploadManager.UploadData(ImageGenerator.CreateTextureFromData(wo), Add, () => End(null));

        void Add() => QBGameControllerBase.OperationRequests.AddWorldObjectToInventory(id, End);

        // If it was added, the inventory button shows a notification.
        void End(Answer? answer)
        {
            FindAbove<IUIStack>()?.Close(waiting);
            if (answer is not { IsDone: true })
                NotificationController.Answer(answer?.ReturnCode == AddWorldObjectToInventory.IsFull
                    ? TM._("Your inventory is full. Remove some of your models first.")
                    : TM._("This can't go into your inventory."), null, NoticeSeconds);
        }
    }

    void Clone(QBWorldObjectClient wo) => FindAbove<ICloneHandler>()?.Clone(wo);

    /// <summary>Asks for confirmation if work would be lost.</summary>
    void Delete(QBWorldObjectClient wo)
    {
        if (DeletionLoss.LostWith(wo) is not { } work)
        {
            DeleteNow(wo.Id);
            return;
        }
        var question = DeleteQuestionTemplate.Object.Copy().Get<DeleteConfirmation>()!;
        question.Ask(FindAbove<IUIStack>()!, wo, work, machine.Selection, () => DeleteNow(wo.Id));
        openedIn = Time.Frame;
    }

    void DeleteNow(int id)
    {
        if (FindAbove<IEditModeController>()?.DeleteWoid(id) == true && machine.Selection.ParentGroupIsRoot)
            machine.Event = EditorEvent.ESTerrainEdit;
    }
}

/// <summary>The context menu of an object or link, displayed next to it.</summary>
public sealed class ContextMenu : WorldSpacePanel
{
    /// <summary>Has a <see cref="ContextMenuButton"/>.</summary>
    public required ContextMenuButton ButtonTemplate { get; set; }

    /// <summary>Heading of a group of entries. Has a text.</summary>
    public required SceneObject HeadingTemplate { get; set; }

    /// <summary>Separates the group from the entries below.</summary>
    public required SceneObject LineTemplate { get; set; }

    protected override bool IsLeft => EndsClickBeside() || Interface.IsChosenWithin(Object) && Input.WentDown(Key.Escape);

    internal void AddHeading(string text) => HeadingTemplate.Copy(Object).GetBelow<Text>()!.Value = text;

    internal void AddLine() => LineTemplate.Copy(Object);

    /// <param name="side">The text on the right: a shortcut or the current setting.</param>
    /// <param name="isLoss">Whether the action deletes something.</param>
    internal void AddButton(string text, string side, Action clicked, bool isLoss = false) =>
        ButtonTemplate.Object.Copy(Object).Get<ContextMenuButton>()!.Initialize(text, side, clicked, isLoss);
}

public sealed class ContextMenuButton : Component
{
    static readonly Color lossColor = "#FF8A8D";

    public required Text Text { get; set; }

    public required Text SideText { get; set; }

    internal void Initialize(string text, string side, Action clicked, bool isLoss)
    {
        (Text.Value, SideText.Value) = (text, side);
        if (isLoss)
            Text.Color = lossColor;
        Get<Button>()!.Clicked += clicked;
    }
}
