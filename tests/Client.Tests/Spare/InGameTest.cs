/*
 * Puts single components and windows into a game started by RunningGame and checks how they work
 * with its session, windows and input. Tests that use the interface first wait until the
 * controller is initialized or the window stack is ready, as windows are pushed onto that stack.
 * Briefing and Network implement interfaces of the game: one records the lines it is given, the
 * other lets a test decide when and how an advertisement ends.
 */
using System.Numerics;
using Pavuro.Client.Ads;
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

/// <summary>Tests that need a running game.</summary>
public sealed class InGameTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void ObjectPreviewer_CopyOfAnySize_FillsTexture()
    {
        run.Join("One", QBGameMode.Edit);
        var root = SceneObject.Create("Previews");
        var copy = SceneObject.Create("Crate");
        copy.Add(new MeshFilter { Mesh = Shapes.Cube });
        copy.Add(new MeshRenderer());
        copy.Transform.LocalScale = new(4, 1, 1);
        var previewer = ObjectPreviewer.Create(32, CameraClear.Color, LayerFlags.Default, root, "Crate", copy);
        run.Frames(2);
        // The longest side is brought to 2 and the others keep their proportion: 4, 1, 1 becomes
        // 2, 0.5, 0.5.
        Assert.Equal(new(2, 0.5f, 0.5f), copy.Transform.LocalScale);
        // Multiplying by 10 before rounding compares the offset to one decimal place.
        Assert.Equal(new(0, 2.4f, -4.4f), Vector3.Round(10 * (previewer.Transform.Position - copy.Transform.Position)) / 10);
        Assert.Equal(LayerUtil.GetLayerNumber(LayerFlags.Hidden), copy.Layer);
        previewer.Object.Destroy();
        root.Destroy();
        // Lets a frame pass after the objects are destroyed, so that errors from this are caught
        // below.
        run.Frames(1);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Advertisement_SoonAfterPrevious_IsSkipped()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        // The first advertisement ends at once and without a reward, which must still let the game
        // go on.
        var network = new Network { Answer = RewardedAdResult.RewardNotUnlocked };
        ((AdManager)QBGameControllerBase.AdManager!).Network = network;
        var (between, steps) = (new TouristAdStateHandler(), 0);
        between.ShowAd(() => steps++);
        run.Until(() => !Windows().Any());
        // From now on the network would never report an end. The second step can therefore only be
        // counted at once if no advertisement was requested.
        network.Answer = null;
        between.ShowAd(() => steps++);
        Assert.Equal(2, steps);
        Assert.Empty(Windows());

        // The first two names on the stack are left out, so only windows above them count.
        static IEnumerable<string> Windows() => Scenes.FindFirst<UIStack>()!.Names.Skip(2);
    }

    [Fact]
    public void KeepAlive_GamePaused_SendsQueuedMessagesAndPings()
    {
        run.Join();
        using var service = new SessionService(run.Server) { Instead = { ["ping"] = (200, "") } };
        using var background = new KeepAliveWhenInBackground(QBGameControllerBase.Game.Peer, service.Address + "ping");
        // No frame runs after this, so the message is still waiting when the game pauses.
        QBGameControllerBase.OperationRequests.Send(new SetFirstTimeEvent(FirstTimeEvent.PM_ViewPlayers));
        background.OnApplicationPause(true);
        // Blocks this thread for up to ten seconds without running frames, so the game loop cannot
        // do the sending. The room is asked as well, which proves that the message reached the
        // server.
        Assert.True(SpinWait.SpinUntil(() => service.Count("ping") == 1 && run.AskRoom(room =>
            room.Players[0].Profile.MetaData.FirstTimeState.HasFirstTimeEventOccured(FirstTimeEvent.PM_ViewPlayers)), 10_000));
        background.OnApplicationPause(false);
    }

    [Fact]
    public void Briefing_SeveralWinningConditions_ListsPlayableGoals()
    {
        run.Join();
        var (view, conditions) = (new Briefing(), new WinningConditionManager(new()));
        conditions.CreateWinnerCondition(place => new KillLimit(place, 5)).GetBriefing(view);
        conditions.CreateWinnerCondition(place => new TimeAttackFlagReached(place)).GetBriefing(view);
        conditions.CreateWinnerCondition(place => new TimeLimit(place)).GetBriefing(view);
        conditions.CreateWinnerCondition(place => new OculusKillLimit(place, 3)).GetBriefing(view);
        // The time limit and the last kill limit add no line. The first goal is listed with its
        // number, the second without one.
        Assert.Equal(["Kill 5", "TimeAttackFlag"], view.Lines);
    }

    [Fact]
    public void RoundCountdown_RoundStarts_LetsWaitingPlayerIn()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var stack = Scenes.FindFirst<UIStack>()!;
        run.Until(() => stack.StackReady);
        var (mode, label) = (QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode, new Label("Countdown") { Text = "" });
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        // The countdown is pushed only once the role is hidden, so that Playing below shows that
        // the player has been let in again.
        run.Until(() => mode.Value == SpawnRoleModeType.Hidden);
        label.Add(new EnterPlaySessionRoundCountDown { Text = label });
        stack.Push(label, UIPushOption.None, null, UIGroupFlags.Default);
        run.Until(() => mode.Value == SpawnRoleModeType.Playing);
        // The countdown has to take its own window off the stack.
        Assert.DoesNotContain("Countdown", stack.Names);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void PlayerLists_KeyHeld_ShowAllTeamsInOneGrid()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var stack = Scenes.FindFirst<UIStack>()!;
        run.Until(() => stack.StackReady);
        var grid = new Grid("Lists");
        var lists = grid.Add(new PlayerListsHold { PlayerListTemplate = PlayerListScreens.Lists().Get<PlayerLists>()!.PlayerListTemplate, GridGroup = grid.Get<GridLayout>()!,
            CellSize1Team = new(500), CellSize2Teams = new(300) });
        stack.Object.Add(new PlayerListToggle { PlayerListsTemplate = lists });
        Input.FeedKey(Key.Tab, true);
        run.Until(() => stack.Names.Contains("Lists"));
        var shown = Scenes.FindFirst<PlayerListsHold>()!;
        // Two teams call for the cell size of 300 instead of 500. There are two lists but only one
        // row, for the player.
        Assert.Equal((new(300), 2, 1), (shown.GridGroup.CellSize, shown.Object.GetAllBelow<PlayerList>().Count,
            shown.Object.GetAllBelow<PlayerElement>().Count));
        // It reopens.
        stack.Close(shown.Object);
        // The key is still held, so a new window must appear. It is compared with the old one,
        // which must not count as the new.
        run.Until(() => Scenes.FindFirst<PlayerListsHold>() is { } next && next != shown);
        Input.FeedKey(Key.Tab, false);
        run.Until(() => !stack.Names.Contains("Lists"));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void FlatWorldEditor_StatesAndCellCursor_WorkWithoutInserting()
    {
        run.Join("One", QBGameMode.Edit);
        run.Until(() => ((Component)QBGameControllerBase.EditModeUI!).Get<IUIStack>()!.StackReady);
        var model = SceneObject.Create("Model");
        model.Transform.Position = new(10, 0, 0);
        model.Transform.LocalScale = new(2);
        var cursor = new CellCursorCubeMesh(fadeOutTime: 0.2f);
        cursor.SetCursorCube(new(1, 2, 3), model);
        // The cell is scaled and then moved with the model: (1, 2, 3) times 2 plus (10, 0, 0) is
        // (12, 4, 6).
        Assert.Equal((new Vector3(12, 4, 6), true), (cursor.SceneObject.Transform.Position, cursor.SceneObject.IsActive));
        run.Frames(60);
        // Called by hand: once the fade time has passed, one update has to hide the cursor.
        cursor.Update();
        Assert.False(cursor.SceneObject.IsActive);
        cursor.Destroy();

        var editor = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        var flat = new EditorStateTransitionTable2D(editor.ContextMenuController, editor.GizmoController);
        Assert.Equal(EditorEvent.ESTranslate, Assert.IsType<ESTranslate>(flat.GetState(EditorEvent.ESTranslate)).StateType);
        // The flat editor has no state for inserting and answers with null instead of throwing.
        Assert.Null(flat.GetState(EditorEvent.ESInsert));
    }

    [Fact]
    public void TeamButton_SeveralTeams_OpensTeamMenu()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var stack = Scenes.FindFirst<UIStack>()!;
        run.Until(() => stack.StackReady);
        var hidden = SceneObject.Create("Teams", stack.Object);
        // The button starts hidden, so that it is the component that must show it when there are
        // several teams.
        hidden.SetActive(false);
        // Get gives null for shared windows without a team menu, and OfType drops these.
        var menu = Scenes.FindFirst<SharedWindows>()!.Windows.Select(static shared => shared.Template.Get<TeamMenu>()).OfType<TeamMenu>().First();
        var way = stack.Object.Add(new SelectTeamButton { ButtonObject = hidden, TeamMenuTemplate = menu });
        run.Frames(1);
        Assert.True(hidden.ActiveSelf);
        way.ShowTeamMenu();
        run.Frames(1);
        Assert.Equal(2, Scenes.FindFirst<TeamMenu>()!.Object.GetAllBelow<TeamSelectButton>().Count);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void AdOverlay_AdvertisementRuns_CoversGameUntilEnd()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var stack = Scenes.FindFirst<UIStack>()!;
        run.Until(() => stack.StackReady);
        // Without an Answer the advertisement keeps running until the test calls Ended.
        var (ads, network) = ((AdManager)QBGameControllerBase.AdManager!, new Network());
        ads.Network = network;
        var overlay = stack.Object.Add(new AdUIOverlay { AdBackground = new Box("Advertisement") });
        run.Frames(1);
        RewardedAdResult? result = null;
        ads.RequestRewardedAd(told => result = told, AdContext.Booster);
        run.Frames(2);
        // While it runs, the game is covered and the caller has not been told anything.
        Assert.Equal((true, null), (overlay.AdShowing, result));
        Assert.Contains("Advertisement", stack.Names);
        network.Ended!(RewardedAdResult.RewardUnlocked);
        run.Until(() => result is not null);
        Assert.Equal((false, RewardedAdResult.RewardUnlocked), (overlay.AdShowing, result));
    }

    [Fact]
    public void ItemWindow_ItemOpened_HasTabForEachAction()
    {
        run.Join("One", QBGameMode.Edit);
        var screens = (Component)QBGameControllerBase.EditModeUI!;
        run.Until(() => screens.Get<IUIStack>()!.StackReady);
        var repository = QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!;
        var logic = repository.GetItemsInCategorySlow("Logic").First();
        // Looking up by name and by category type must lead to the same item object, not to an
        // equal one.
        Assert.Same(repository.GetItemsInCategory(InventoryCategoryType.Logic).First(), logic);
        Assert.Empty(repository.GetItemsInCategorySlow("Magic"));
        // This item only has the information tab. The one below belongs to the player and can be
        // resold, which adds the tabs for selling and removal.
        Assert.Equal(1, CountTabs(logic));
        var own = new InventoryItem(new InventoryAnswer(Object: 0, Item: 9999, (int)InventoryCategoryType.CubeModels, Type: 0, "Hut",
            logic.Data!, Slot: 9, IsResellable: true, QBGameControllerBase.LocalPlayer.ProfileID, OriginalItem: 0, Price: 0));
        repository.AddItem(own);
        Assert.Equal(3, CountTabs(own));
        // CountTabs leaves its windows open, so the last manager is the one of the player's own
        // item.
        var manager = screens.Object.GetAllBelow<PlayerInventoryItemManager>()[^1];
        manager.TabSelected(1);
        run.Frames(1);
        Assert.Equal("Hut", Assert.Single(manager.Object.GetAllBelow<ManageItemPage>().OfType<InventoryItemPreviewSell>()).Name.Value);
        manager.TabSelected(2);
        run.Frames(1);
        Assert.IsType<ItemInventoryDeleteTab>(Assert.Single(manager.Object.GetAllBelow<ManageItemPage>())).OnRemoveFromInventory();
        // Removal asks for confirmation first. The item must be gone as soon as this is given,
        // without another frame.
        screens.Object.GetAllBelow<ConfirmationPopup>()[^1].Ok();
        Assert.Null(repository.FindItem(own.ItemID));

        // Opens a new window for the item and leaves it on the stack. The tabs are counted after
        // two frames, when they have been built.
        int CountTabs(InventoryItem item)
        {
            var window = Window(screens.Get<PlayerInventoryController>()!.ItemTemplate).Object.Copy();
            screens.Get<IUIStack>()!.Push(window, UIPushOption.Blocking, null, UIGroupFlags.InventoryUISubMenu);
            window.Get<PlayerInventoryItemManager>()!.Initialize(item);
            run.Frames(2);
            return window.GetAllBelow<TabMenuButton>().Count;
        }

        // Builds the item window by hand. Only the page for selling comes from the slot's own
        // template; the other two are made by Page.
        static PlayerInventoryItemManager Window(PlayerInventoryPreviewItem slot)
        {
            var (tabs, pages) = (new Row("Tabs"), new Column("Pages"));
            var selling = ((InventoryItemCubeModelHandler)slot.OwnDetailsTemplate).SellTemplate;
            return new Column("Item") { Children = { tabs, pages } }.Add(new PlayerInventoryItemManager
            {
                TabMenu = tabs.Add(new TabMenu { TabTemplate = InventoryScreens.Tab() }), PageContentRoot = pages,
                InfoTabTemplate = Page("Info", static (name, model) => new ItemInfoTab { Previewer = model, ItemName = name, Description = name }),
                ItemSellTabTemplate = selling,
                ItemRemovalTemplate = Page("Removal", static (name, model) => new ItemInventoryDeleteTab { Previewer = model, ItemName = name }),
            });
        }

        // The name label and the model's picture become children of the page, and make gets the
        // same label and previewer, so the component fills what is shown.
        static T Page<T>(string title, Func<Text, InventoryItemPreviewer, T> make) where T : ManageItemPage
        {
            var (name, model) = (new Label("Name") { Text = "", Plain = true }, InventoryScreens.OfferedModel());
            return new Column(title) { Children = { name, model.Picture } }.Add(make(name, model.Previewer));
        }
    }

    /// <summary>
    /// Writes each goal as one line, "Kill 5" with a limit and "TimeAttackFlag" without, so that a
    /// test can compare them in order.
    /// </summary>
    sealed class Briefing : IBriefing
    {
        public List<string> Lines { get; } = [];

        public void AddBriefing(WinningConditionType type, int limit) => Lines.Add($"{type} {limit}");

        public void AddBriefing(WinningConditionType type) => Lines.Add($"{type}");
    }

    sealed class Network : IAdNetwork
    {
        /// <summary>Null for no response.</summary>
        public RewardedAdResult? Answer { get; set; }

        /// <summary>
        /// Null until an advertisement has been shown. Each further one replaces it, so a test can
        /// only end the latest.
        /// </summary>
        public Action<RewardedAdResult>? Ended { get; private set; }

        /// <summary>
        /// Always ready, so a skipped advertisement cannot be put down to the network.
        /// </summary>
        public bool IsReady(bool rewarded) => true;

        public void Show(bool rewarded, Action<RewardedAdResult> ended)
        {
            // Kept before answering, so that a test can end the advertisement later if there is no
            // Answer.
            Ended = ended;
            if (Answer is { } answer)
                ended(answer);
        }
    }
}
