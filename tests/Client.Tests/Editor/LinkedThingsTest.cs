/*
 * Operates the editor with simulated mouse and keyboard input, and compares the result with the
 * client's world and, for links, with the server's. The constructor adds the objects to the sample
 * world, joins and points the camera at them. That view matters to all gestures, because Feed
 * turns a point in the world into a pixel through the main camera. Pull and Click are built from
 * Point and Key, which run one frame per step. Where an answer has to come late, PauseRoom holds
 * the server back while the test continues.
 */
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Editor;

/// <summary>A lever, two lights high above the ground, and a platform. The builder links and deletes them.</summary>
public sealed class LinkedThingsTest : IDisposable
{
    /// <summary>
    /// Far above the island, so that a click next to the objects hits nothing. The lever is at (-3,
    /// 60, 0) and the lights are at (3, 60, 0) and (9, 60, 0).
    /// </summary>
    static readonly Vector3 place = new(0, 60, 0);

    readonly RunningGame run;
    readonly int lever, lamp, other, lift;

    public LinkedThingsTest()
    {
        // Filled when the server builds the world, so the ids can only be read after joining.
        // Their order is that of the fields: lever, lamp, other, lift.
        int[] made = [];
        run = new(options =>
        {
            // The previous factory has to be kept in a variable. If the new one read the option
            // instead, it would call itself without end.
            var build = options.SampleWorld!;
            options.SampleWorld = () =>
            {
                var world = build();
                var platform = StandardItems.Of(QBWorldObjectDocumentationType.MovingPlatform);
                made = [.. new[] { (WorldObjectType.UseLever, -3f), (WorldObjectType.PointLight, 3f), (WorldObjectType.PointLight, 9f) }
                    .Select(thing => world.Create(thing.Item1, world.Root.Id, place + thing.Item2 * Vector3.UnitX).Id),
                    world.Add(Server.World.Read(new BytePacker(platform.Package)), world.Root).Id];
                return world;
            };
        });
        run.Join("One", QBGameMode.Edit);
        (lever, lamp, other, lift) = (made[0], made[1], made[2], made[3]);
        MainCameraManager.Instance.CancelTransitionCam();
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place + new Vector3(1, 5, -16));
        // Gives the camera time to apply the view before the first pixel is computed from it.
        run.Frames(5);
    }

    static EditorStateMachine Editor => ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;

    /// <summary>
    /// Looks the object up at each call, so the result reflects what the client's world contains at
    /// that moment.
    /// </summary>
    static QBWorldObjectClient Find(int id) => QBGameControllerBase.WOCM.GetWorldObjectClient(id)!;

    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
    }

    [Fact]
    public void Link_DraggedFromEitherEnd_ConnectsObjects()
    {
        // Dragging an object moves it, while dragging its connector must not. The position is
        // compared after both links.
        var before = Find(lever).WorldPosition;
        Pull(Find(lever).GetOutputConnectorPos(), Find(lamp).GetInputConnectorPos());
        AssertLinks(lamp);
        // Pulled from the light to the lever. The server must still store the lever as the output.
        Pull(Find(other).GetInputConnectorPos(), Find(lever).GetOutputConnectorPos());
        AssertLinks(lamp, other);
        Assert.Equal((before, EditorEvent.ESTerrainEdit), (Find(lever).WorldPosition, Editor.CurEvent));

        // A duplicate, a link into the air, and one back to its own connector, which then waits for the next click.
        Pull(Find(lever).GetOutputConnectorPos(), Find(lamp).GetInputConnectorPos());
        Pull(Find(lever).GetOutputConnectorPos(), place + new Vector3(0, -3, 0));
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        // Pull moves away and comes back, so the button is released where it was pressed. The
        // editor takes this as the first of two clicks and keeps the link open.
        Pull(Find(lever).GetOutputConnectorPos(), Find(lever).GetOutputConnectorPos());
        Assert.Equal(EditorEvent.ESAddLink, Editor.CurEvent);
        Point(place + new Vector3(0, -3, 0));
        Click(Engine.Key.MouseLeft);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        // AssertLinks accepts the first match, so a wrong link that was still on its way would go
        // unnoticed without this.
        run.Settle();
        AssertLinks(lamp, other);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>On a slow machine, the link stayed at the pointer after the release.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Link_DraggedWithinOneOrTwoFrames_ConnectsObjects(bool isReleasedLater)
    {
        Point(Find(lever).GetOutputConnectorPos());
        Input.FeedKey(Engine.Key.MouseLeft, true);
        // Without this frame, press, movement and release all fall into one frame. With it, the
        // press has its own and the other two share the next.
        if (isReleasedLater)
            run.Frames(1);
        // Feed instead of Point, which would run a frame between the movement and the release.
        Feed(Find(lamp).GetInputConnectorPos());
        Key(Engine.Key.MouseLeft, false);
        // Moves the pointer away from the lamp. A link that still followed it would not end there.
        Point(place);
        run.Frames(3);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        AssertLinks(lamp);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The builder returns from another program with a click into the world.</summary>
    [Fact]
    public void Click_ActivatesWindow_KeepsSelectionAndLink()
    {
        var air = place + new Vector3(-6, 3, 0);
        Select(lamp, other);
        // The click in Return goes into the air, which would normally clear the selection. The
        // same click is repeated below without a change of focus, to show that it then does.
        Return();
        // The expected ids are not sorted, so this relies on the lamp having been created before
        // the other light.
        Assert.Equal([lamp, other], Editor.Selection.SelectedIDs.Order());
        Point(air);
        Click(Engine.Key.MouseLeft);
        Assert.Empty(Editor.Selection.SelectedIDs);

        // Leaves a link open that waits for its second click, which the activating click must not
        // use up.
        Pull(Find(lever).GetOutputConnectorPos(), Find(lever).GetOutputConnectorPos());
        Return();
        Assert.Equal(EditorEvent.ESAddLink, Editor.CurEvent);
        Point(Find(lamp).GetInputConnectorPos());
        Click(Engine.Key.MouseLeft);
        AssertLinks(lamp);

        void Return()
        {
            // The click has to follow directly after the focus returns, since that is what makes
            // it the activating one.
            Input.FeedFocus(false);
            run.Frames(2);
            Input.FeedFocus(true);
            Point(air);
            Click(Engine.Key.MouseLeft);
            // Clicks within this time could still be the one that activated the window.
            Thread.Sleep(300);
            run.Frames(3);
        }
    }

    [Fact]
    public void Object_Dragged_StaysUnderPointerFromStart()
    {
        // The lever is grabbed at the middle of its collider, which needn't be its position. It
        // therefore has to keep its distance to the pointer instead of jumping to it.
        var middle = Find(lever).Collider!.Bounds.Center;
        Point(middle);
        Key(Engine.Key.MouseLeft, true);
        // The whole way is covered in a single frame, so none of the first movement may be lost
        // when the drag begins.
        Point(middle + new Vector3(0, 0, 4));
        run.Frames(3);
        Key(Engine.Key.MouseLeft, false);
        // The pointer moved by 4 along Z, so the lever has to go from (-3, 60, 0) to (-3, 60, 4).
        Assert.InRange(Vector3.Distance(place + new Vector3(-3, 0, 4), Find(lever).WorldPosition), 0, 0.1f);
    }

    [Fact]
    public void LinkDrag_ObjectDeleted_IsCanceled()
    {
        // Done step by step, because Pull would release the button and complete the gesture before
        // the lever is deleted.
        Point(Find(lever).GetOutputConnectorPos());
        Key(Engine.Key.MouseLeft, true);
        Point(place);
        Assert.Equal(EditorEvent.ESAddLink, Editor.CurEvent);
        QBGameControllerBase.WOCM.UnregisterWorldObject(lever);
        run.Until(() => !QBGameControllerBase.WOCM.Contains(lever));
        run.Frames(2);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        // The button is still down when the link is canceled, and its release must not cause an
        // error.
        Key(Engine.Key.MouseLeft, false);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>There is nothing behind the line, so a left click has no effect either.</summary>
    [Fact]
    public void LinkMenu_OpenedByRightClick_ReturnsToTerrainEditing()
    {
        Pull(Find(lever).GetOutputConnectorPos(), Find(lamp).GetInputConnectorPos());
        AssertLinks(lamp);
        run.Frames(5);
        // The middle between the two connectors lies on the line and away from both objects, so
        // the click can only hit the link.
        Point((Find(lever).GetOutputConnectorPos() + Find(lamp).GetInputConnectorPos()) / 2);
        Click(Engine.Key.MouseLeft);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        Click(Engine.Key.MouseRight);
        run.Frames(3);
        var menu = Scenes.FindFirst<ContextMenu>()!;
        Assert.Equal(EditorEvent.ObjectSelected, Editor.CurEvent);
        Input.FeedPointer(menu.Object.GetBelow<ContextMenuButton>()!.Rect.ScreenPosition);
        run.Frames(1);
        Click(Engine.Key.MouseLeft);
        // Without arguments, this waits until the server has no links at all, so the chosen button
        // has to remove this one.
        AssertLinks();
        run.Frames(2);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
    }

    [Fact]
    public void Delete_GroupOfObjects_RequiresConfirmation()
    {
        // A single light with unchanged settings is the counterpart: it goes without a question.
        Select(other);
        Click(Engine.Key.Delete);
        run.Until(() => !QBGameControllerBase.WOCM.Contains(other));
        Assert.Null(Scenes.FindFirst<DeleteConfirmation>());

        Select(lever, lamp);
        Editor.PushState(EditorEvent.ESWaitForGroup);
        run.Until(() => Editor.SingleSelectedWO is QBGroup);
        int group = Editor.SingleSelectedWO!.Id;
        run.Frames(3);
        // Neither key may delete: Return must not count as consent, and Escape only closes the
        // question. The group has to stay selected, as the next round starts with the Delete key
        // again.
        foreach (var key in (Key[])[Engine.Key.Return, Engine.Key.Escape])
        {
            Click(Engine.Key.Delete);
            run.Frames(5);
            Assert.NotNull(Scenes.FindFirst<DeleteConfirmation>());
            Click(key);
            run.Frames(5);
            Assert.Null(Scenes.FindFirst<DeleteConfirmation>());
        }
        // A deletion sent by mistake would show only after the server has answered.
        run.Settle();
        Assert.Equal(group, Editor.SingleSelectedWO?.Id);
        Click(Engine.Key.Delete);
        run.Frames(5);
        Scenes.FindFirst<DeleteConfirmation>()!.DeleteButton.Click();
        run.Until(() => !QBGameControllerBase.WOCM.Contains(group) && !QBGameControllerBase.WOCM.Contains(lever));
        run.Frames(2);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Group_WorldIsFull_BuilderReadsTheReason()
    {
        const int MaxObjects = 50_000;
        // Fills the world on the server itself, up to the count at which a group no longer fits.
        // If the server accepted more objects than this constant, the group would be created and
        // the message would be missing.
        run.AskServer(world =>
        {
            while (world.ObjectCount < MaxObjects)
                world.Create(WorldObjectType.PointLight, world.Root.Id, default);
            return 0;
        });
        Select(lever, lamp);
        Click(Engine.Key.J);
        run.Until(() => Editor.CurEvent != EditorEvent.ESWaitForGroup);
        run.Settle();
        run.Frames(3);
        Assert.Contains(Scenes.FindFirst<UIStack>()!.Object.GetAllBelow<Text>(), text => text.Value.StartsWith("This world is full."));
    }

    /// <summary>The keys for grouping and for playtesting, in quick succession.</summary>
    [Fact]
    public void Group_PlaytestRequestedMeanwhile_IsCompleted()
    {
        Select(lever, lamp);
        Click(Engine.Key.J);
        // Confirms that the group is still outstanding, since the request to play has to come
        // during the wait.
        Assert.Equal(EditorEvent.ESWaitForGroup, Editor.CurEvent);
        ((IEditModeController)QBGameControllerBase.EditModeUI!).EnterPlayMode();
        run.Until(() => Editor.SingleSelectedWO is QBGroup);
        run.Frames(2);
        // The group is completed and selected, and the editor has not gone on to walk mode.
        Assert.Equal(EditorEvent.ObjectSelected, Editor.CurEvent);
    }

    /// <summary>Otherwise, shots would pass through its objects, and they would be missing in pictures of the world.</summary>
    [Fact]
    public void Playtest_StartedWithinGroup_PutsObjectsBackIntoWorld()
    {
        // Entering a group changes the layer of its objects. The check after entering proves that
        // there is something to restore, without which the last one would mean nothing.
        int layer = Find(lever).SceneObject.Layer;
        Select(lever, lamp);
        Editor.PushState(EditorEvent.ESWaitForGroup);
        run.Until(() => Editor.SingleSelectedWO is QBGroup);
        Editor.SingleSelectedWO!.OnEnterObject(Editor);
        run.Frames(2);
        Assert.NotEqual(layer, Find(lever).SceneObject.Layer);
        ((IEditModeController)QBGameControllerBase.EditModeUI!).EnterPlayMode();
        run.Until(() => Editor.CurEvent == EditorEvent.ESWalkMode);
        Assert.Equal(layer, Find(lever).SceneObject.Layer);
    }

    /// <summary>Delete could be meant for an item, and Escape closes the window.</summary>
    [Fact]
    public void Keys_InventoryOpen_DoNotReachEditor()
    {
        var screens = (Component)QBGameControllerBase.EditModeUI!;
        Select(other);
        screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
        run.Frames(2);
        Click(Engine.Key.Delete);
        Click(Engine.Key.Escape);
        // Without waiting for the server, the object would still be there even if the key had
        // deleted it.
        run.Settle();
        run.Frames(2);
        Assert.Null(screens.Get<IUIStack>()!.Peak()!.Get<InventoryController>());
        Assert.Equal(other, Editor.SingleSelectedWO?.Id);

        // The pause keeps the editor waiting for the copy, so Escape could also cancel this wait.
        // It may only close the inventory.
        using (run.PauseRoom())
        {
            Click(Engine.Key.Q);
            screens.Get<IPlayerInventory>()!.Activate(UIPushOption.Blocking);
            run.Frames(2);
            Click(Engine.Key.Escape);
            Assert.Equal(EditorEvent.ESWaitForClone, Editor.CurEvent);
        }
    }

    [Fact]
    public void Clone_CanceledBeforeItArrives_LeavesNothingBehind()
    {
        Select(other);
        // The key is not released here. Resetting the input at the end of the test takes care of
        // it.
        Key(Engine.Key.Q, true);
        Assert.Equal(EditorEvent.ESWaitForClone, Editor.CurEvent);
        Editor.Event = EditorEvent.ESTerrainEdit;
        // The copy has to arrive before the client can have it removed, so settling once could be
        // too early.
        run.Settle();
        run.Settle();
        // Only the two lights of the constructor may be left.
        Assert.Equal(2, QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PointLight).Count);
    }

    /// <summary>On a slow connection, the builder cancels and tries again.</summary>
    [Fact]
    public void Clone_RepeatedBeforeFirstArrives_CreatesOne()
    {
        // In the second round, the assignment of the event cancels the clone that the first has
        // requested. Both requests are then waiting when the room continues.
        using (run.PauseRoom())
            for (int left = 2; left > 0; left--)
            {
                Editor.Event = EditorEvent.ESTerrainEdit;
                Select(other);
                Key(Engine.Key.Q, true);
                Key(Engine.Key.Q, false);
                Assert.Equal(EditorEvent.ESWaitForClone, Editor.CurEvent);
            }
        run.Until(() => Editor.CurEvent == EditorEvent.ESTranslate);
        run.Settle();
        run.Settle();
        // Two lights from the constructor and one copy. A fourth would be the canceled one.
        Assert.Equal(3, QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PointLight).Count);
    }

    /// <summary>Not every server sends the copy first.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Clone_ResponseBeforeCopy_SelectsCopyUnlessCanceled(bool isCanceled)
    {
        // The id that the server will give to the copy, provided that ids are consecutive: if the
        // highest is 120, the copy gets 121. It has to be known in advance because the response is
        // simulated before the copy exists.
        int copy = QBGameControllerBase.WOCM.WorldObjects.Keys.Max() + 1;
        Select(other);
        using (run.PauseRoom())
        {
            Key(Engine.Key.Q, true);
            QBGameControllerBase.WOCM.OnCloneWorldObjectTreeResponse(success: true, copy);
            run.Frames(2);
            // A successful response alone must not end the wait, as there is no object to select
            // yet.
            Assert.Equal(EditorEvent.ESWaitForClone, Editor.CurEvent);
            if (isCanceled)
                Editor.Event = EditorEvent.ESTerrainEdit;
        }
        // Holds for the canceled case, too: the copy appears first and is only then removed, for
        // which the following lines allow time.
        run.Until(() => QBGameControllerBase.WOCM.Contains(copy));
        run.Settle();
        run.Settle();
        Assert.Equal(isCanceled ? null : copy, Editor.SingleSelectedWO?.Id);
        Assert.Equal(!isCanceled, QBGameControllerBase.WOCM.Contains(copy));
    }

    /// <summary>On a slow connection, the builder chooses an item by mistake.</summary>
    [Fact]
    public void Item_ChosenBeforeCanceledOneArrives_IsPlaced()
    {
        using (run.PauseRoom())
        {
            ChooseAndCancel(QBWorldObjectDocumentationType.TimeTrigger);
            Choose(QBWorldObjectDocumentationType.Negate);
        }
        // Both items arrive after the pause. The editor has to match them with its requests, since
        // taking the first one would select the time trigger.
        run.Until(() => Editor.CurEvent == EditorEvent.ESInsert);
        run.Settle();
        run.Settle();
        Assert.Equal(QBWorldObjectDocumentationType.Negate, Editor.SingleSelectedWO?.DocumentationType);
        Assert.Empty(QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TimeTrigger));
    }

    /// <summary>The first one stayed where the pointer had been.</summary>
    [Theory]
    [InlineData(QBWorldObjectDocumentationType.Negate)]
    [InlineData(QBWorldObjectDocumentationType.TimeTrigger)]
    public void Item_ChosenWhileAnotherFollowsPointer_ReplacesIt(QBWorldObjectDocumentationType next)
    {
        Choose(QBWorldObjectDocumentationType.TimeTrigger);
        run.Until(() => Editor.CurEvent == EditorEvent.ESInsert);
        // If both items are of the same kind, comparing types can't tell them apart, so the first
        // one is recognized by its id.
        int first = Editor.SingleSelectedWO!.Id;
        Choose(next);
        run.Until(() => Editor.CurEvent == EditorEvent.ESInsert);
        Assert.Equal(next, Editor.SingleSelectedWO?.DocumentationType);
        run.Settle();
        Assert.False(QBGameControllerBase.WOCM.Contains(first));
    }

    /// <summary>The cursor is hidden while the item follows it, and isn't shown again when the session ends meanwhile.</summary>
    [Fact]
    public void Session_EndsWhileItemIsPlaced_ShowsCursor()
    {
        Choose(QBWorldObjectDocumentationType.TimeTrigger);
        // The cursor has to be hidden at this point, or its visibility at the end would prove
        // nothing.
        run.Until(() => Editor.CurEvent == EditorEvent.ESInsert && !Input.CursorVisible);
        run.RestartServer();
        run.Until(() => QBGameControllerBase.DisconnectMessage is not null);
        run.Leave();
        Assert.True(Input.CursorVisible);
        // The lost connection is reported as an error. Exactly one is expected, so any other still
        // fails the test.
        Assert.StartsWith("Client disconnected", Assert.Single(run.TakeErrors()));
    }

    [Fact]
    public void Item_ArrivesAfterCanceling_IsRemovedWithoutDeselecting()
    {
        using (run.PauseRoom())
        {
            ChooseAndCancel(QBWorldObjectDocumentationType.TimeTrigger);
            Select(other);
        }
        // The count is 0 at the beginning, too, so the item must be seen arriving before the wait
        // for its removal means anything.
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TimeTrigger).Count > 0);
        run.Until(() => QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TimeTrigger).Count == 0);
        Assert.Equal(other, Editor.SingleSelectedWO?.Id);
    }

    /// <summary>The canceled item must not be taken for the new group.</summary>
    [Fact]
    public void Group_CanceledItemArrivesMeanwhile_ContainsObjects()
    {
        // The item and the group are both requested during the pause, the item first, so an object
        // that isn't the group arrives while the editor waits for one.
        using (run.PauseRoom())
        {
            ChooseAndCancel(QBWorldObjectDocumentationType.Teleporter);
            Select(lever, lamp);
            Click(Engine.Key.J);
        }
        run.Until(() => Editor.CurEvent != EditorEvent.ESWaitForGroup);
        run.Settle();
        run.Settle();
        // Fails at the cast if the teleporter was selected instead, and at the comparison if the
        // group is empty or has other members.
        Assert.Equal([lever, lamp], ((QBGroup)Editor.SingleSelectedWO!).Children.Select(wo => wo.Id).Order());
    }

    [Fact]
    public void Delete_ConfiguredOrLinkedObject_AsksUnlessCopyExists()
    {
        Pull(Find(lever).GetOutputConnectorPos(), Find(lamp).GetInputConnectorPos());
        AssertLinks(lamp);
        // AssertLinks only looks at the server, while the editor decides from the links that the
        // client knows.
        run.Until(() => Find(lamp).InputLinkRefs.Count == 1);
        AssertAsks(lever);
        AssertAsks(lamp);
        Dim(other);
        AssertAsks(other);
        // Gives the lamp the same range of 3 as the other light. The changed setting now exists
        // twice, so the other light can go without a question.
        Dim(lamp);
        AssertGoes(other);

        // The speed is a setting of one of its parts.
        var platform = ((QBMovingPlatformGroup)Find(lift)).Platform!;
        QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(platform.Id,
            new DataDictionary { { "BlueprintData", new DataDictionary { { "Velocity", "0 2 0" } } } });
        // The setting is typed as object, so the pattern compares the text, where == would compare
        // references.
        run.Until(() => Blueprints.Settings(platform.Data)!["Velocity"] is "0 2 0");
        AssertAsks(lift);

        // The inventory holds the model as it was built. Painting one cube makes it differ from
        // that copy, so the editor asks. Painting it back makes them equal again, and the question
        // is dropped.
        var model = BuildAndKeep();
        Paint(3);
        AssertAsks(model.Id);
        Paint(21);
        AssertGoes(model.Id);

        QBCubeModelInstance BuildAndKeep()
        {
            QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, QBGameControllerBase.WOCM.RootGroup.Id,
                new(1, 21, 0), place, Quaternion.Identity, Vector3.One, localOwner: false, transferOwnershipToServerOnLeave: true);
            // The query is evaluated anew at each use, so the wait sees models that arrive later.
            // The position tells the new one apart from those of the sample world.
            var models = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBCubeModelInstance>().Where(wo => wo.WorldPosition == place);
            run.Until(models.Any);
            var built = models.Single();
            // Forms a wall of 4 by 3 cubes: 5 becomes (1, 1, 0) and 11 becomes (3, 2, 0). Cell 0
            // is left out, and Paint later replaces the cube there.
            for (int cell = 1; cell < 12; cell++)
                built.AddCube(new IntVector(cell % 4, cell / 4, 0), new(new CubeCell(21)));
            built.HandleDelta();
            int before = built.ItemId;
            QBGameControllerBase.OperationRequests.AddWorldObjectToInventory(built.Id);
            // The model gets a new item id when it has been stored, and only then is there a copy
            // to compare with.
            run.Until(() => built.ItemId != before);
            return built;
        }

        void Paint(byte material)
        {
            model.ReplaceCube(default, material);
            model.HandleDelta();
        }

        // Returns only when the change has come back to the client, as a deletion before that
        // would still see the old range.
        void Dim(int id)
        {
            QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(id, "range", 3f);
            run.Until(() => Find(id).Data!["range"] is 3f);
        }

        // If no question is open, the access to its button throws and the test fails. Keeping the
        // object allows further checks with it.
        void AssertAsks(int id)
        {
            Select(id);
            Click(Engine.Key.Delete);
            run.Frames(5);
            Scenes.FindFirst<DeleteConfirmation>()!.KeepButton.Click();
            run.Frames(2);
        }

        // An unexpected question would keep the object in the world, so the wait would fail.
        void AssertGoes(int id)
        {
            Select(id);
            Click(Engine.Key.Delete);
            run.Until(() => !QBGameControllerBase.WOCM.Contains(id));
        }
    }

    /// <summary>
    /// Takes the same way as a choice in the inventory. It doesn't wait for the server, so the
    /// object may arrive later.
    /// </summary>
    void Choose(QBWorldObjectDocumentationType item) => ((Component)QBGameControllerBase.EditModeUI!).Get<IAddItemFromInventory>()!
        .OnAddItemFromInventory(QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.FindItem(StandardItems.Of(item).Id)!);

    /// <summary>
    /// Meant for a paused room, where the item can't arrive before Escape. Its request has been
    /// sent by then, so the object still comes later.
    /// </summary>
    void ChooseAndCancel(QBWorldObjectDocumentationType item)
    {
        Choose(item);
        run.Frames(1);
        Click(Engine.Key.Escape);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
    }

    /// <summary>
    /// The first id replaces the earlier selection and the rest are added. Setting the event
    /// afterwards makes the editor act on the complete selection.
    /// </summary>
    void Select(params int[] things)
    {
        foreach (int id in things)
            Editor.SelectWO(id, addToSelection: id != things[0], showVisuals: true);
        Editor.Event = EditorEvent.ObjectSelected;
        run.Frames(2);
    }

    /// <summary>
    /// Waits until the server's links are exactly those from the lever to the given lights, no more
    /// and no fewer. The links are sorted but the arguments aren't, so lights have to be given in
    /// ascending order of their ids.
    /// </summary>
    void AssertLinks(params int[] lamps) => run.Until(() => run.AskServer(world =>
        world.Links.Values.Select(link => (link.OutputWOID, link.InputWOID)).Order().SequenceEqual(lamps.Select(lamp => (lever, lamp)))));

    /// <summary>
    /// Points in between are raised by one unit and only the last is exact. Even if both ends are
    /// equal, the pointer thus leaves the connector for four frames and returns in the fifth.
    /// </summary>
    void Pull(Vector3 from, Vector3 to)
    {
        const int Steps = 5;
        Point(from);
        Key(Engine.Key.MouseLeft, true);
        for (int i = 1; i <= Steps; i++)
            Point(Vector3.Lerp(from, to, (float)i / Steps) + (i < Steps ? Vector3.UnitY : default));
        Key(Engine.Key.MouseLeft, false);
    }

    void Point(Vector3 point)
    {
        Feed(point);
        run.Frames(1);
    }

    /// <summary>
    /// Doesn't run a frame, so that callers can combine the movement with other input. The point
    /// has to be in the camera's view to give a usable pixel.
    /// </summary>
    static void Feed(Vector3 point)
    {
        var pixel = MainCameraManager.Instance.MainCamera.WorldToScreen(point);
        Input.FeedPointer(new(pixel.X, pixel.Y));
    }

    void Click(Key key)
    {
        Key(key, true);
        Key(key, false);
    }

    /// <summary>
    /// Each change of a key gets its own frame, so Click is a press and a release in two successive
    /// frames. Within this class, Key as an expression means this method, which is why values of
    /// the enumeration are written with Engine in front.
    /// </summary>
    void Key(Key key, bool down)
    {
        Input.FeedKey(key, down);
        run.Frames(1);
    }
}
