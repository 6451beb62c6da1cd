/*
 * Lets one real client and two simulated ones build at random in the same world, then checks that
 * all of it agrees. Each stretch places some objects and repeats a few random actions, Pause and
 * Compare; afterwards Check rejoins and Clear deletes everything. Wait is the heart of it: while
 * the real builder waits, it runs frames and lets the others take single steps, so their actions
 * interleave. Calls to run.Frames or run.Settle don't do that, and checks rely on it. Client,
 * server and saved file are compared, and a failure lists the seed and the latest actions.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.World;

/// <summary>
/// A builder whose connection is slow and sometimes fails, and two simulated ones do everything that builders can do, at the same time and
/// in random order, mostly with the same object. Every few actions everybody pauses, and must have the same world. To search for faults,
/// set PAVURO_SEED and PAVURO_SECONDS.
/// </summary>
public sealed class RandomBuildingTest : IDisposable
{
    /// <summary>Further actions often hide differences, so there are only a few before each pause.</summary>
    const int Stretches = 2, PausesPerStretch = 4, ActionsPerPause = 4;

    /// <summary>Without a limit, copies of groups would soon fill the world.</summary>
    const int MaxThings = 20;

    /// <summary>
    /// The average delay in ms, in each direction, and hundredths of a second per frame. The seed selects one of them.
    /// </summary>
    static readonly (int Delay, int FrameTime)[] conditions = [(80, 20), (80, 1), (300, 1)];

    /// <summary>Keys of the editor's tools and windows.</summary>
    static readonly Key[] editorKeys = [Key.MouseLeft, Key.MouseLeft, Key.MouseLeft, Key.MouseRight, Key.X, Key.Q, Key.J, Key.Delete,
        Key.Escape, Key.V, Key.G, Key.F, Key.B, Key.R, Key.N, Key.I, Key.U, Key.Digit1, Key.Digit2, Key.Digit3, Key.PageUp, Key.Return];

    /// <summary>
    /// The default seed 13 selects the second condition, since 13 % 3 = 1: a delay of 80 ms and 100
    /// frames per second.
    /// </summary>
    readonly int seed = int.Parse(Environment.GetEnvironmentVariable("PAVURO_SEED") ?? "13");
    /// <summary>
    /// With 0, the test ends after the fixed number of stretches.
    /// </summary>
    readonly int seconds = int.Parse(Environment.GetEnvironmentVariable("PAVURO_SECONDS") ?? "0");
    /// <summary>
    /// Both start from the same seed, but interruptions have a generator of their own. So drawing
    /// when and how long the connection fails doesn't shift the numbers that choose the actions.
    /// </summary>
    readonly Random random, interruptions;
    readonly RunningGame run;
    /// <summary>
    /// The server writes its log from its own threads, while the test reads this queue.
    /// </summary>
    readonly ConcurrentQueue<string> serverErrors = new();
    readonly LossyUdpProxy connection;
    readonly List<Builder> others = [];

    /// <summary>Everything that the builders have done since the last pause.</summary>
    readonly List<string> actions = [];

    /// <summary>
    /// The ids of everything that the world contained at the start. These objects are never chosen,
    /// moved or deleted as things.
    /// </summary>
    readonly HashSet<int> fixtures = [];
    readonly GrowthCheck growth = new();
    /// <summary>
    /// step counts the real builder's actions for the message of a failure, and time counts
    /// hundredths of a second to decide when a frame is due.
    /// </summary>
    int planet, root, step, time;

    /// <summary>The object that everybody uses until the next pause.</summary>
    int meeting;

    public RandomBuildingTest()
    {
        (random, interruptions) = (new(seed), new(seed));
        // The delay of a packet varies between half and one and a half times the average, so with
        // 300 ms it lies between 150 and 450, and packets can overtake each other.
        var (delay, frameTime) = conditions[seed % conditions.Length];
        // Lines of the server's log that look like errors are collected here, and fail the test at
        // the next comparison.
        run = new(options => options.Log = line =>
        {
            if (line.Contains("failed") || line.Contains("Exception"))
                serverErrors.Enqueue(line);
        }) { FrameTime = frameTime };
        connection = new(int.Parse(run.Server.GameAddress.Split(':')[1]), loss: 0.03, shortest: delay / 2, longest: delay * 3 / 2);
        // This is static, so it applies to rejoining as well, and Dispose has to reset it for
        // other tests.
        QBNetworkGame.Detour = _ => connection.Address;
    }

    /// <summary>
    /// Like the properties below, this is read anew at each use, so no reference from before a
    /// rejoin is kept.
    /// </summary>
    static QBWorldObjectClientManagerNetwork Registry => QBGameControllerBase.WOCM;

    static QBNetworkGame.OperationRequests Requests => QBGameControllerBase.OperationRequests;

    static DesktopEditModeController Screens => (DesktopEditModeController)QBGameControllerBase.EditModeUI!;

    static EditorStateMachine Editor => Screens.EditModeStateMachine!;

    public void Dispose()
    {
        // The simulated clients leave while the server still runs, and the proxy goes last because
        // the real client uses it until it has shut down.
        others.ForEach(other => other.Client.Dispose());
        Input.Reset();
        run.Dispose();
        QBNetworkGame.Detour = null;
        connection.Dispose();
    }

    [Fact]
    public void World_BuiltRandomlyByThree_IsSameForEverybody()
    {
        Join();
        root = Registry.RootGroup.Id;
        // This has to happen after joining and before anybody builds, or new objects would count
        // as part of the world.
        fixtures.UnionWith(Registry.WorldObjects.Keys);
        foreach (string name in (string[])["Two", "Three"])
            others.Add(new(SimulatedClient.Join(run.Server, name, QBGameMode.Edit), name));
        long end = Environment.TickCount64 + 1000 * seconds;
        // The time limit is only checked between stretches, so the last one is finished and
        // checked even if it takes longer.
        for (int stretch = 0; stretch < Stretches || Environment.TickCount64 < end; stretch++)
        {
            foreach (var item in StandardItems.All.Where(item => item.IsFree).OrderBy(_ => random.Next()).Take(5))
                Place(others[0].Client, item);
            // Added in each stretch because some actions need one, such as those that change the
            // body of a role.
            Place(others[0].Client, StandardItems.All.First(item => item.Type == WorldObjectType.AvatarSpawnRoleCreator));
            // Six items were requested, and the stretch starts when at least five of them can be
            // selected.
            run.Until(() => Things().Count > 4);
            var client = others[0].Client;
            // Two groups inside each other, with three things in the inner one, give the builders
            // a deep tree from the start.
            int outer = client.Create(BuiltInItem.Group, root)!.Value, inner = client.Create(BuiltInItem.Group, outer)!.Value;
            client.Ask(new TransferWorldObjectsToGroup(inner, [.. Things().Take(3).Select(wo => wo.Id)]));
            // Builders lock objects before they group them, so nobody can select them in the meantime.
            run.Settle();
            for (int pauses = PausesPerStretch; pauses > 0; pauses--)
            {
                // Many faults need groups in groups.
                meeting = (random.Next(3) == 0 ? Any(Things()) : Things().MaxBy(DepthOf)!).Id;
                // At most once before each pause. Otherwise, the server might disconnect the builder.
                int interrupted = interruptions.Next(3 * ActionsPerPause);
                // interrupted is between 0 and 11 and left runs from 4 to 1, so on average the
                // connection fails before one pause in three.
                for (int left = ActionsPerPause; left > 0; left--, step++)
                {
                    if (left == interrupted)
                    {
                        Note("One", "loses the connection");
                        connection.Interrupt(interruptions.Next(1000, 10_000));
                    }
                    // Only the real builder's action is started here. The others act during the
                    // waits in it.
                    Build();
                }
                Pause();
                Compare();
            }
            Check();
            Clear();
        }
    }

    void Join(bool othersBuild = true)
    {
        run.StartWith(run.Server.CreateSessionPackage(new() { Player = "One", Mode = QBGameMode.Edit }));
        // While the client joins, the others go on building, so changes arrive in the middle of
        // loading. Check passes false instead, because it compares the world before and after.
        if (othersBuild)
            WaitUntil(() => QBGameControllerBase.JoinState == QBJoinState.Playing, 10_000);
        else
            run.UntilPlaying();
        // The editor and its windows are created after the join itself, and actions before that
        // would fail.
        run.Until(() => Screens.EditModeStateMachine is not null && Screens.Get<IUIStack>()!.StackReady);
        planet = QBGameControllerBase.GameSessionData!.planetID;
    }

    /// <summary>Queries the server's world. The real builder may have left.</summary>
    T Ask<T>(Func<Server.World, T> question) =>
        run.Server.Rooms.Ask(new(run.Server.Profiles.Guest(), planet, QBGameMode.Edit, ""), room => question(room.World))
            .GetAwaiter().GetResult();

    /// <summary>The objects that were built here and aren't parts of others.</summary>
    List<QBWorldObjectClient> Things() => [.. Registry.WorldObjects.Values.Where(wo => !fixtures.Contains(wo.Id)
        && wo.HasInteractionFlag(InteractionFlags.Selectable) && IsPlain(wo.Group))];

    /// <summary>
    /// Follows the groups up to the root, whose GroupId is -1. One special group on the way makes
    /// the object part of something else, and so does a missing group.
    /// </summary>
    static bool IsPlain(QBGroup? group) =>
        group is { WorldObjectType: WorldObjectType.Group } && (group.GroupId == -1 || IsPlain(group.Group));

    /// <summary>
    /// The root has depth 0, an object directly in it 1, and one in a group there 2.
    /// </summary>
    static int DepthOf(QBWorldObjectClient wo) => wo.Group is { } group ? 1 + DepthOf(group) : 0;

    /// <summary>
    /// The list must not be empty.
    /// </summary>
    T Any<T>(IReadOnlyList<T> list) => list[random.Next(list.Count)];

    /// <summary>Usually the object that the others use too, or a group around it. Most faults appear where builders meet.</summary>
    T Choose<T>(IReadOnlyList<T> things) where T : QBWorldObject
    {
        // If the meeting object is in the list, it is taken in four of five cases, and otherwise
        // any object.
        var chosen = things.FirstOrDefault(thing => thing.Id == meeting && random.Next(5) > 0) ?? Any(things);
        // Each step to the group around it has a chance of one half. It ends at groups that aren't
        // in the list, such as the root.
        while (random.Next(2) == 0 && things.FirstOrDefault(thing => thing.Id == chosen.GroupId) is { } group)
            chosen = group;
        return chosen;
    }

    /// <summary>
    /// Only failures print these notes. The object is described at once, because its group may
    /// change or it may be deleted later.
    /// </summary>
    void Note(object builder, string action, QBWorldObject? wo = null) =>
        actions.Add($"{builder} {action}{(wo is null ? "" : $" {wo.WorldObjectType} {wo.Id} in {wo.GroupId}")}");

    /// <summary>Meanwhile, the others build.</summary>
    void Wait(int hundredths)
    {
        for (; hundredths > 0; hundredths--)
        {
            // With a FrameTime of 20, only every twentieth hundredth runs a frame, so there are 5
            // per second. The others act independently of frames.
            if (time++ % run.FrameTime == 0)
                run.Frames(1);
            if (others.Count > 0 && random.Next(4) == 0)
                Build(Any(others));
        }
    }

    /// <summary>
    /// Running out of time isn't a failure here: the result is false, and many callers ignore it
    /// and continue in whatever state the editor is. The default is 3 seconds.
    /// </summary>
    bool WaitUntil(Func<bool> condition, int hundredths = 300)
    {
        while (!condition() && hundredths-- > 0)
            Wait(1);
        return condition();
    }

    // The real builder.

    void Build()
    {
        Wait(random.Next(20));
        var things = Things();
        // Inside a group, only its direct members can be used.
        if (Editor.ParentGroup is { } entered)
            things.RemoveAll(other => other.GroupId != entered.Id);
        // Either everything was deleted or the entered group is empty. Returning to the terrain
        // leaves the group, so the next action has a choice again.
        if (things.Count == 0)
        {
            Editor.Event = EditorEvent.ESTerrainEdit;
            return;
        }
        var (wo, second) = (Choose(things), Any(things));
        int id = wo.Id;
        // If a condition isn't met, such as the limit for copies, this action does nothing and the
        // next one follows.
        switch (random.Next(21))
        {
            case 0 or 1 or 2:
                // Fails if another builder holds the object, which is a normal outcome.
                if (!Select(id))
                    break;
                Note("One", "moves", wo);
                Editor.PushState(random.Next(4) == 0 ? EditorEvent.Rotating : EditorEvent.ESTranslate);
                Place();
                break;
            case 3 when things.Count < MaxThings:
                Note("One", "copies", wo);
                Screens.EditorWorldObjectCreation.Clone(wo);
                // In one of four cases the builder doesn't wait, and clicks while the copy is
                // still on its way.
                if (random.Next(4) > 0)
                    WaitUntil(() => Editor.CurEvent != EditorEvent.ESWaitForClone);
                Place();
                break;
            case 4 or 5:
                // Only objects in the same group can be grouped, so one or two siblings are added
                // if there are any.
                QBWorldObjectClient[] members = [wo, .. things.Where(other => other != wo && other.GroupId == wo.GroupId)
                    .OrderBy(_ => random.Next()).Take(1 + random.Next(2))];
                Array.ForEach(members, member => Note("One", "groups", member));
                // The first one replaces the earlier selection, and the rest are added to it.
                foreach (var member in members)
                    Editor.SelectWO(member.Id, addToSelection: member != members[0], showVisuals: true);
                Editor.PushState(EditorEvent.ESWaitForGroup);
                WaitUntil(() => !Editor.LockState, 3000);
                break;
            case 6:
                // Deletes only while there are plenty, so the builders don't run out of objects to
                // meet at.
                if (things.Count > 12)
                {
                    Note("One", "deletes", wo);
                    Screens.DeleteWoid(id);
                }
                break;
            case 7:
                // Checked on the client first, as links can be invalid, for example between an
                // object and itself.
                if (wo.HasOutputConnector && second.HasInputConnector && LogicObjectManager.ValidateLink(id, second.Id, Registry, out _)
                    == LogicObjectManager.ValidateLinkStatus.Ok)
                {
                    Note("One", $"links to {second.Id}:", wo);
                    Requests.AddLink(new(0, id, second.Id, false));
                }
                break;
            case 8:
                if (wo.OutputLinkRefs.Concat(wo.InputLinkRefs).FirstOrDefault() is { } link)
                    Requests.RemoveLink(link.Id);
                break;
            case 9 or 10:
                if (wo is QBAvatarSpawnRoleCreator)
                    Requests.SetSpawnRoleBody(id, random.Next(1, RoleOutfits.All.Length));
                if (Select(id))
                    UseMenu(wo);
                break;
            case 11 or 12:
                if (wo is not QBCubeModelBase model || !Select(id))
                    break;
                Note("One", "edits cubes of", wo);
                Editor.Event = EditorEvent.EditCubes;
                // Another builder or the server can end the editing, so the state is checked
                // before each stroke.
                for (int strokes = random.Next(5); strokes > 0 && Editor.CurEvent == EditorEvent.EditCubes; strokes--)
                {
                    EditCube(model);
                    Wait(random.Next(40));
                }
                break;
            case 13:
                EditCube(Registry.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!);
                break;
            case 14:
                Screens.EditorWorldObjectCreation.OnAddNewPrototype("", 1);
                WaitUntil(() => Editor.CurEvent != EditorEvent.ESWaitForSelect);
                Place();
                break;
            case 15:
                var item = Any([.. Screens.PlayerInventoryRepository!.GetItemsInCategory(Any<InventoryCategoryType>(
                    [InventoryCategoryType.CubeModels, InventoryCategoryType.Logic, InventoryCategoryType.AdvancedLogic]))]);
                // One in three tries buys an offer and places it at once, without waiting for the
                // answer to the purchase.
                if (random.Next(3) == 0 && Screens.ClientShopRepository!.GetItemsInCategory(Any<InventoryCategoryType>(
                    [InventoryCategoryType.Pickups, InventoryCategoryType.Blueprints])) is { Count: > 0 } offers)
                {
                    item = new(Any(offers));
                    Requests.Purchase(new(QBProductType.Item, new(Item: item.ItemID)));
                }
                Screens.EditorWorldObjectCreation.OnAddItemFromInventory(item);
                WaitUntil(() => Editor.CurEvent is not (EditorEvent.ESWaitForSelect or EditorEvent.ESWaitForClone));
                Place();
                break;
            case 16:
                // An open window or text field would swallow the key.
                CloseWindows();
                Note("One", "playtests");
                Press(Key.P);
                Playtest();
                break;
            case 17:
                Note("One", "publishes");
                bool isPublished = false;
                Action<string> onPublished = _ => isPublished = true;
                // The handler is removed below even if the answer never came, so that repeated
                // publishing doesn't pile up handlers.
                QBGameControllerBase.Game.OnPublishedPlanet += onPublished;
                if (Requests.PublishPlanet(out _))
                    WaitUntil(() => isPublished, 3000);
                QBGameControllerBase.Game.OnPublishedPlanet -= onPublished;
                break;
            case 18 when random.Next(3) == 0:
                Note("One", "rejoins");
                run.Leave();
                // Ends an interruption that is still going on, so that it can't delay joining.
                connection.Interrupt(0);
                Join();
                break;
            case 19 or 20:
                if (Select(id))
                    Fiddle(wo);
                break;
        }
        // Leaves the model, but stays in the group around it.
        if (Editor is { CurEvent: EditorEvent.EditCubes, ParentGroup: not null })
            Press(Key.Escape);
        // The builder often continues in the group that they have entered.
        if (!Editor.LockState && (Editor is not { CurEvent: EditorEvent.ObjectSelected, ParentGroup: not null } || random.Next(4) == 0))
            Editor.Event = EditorEvent.ESTerrainEdit;
    }

    /// <summary>Clicks any entry of the object's menu, and changes all settings in the dialog that it opens.</summary>
    void UseMenu(QBWorldObjectClient wo)
    {
        Screens.ContextMenuController.ShowContextMenu(wo, wo.WorldPosition);
        // This can be any entry, including those that delete the object, open a dialog or start a
        // playtest.
        var entry = Any(Scenes.FindFirst<ContextMenu>()!.Object.GetAllBelow<ContextMenuButton>());
        Note("One", $"clicks {entry.Text.Value} of", wo);
        entry.Get<Button>()!.Click();
        if (Screens.Get<IUIStack>()!.Peak().OrNull()?.Get<SettingsBase>() is { } dialog)
        {
            // Each change of a widget is a separate change of a setting, so several of them are
            // sent in quick succession.
            foreach (var slider in dialog.Widgets.GetAllBelow<Slider>())
                slider.Value = float.Lerp(slider.Min, slider.Max, random.NextSingle());
            foreach (var toggle in dialog.Widgets.GetAllBelow<Toggle>())
                toggle.Value = random.Next(2) == 0;
        }
        Wait(random.Next(100));
        // Some entries start a playtest, which has to be finished before the next action.
        // Otherwise the handles that the menu has shown are removed.
        if (Editor.CurEvent is EditorEvent.ESWaitForPlayModeAvatar or EditorEvent.ESWalkMode)
            Playtest();
        else
            Screens.ContextMenuController.PopGizmos();
    }

    /// <summary>Presses any keys and clicks anywhere, starting with the selected object.</summary>
    void Fiddle(QBWorldObjectClient wo)
    {
        List<Key> pressed = [];
        Note("One", "starts pressing keys with", wo);
        for (int left = random.Next(10); left > 0; left--)
        {
            // The pointer can be over windows, other objects or nothing at all.
            Input.FeedPointer(new Vector2(random.Next(1200), random.Next(800)));
            pressed.Add(Any(editorKeys));
            Press(pressed[^1]);
            Wait(random.Next(30));
        }
        Note("One", $"has pressed {string.Join(", ", pressed)}");
        CloseWindows();
        Editor.Event = EditorEvent.ESTerrainEdit;
    }

    /// <summary>Afterwards, all keys work. The editor ignores them while it waits for the server.</summary>
    void CloseWindows()
    {
        WaitUntil(() => !Editor.LockState, 3000);
        // Return may have opened the chat.
        if (InputField.Active is not null)
            Press(Key.Escape);
        Screens.UIStack.PopToGroup(UIGroupFlags.MainUI);
        // Closed windows still block keys in the next frame.
        run.Frames(2);
    }

    void Playtest()
    {
        // The caller has already asked for the playtest. Only the state is awaited here.
        ExpectState(EditorEvent.ESWalkMode);
        Wait(random.Next(100));
        // The others may be moving or deleting it.
        if (QBGameControllerBase.LocalPlayer.PlayAvatar is { } avatar && Things() is { Count: > 0 } things && Choose(things) is var wo)
        {
            Note("One", "uses", wo);
            avatar.SetTransform(wo.WorldPosition + Vector3.UnitY, Quaternion.Identity);
            Wait(random.Next(100));
            // During the wait, the avatar may have died or been replaced, so its scene object can
            // be gone.
            avatar.SceneObject.OrNull()?.Get<UseInteractorHandler>().OrNull()?.Use();
            Wait(random.Next(200));
        }
        Press(Key.P);
        ExpectState(EditorEvent.ESTerrainEdit);
    }

    /// <summary>
    /// Waits for up to 100 seconds. If that isn't enough, the message shows the actual state, the
    /// lock and the open windows.
    /// </summary>
    void ExpectState(EditorEvent state) => Expect(WaitUntil(() => Editor.CurEvent == state, 10_000)
        ? [] : [$"{Editor.CurEvent}, locked: {Editor.LockState}", .. Scenes.FindFirst<UIStack>()!.Names], $"doesn't reach {state}");

    /// <summary>Returns false if another builder is using the object.</summary>
    bool Select(int id)
    {
        // Compared below to find out whether selecting has entered a group. Then the server has to
        // hear of it first: by settling, or by waiting a second if the connection is down, since
        // settling needs it.
        int before = Editor.Selection.ParentGroupID;
        // Enters the groups around it first.
        if (Editor.Selection.SelectWO(id, addToSelection: false, showVisuals: true) is null)
            return false;
        Editor.Event = EditorEvent.ObjectSelected;
        // Between entering a group and moving something in it, builders need at least this long.
        if (Editor.Selection.ParentGroupID == before)
            Wait(1);
        else if (connection.IsInterrupted)
            Wait(100);
        else
            run.Settle();
        // The selection can be lost during the wait, for example if somebody else takes or deletes
        // the object.
        return Editor is { CurEvent: EditorEvent.ObjectSelected, SingleSelectedWO: not null };
    }

    /// <summary>The selected object follows the pointer until a click.</summary>
    void Place()
    {
        for (int moves = random.Next(8); moves > 0; moves--)
        {
            Input.FeedPointer(new Vector2(random.Next(300, 900), random.Next(300, 500)));
            Wait(random.Next(10));
        }
        // One in six times there is no click, so the action ends with the object still at the
        // pointer.
        if (random.Next(6) == 0)
            return;
        Press(Key.MouseLeft);
    }

    void Press(Key key)
    {
        // Pressing and releasing need a frame each, or the key would never be seen as held. The
        // others don't act in these two frames.
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(1);
    }

    void EditCube(QBCubeModelBase model)
    {
        // There are only 18 cells, so builders often change the same cube.
        var cell = new IntVector(random.Next(3), random.Next(3), random.Next(2));
        if (model.GetCube(cell) is null)
            model.AddCube(cell, new Cube(new CubeCell((byte)random.Next(1, 20))));
        else if (random.Next(2) == 0)
            model.SetMaterial(cell, Any(Enum.GetValues<Face>()), (byte)random.Next(1, 20));
        else if (model.CubeCount > 1)
            model.RemoveCube(cell);
    }

    // The simulated builders.

    sealed class Builder(SimulatedClient client, string name)
    {
        /// <summary>
        /// Replaced when the builder rejoins.
        /// </summary>
        public SimulatedClient Client { get; set; } = client;

        /// <summary>The steps of the current action. Others act between them.</summary>
        public IEnumerator<bool> Steps { get; set; } = Enumerable.Empty<bool>().GetEnumerator();

        public override string ToString() => name;
    }

    void Build(Builder builder)
    {
        // This runs exactly one step. Creating the next action runs nothing yet: an iterator
        // starts with the first MoveNext, so its choice of an object is made one step later, with
        // the world of that moment.
        builder.Client.Peer.Service();
        if (!builder.Steps.MoveNext())
        {
            builder.Steps = Act(builder, builder.Client).GetEnumerator();
        }
        else if (random.Next(50) == 0)
        {
            // In the middle of something.
            Note(builder, "rejoins");
            // The old steps are dropped without finishing them. The server has to release whatever
            // the client still held or locked.
            builder.Client.Dispose();
            builder.Client = SimulatedClient.Join(run.Server, $"{builder}", QBGameMode.Edit);
            builder.Steps = Act(builder, builder.Client).GetEnumerator();
        }
    }

    IEnumerable<bool> Act(Builder builder, SimulatedClient client)
    {
        // The choice is made from the server's world, because a simulated client doesn't track it
        // here. Skipping the first element leaves out the object itself, so only the groups around
        // it have to be plain.
        var things = Ask(world => world.Objects.Where(wo => !fixtures.Contains(wo.Id)
            && wo.Kind.Interaction.HasFlag(InteractionFlags.Selectable)
            && world.SelfAndAncestors(wo).Skip(1).All(group => group.WorldObjectType == WorldObjectType.Group))
            .ToArray());
        if (things.Length == 0)
            yield break;
        var wo = Choose(things);
        var (id, group) = (wo.Id, wo.GroupId);
        // This can be the same object again, so the cases below have to cope with equal ids.
        int second = Any([.. things.Where(other => other.GroupId == group)]).Id;
        switch (random.Next(15))
        {
            case 0 or 1 or 2:
                client.Send(new SetEditedObject(group == root ? 0 : group));
                // A return code of 0 means success. It differs if somebody else holds the object
                // or it is gone, and then nothing is moved.
                if (client.Ask(new TransferOwnership(id, client.Actor, false)).ReturnCode == 0)
                {
                    Note(builder, "takes", wo);
                    var position = new Vector3(random.Next(20), 20, random.Next(20));
                    for (int moves = random.Next(10); moves > 0; moves--)
                    {
                        // After each pose the others get a turn, so the object is held while they
                        // try to use it.
                        client.ReportPose(position += new Vector3(random.Next(3), 0, random.Next(3)), of: id);
                        yield return true;
                    }
                    Note(builder, $"releases at {position}:", wo);
                    client.Ask(new TransferOwnership(id, 0, true, position, Quaternion.Identity));
                }
                client.Send(new SetEditedObject(0));
                break;
            case 3 or 4 when things.Length < MaxThings:
                Note(builder, "copies", wo);
                client.Send(new CloneWorldObjectTree(id, 0, random.Next(2) == 0, false));
                break;
            // Reached only at the limit, where this action deletes instead of copying. So the
            // number of things goes down again.
            case 3 or 4:
                if (client.Ask(new UnregisterWorldObject(id)).ReturnCode == 0)
                    Note(builder, "deletes", wo);
                break;
            case 5 or 6:
                // Clients lock objects before they group them.
                int[] members = [.. new[] { id, second }.Distinct()
                    .Where(member => client.Ask(new LockHierarchy(member, true)).ReturnCode == 0)];
                Note(builder, $"locks {string.Join(" and ", members)}");
                for (int steps = random.Next(20); steps > 0; steps--)
                    yield return true;
                // Only grouped if both were different and could be locked. The locks are released
                // below in either case.
                if (members.Length == 2 && client.Create(BuiltInItem.Group, group) is { } made)
                {
                    client.Ask(new TransferOwnership(made, client.Actor, false));
                    yield return true;
                    client.Ask(new TransferWorldObjectsToGroup(made, members));
                    client.Ask(new TransferOwnership(made, 0, false));
                }
                Note(builder, "unlocks them");
                foreach (int member in members)
                    client.Ask(new LockHierarchy(member, false));
                break;
            case 7:
                client.Send(new AddLink(id, second));
                client.Send(new AddObjectLink(Any([.. things.Where(other => other.HasObjectConnector).Append(wo)]).Id, id));
                // The object belongs to the server's world, so its links are read through Ask and
                // not directly from here.
                if (random.Next(2) == 0 && Ask(_ => wo.OutputLinkRefs.Concat(wo.InputLinkRefs).FirstOrDefault()) is { } link)
                    client.Send(new RemoveLink(link.Id));
                break;
            case 8:
                Note(builder, "changes settings of", wo);
                if (wo.WorldObjectType == WorldObjectType.AvatarSpawnRoleCreator)
                    client.Send(new SetSpawnRoleBody(id, random.Next(1, RoleOutfits.All.Length)));
                // Only numbers with a finite minimum can be drawn from a range. For whole numbers
                // the maximum itself is never drawn.
                if (wo.Kind.DialogSettings.Where(setting => setting.Value is int or float && float.IsFinite(setting.Min)).ToArray()
                    is { Length: > 0 } settings && Any(settings) is var setting)
                    client.Send(new UpdateWorldObjectDataPartial(id, new() { [setting.Name] = setting.Value is int
                        ? random.Next((int)setting.Min, (int)setting.Max) : float.Lerp(setting.Min, setting.Max, random.NextSingle()) }));
                break;
            // The model needs a prototype of its own before it is changed. It may be deleted
            // between the two requests, which gives -1 and ends the action.
            case 9 or 10:
                if (wo.WorldObjectType != WorldObjectType.CubeModel || client.Ask(new RequestWoUniquePrototype(null, id)).ReturnCode != 0
                    || Ask(world => world.Find(id) is { } model ? world.PrototypeOf(model)!.Id : -1) is not (> 0 and var prototype))
                    break;
                Note(builder, "edits cubes of", wo);
                client.Send(new UpdatePrototype(prototype, new CubeDelta(CubeAction.Added,
                    new(random.Next(3), random.Next(3), random.Next(2)), new((byte)random.Next(1, 20))).ToBytes()));
                break;
            case 11:
                client.Create(random.Next(3) == 0 ? BuiltInItem.Group : BuiltInItem.CubeModel, root);
                break;
            case 12:
                Place(client, Any(StandardItems.All));
                break;
            case 13 when things.Length < MaxThings:
                // The answer contains the id of the new item, which is needed to place it. The
                // item goes into the same group as its model.
                if (client.Ask(new AddWorldObjectToInventory(id)) is not { ReturnCode: 0 } saved)
                    break;
                Note(builder, "saves and places", wo);
                client.Send(new AddItemToWorld(saved.Read<InventoryAnswer>().Item, group, 0, true, new(random.Next(20), 20, 0),
                    Quaternion.Identity, false));
                break;
            case 14:
                Note(builder, "playtests with", wo);
                var avatars = client.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap;
                int avatar = avatars[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
                // Unless another builder is playing, this starts a new round for everybody.
                client.Send(new SetActiveSpawnRole(avatar));
                client.Send(new UpdateWorldObjectRunTimeData(avatar,
                    new() { [LiveValue.SpawnRoleModeType] = (int)SpawnRoleModeType.Playing }));
                client.Stand(Ask(world => Pose.Of(wo, world).Position), avatar);
                // Uses the object in two ways, by entering its trigger and by activating it,
                // without checking whether it supports either.
                client.Send(new EnterTriggerBox([id, avatar]));
                client.Send(new LogicActivateRequest(id, Activate: true));
                for (int steps = random.Next(20); steps > 0; steps--)
                    yield return true;
                Note(builder, "ends the playtest");
                client.Send(new SetActiveSpawnRole(avatars[DefaultSpawnRoleType.BuildModeSpawnRole]));
                break;
        }
    }

    void Place(SimulatedClient client, StandardItem item)
    {
        // Items that aren't free have to be bought first. As messages keep their order, the
        // purchase comes before the placing.
        if (!item.IsFree)
            client.Send(new PurchaseProduct(QBProductType.Item, new(Item: item.Id)));
        client.Send(new AddItemToWorld(item.Id, root, 0, true, new(random.Next(20), 20, random.Next(20)), Quaternion.Identity, false));
    }

    // Everybody pauses.

    void Pause()
    {
        // There is no limit here, since interruptions end by themselves. The others continue to
        // build during these waits, so they are stopped only afterwards.
        WaitUntil(() => !connection.IsInterrupted, int.MaxValue);
        Expect(WaitUntil(() => !Editor.LockState, 30_000) ? [] : [$"{Editor.CurEvent}"], "still locked");
        Editor.Event = EditorEvent.ESTerrainEdit;
        Screens.UIStack.PopToGroup(UIGroupFlags.MainUI);
        foreach (var other in others)
        {
            // Finishes actions that have begun, so held objects are released and locks removed. No
            // new ones start, as only Build creates them.
            while (other.Steps.MoveNext())
                run.Frames(1);
            other.Client.Settle();
        }
        run.Settle();
        // Copies that were canceled before they arrived are deleted then. Somebody who joins in between would still receive them.
        run.Settle();
    }

    void Compare()
    {
        // The order goes from the client's world to the saved file, then to objects that somebody
        // still holds, and to errors. All of it requires that nobody acts any more.
        AssertSame(() => WorldState.OfServer(run));
        ExpectSoon(() =>
        {
            using var file = run.Server.Worlds.Open(planet);
            return [.. WorldState.OfSaved(file.Read()).Compare(Ask(WorldState.OfSaved)).Take(20).Select(found => found.Text)];
        }, "saved differently");
        ExpectSoon(() => [.. Things().Where(wo => wo.OwnerActorNr != 0)
            .Select(wo => $"{wo} by {wo.OwnerActorNr}")], "still held");
        Expect([.. run.TakeErrors().Concat(serverErrors).Distinct()], "errors");
        // Everything up to here has been confirmed, so the next failure only lists what came after
        // it.
        actions.Clear();
    }

    void Check()
    {
        StartRound();
        // After rejoining, everything looks the same. First, highlights have to fade out.
        Input.FeedPointer(default);
        run.Frames(100);
        // Taken after the fade and before leaving, so that it shows the world as it came about
        // through single messages. After rejoining, it is built from the complete state instead.
        var look = Look();
        run.Leave();
        Join(othersBuild: false);
        ExpectSoon(() =>
        {
            var now = Look();
            // Names from both sides are used, so objects that exist on only one side are found as
            // well.
            return [.. look.Keys.Union(now.Keys).Where(name => look.GetValueOrDefault(name) != now.GetValueOrDefault(name))
                .Select(name => $"{name}: {look.GetValueOrDefault(name)}, and after rejoining {now.GetValueOrDefault(name)}")];
        }, "different look");
        AssertSame(() => WorldState.OfServer(run));
        int newcomer;
        // A newcomer receives the world in one piece. Comparing with it also covers what the
        // server sends to those who join late.
        using (var client = SimulatedClient.Join(run.Server, "Four", QBGameMode.Edit))
        {
            newcomer = client.AvatarId;
            run.Until(() => Registry.Contains(newcomer));
            AssertSame(() => WorldState.Of(client));
        }
        // Waits until the newcomer's avatar has gone, so that it can't disturb later comparisons.
        run.Until(() => !Registry.Contains(newcomer));
        Expect(Editor.ParentGroup is { } entered ? [$"{entered}"] : [], "still in a group");
        // Everybody can build.
        foreach (var other in others)
            Assert.NotNull(other.Client.Create(BuiltInItem.CubeModel, Registry.RootGroup.Id));
        Input.FeedPointer(new Vector2(600, 400));
        Screens.EditorWorldObjectCreation.OnAddNewPrototype("", 1);
        run.Until(() => Editor.CurEvent == EditorEvent.ESInsert);
        run.Frames(20);
        Press(Key.MouseLeft);
        run.Frames(5);
        Expect([.. run.TakeErrors().Concat(serverErrors).Distinct()], "errors");
        Expect(Editor.CurEvent == EditorEvent.EditCubes ? [] : [$"{Editor.CurEvent}", .. Screens.Get<UIStack>()!.Names],
            "can't place a model");
        Editor.Event = EditorEvent.ESTerrainEdit;
    }

    /// <summary>
    /// Returns coins and items that were taken in playtests. Until then they are gray, coins only for the builder who took them.
    /// </summary>
    void StartRound()
    {
        var client = others[0].Client;
        var avatars = client.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap;
        // Switching to the play role starts the round, and switching back right away leaves the
        // builder in build mode. Settling both sides makes sure that the effects have arrived
        // before anything is compared.
        client.Send(new SetActiveSpawnRole(avatars[DefaultSpawnRoleType.DefaultPlayModeSpawnRole]));
        client.Send(new SetActiveSpawnRole(avatars[DefaultSpawnRoleType.BuildModeSpawnRole]));
        client.Settle();
        run.Settle();
    }

    /// <summary>
    /// Lists what the real builder sees: the parts and positions of all objects, and all links. Objects too far away are hidden.
    /// Selection boxes that were fading out on them stay until they are visible again.
    /// </summary>
    Dictionary<string, string> Look()
    {
        // Groups have no parts of their own and are left out. Each entry starts with the position,
        // rounded to one decimal so that tiny differences don't count.
        var look = Things().Where(wo => wo is not QBGroup).ToDictionary(wo => $"{wo.WorldObjectType} {wo.Id}", wo =>
            string.Join(", ", wo.SceneObject.GetAllBelow<Renderer>(includeInactive: true)
                .Where(part => part.Object.Name != "BoxHighlight" && (part.Object.IsActive || part.Object.Name != "SelectionBox"))
                .Select(DescribePart)
                .Concat(wo.SceneObject.GetAllBelow<Collider>(includeInactive: true).Where(part => part.Enabled).Select(_ => "collider"))
                .Prepend($"{wo.SceneObject.Transform.Position:0.0}")));
        // Sorted, because links may be created in another order after rejoining.
        look["Links"] = string.Join(", ", Scenes.Loaded.SelectMany(scene => scene.Roots)
            .SelectMany(top => top.GetAllBelow<LinkObjectBase>()).Where(link => link.LinkID >= 0)
            .Select(link => $"{link.LinkID} {link.BoxCollider.Transform.Position:0.0}").Order());
        return look;

        // For chunks of cube models the size of the mesh is included, so missing or additional
        // cubes at the edge show up.
        static string DescribePart(Renderer part) => part.Object.Name + (part.OverrideMaterial == null ? "" : " gray")
            + (part.Object.Name.StartsWith("chunk") ? $" {part.Object.Get<MeshFilter>()?.Mesh.OrNull()?.Bounds.Size:0.0}" : "");
    }

    /// <summary>Deletes everything. Nothing else may stay.</summary>
    void Clear()
    {
        // The editor first has to report that it has left the model.
        run.Frames(2);
        run.Settle();
        // Only objects directly in the root are deleted, as their members go with them. Half of
        // them are deleted by the real client and half by a simulated one, to cover both ways.
        foreach (var wo in Things().Where(wo => wo.GroupId == root))
            if (random.Next(2) == 0)
                Screens.DeleteWoid(wo.Id);
            else
                others[0].Client.Send(new UnregisterWorldObject(wo.Id));
        ExpectSoon(() => [.. Things().Select(wo => $"{wo}")], "can't be deleted");
        run.Frames(100);
        // The world is empty here each time, which gives the check the same situation that it
        // needs. It can report something from the eighth stretch on, so only longer runs find
        // growth.
        Expect(growth.FindGrowing(), "keeps growing");
    }

    /// <summary>Whether a value may differ, such as those of avatars and stars of playtests that have ended.</summary>
    static bool IsUnsteady(WorldObjectType type, string fact) => type switch
    {
        WorldObjectType.PlayModeAvatar => fact is "position" or "rotation" || fact.StartsWith("value"),
        WorldObjectType.BuildModeAvatar => fact.StartsWith("value"),
        // Clients set it when a setting changes.
        WorldObjectType.SentryGun or WorldObjectType.AdvancedGhost => fact == "value deaths",
        // Restarts while a builder tries other settings. Copies continue from there.
        WorldObjectType.PulseBox => fact == "value currentStartTime",
        // The server updates it now and then.
        WorldObjectType.GamePassProgressionDataObject => fact.StartsWith("setting"),
        WorldObjectType.CollectibleItem => fact.StartsWith("value"),
        // Only the builder who saves a model in the inventory receives its new id.
        WorldObjectType.CubeModel => fact == "item",
        _ => false,
    };

    /// <summary>
    /// The expected state is passed as a function, because it is read again on each try. At most 20
    /// differences are listed.
    /// </summary>
    void AssertSame(Func<WorldState> expected) => ExpectSoon(
        () => [.. WorldState.OfClient().Compare(expected(), IsUnsteady).Take(20).Select(found => found.Text)], "different worlds");

    /// <summary>Movements are shown later, and the server may still wait for a connection that has ended.</summary>
    void ExpectSoon(Func<string[]> findFaults, string what)
    {
        // Tries up to 30 more times, with frames worth 0.6 seconds in between: 3 frames if
        // FrameTime is 20, or 60 if it is 1. The faults of the last try are the ones reported.
        string[] faults = findFaults();
        for (int tries = 0; tries < 30 && faults.Length > 0; tries++, faults = findFaults())
            run.Frames(60 / run.FrameTime);
        Expect(faults, what);
    }

    /// <summary>
    /// The seed selects the same random choices again, and the step and the notes since the last
    /// pause show where to look. An empty array means success.
    /// </summary>
    void Expect(string[] faults, string what) => Assert.True(faults.Length == 0,
        $"Seed {seed}, step {step}, {what}:\n{string.Join('\n', faults)}\nBefore:\n    {string.Join("\n    ", actions)}");
}
