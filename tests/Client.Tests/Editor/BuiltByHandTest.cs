/*
 * Drives the cube editor with simulated pointer and key input, then checks the client's cubes,
 * objects and editor state, in many tests also the server's. xUnit creates a new instance per test
 * case, so the constructor joins a game, places one cube model, opens it for editing and aims the
 * camera; Dispose ends the game. Tests about terrain or whole objects first change Editor.Event.
 * The helpers turn points relative to the first cube into pixels. Feed and Tap queue input without
 * running a frame, while Point, Key, Click, Drag and Sweep run frames, which decides what input
 * shares a frame.
 */
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Editor;

/// <summary>
/// Builds with the pointer on a single cube, seen from the right, above and the front. The server must have the same cubes.
/// </summary>
public sealed class BuiltByHandTest : IDisposable
{
    /// <summary>
    /// World position of the model and origin for the points in the tests. Terrain cells are 4
    /// units wide and centred on multiples of 4, so terrain cell (2, 15, 0) is centred at (8, 60,
    /// 0), which the tests write as (8, 0, 0). The model's own cubes are 1 unit wide at scale 1.
    /// </summary>
    static readonly Vector3 place = new(0, 60, 0);

    /// <summary>
    /// Owns the server and the client's game for one test case. Game state is reached through
    /// static members, so it must be disposed before the next case starts.
    /// </summary>
    readonly RunningGame run = new();
    /// <summary>
    /// The model from the constructor, whose first cell is (0, 0, 0). Cells, Reach and
    /// AssertServerHasTheSame read this model, not the current selection.
    /// </summary>
    readonly QBCubeModelInstance model;

    public BuiltByHandTest()
    {
        // Joining comes first because the requests, the world objects and the editor used below
        // belong to the joined session.
        run.Join("One", QBGameMode.Edit);
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, QBGameControllerBase.WOCM.RootGroup.Id,
            new(1, 21, 0), place,
            Quaternion.Identity, Vector3.One, localOwner: false, transferOwnershipToServerOnLeave: true);
        // The request is answered by the server, so the model exists on the client only some
        // frames later.
        run.Until(() => Find() is not null);
        model = Find()!;
        run.Frames(3);
        // The model must be selected before the event is set, since EditCubes acts on the
        // selection.
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: false);
        Editor.Event = EditorEvent.EditCubes;
        run.Frames(2);
        // Ends a running camera transition before the view is set, so that it can't move the
        // camera afterwards. The pointer helpers project through this camera, so a view that still
        // moves would make the clicks miss.
        MainCameraManager.Instance.CancelTransitionCam();
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place + new Vector3(7, 7, -9));
        run.Frames(3);

        // Finds the model by its exact position. Float equality works here because the requested
        // coordinates are whole numbers.
        QBCubeModelInstance? Find() => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBCubeModelInstance>()
            .FirstOrDefault(wo => wo.WorldPosition == place);
    }

    /// <summary>
    /// Looked up on each use, because the state machine belongs to the current edit mode screen.
    /// Throws if that screen is missing or isn't the desktop one.
    /// </summary>
    static EditorStateMachine Editor => ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;

    public void Dispose()
    {
        // Input is static, so a key that a failed test left pressed would otherwise still be down
        // in the next one.
        Input.Reset();
        run.Dispose();
    }

    /// <summary>
    /// Goes through the basic edits of one model in sequence; each step starts from the shape that
    /// the previous one left.
    /// </summary>
    [Fact]
    public void Drag_FaceEdgeOrCorner_FollowsPointerAcrossCells()
    {
        // Clicks on the top, pushes the new face in by half a cell, and moves it back with a click.
        Click(new(0, 0.5f, 0));
        // A click on the top face at y = 0.5 adds the cell above it, (0, 1, 0).
        Assert.Equal("0 0 0, 0 1 0", Cells());
        Drag(new(0, 1.5f, 0), new(0, 1, 0));
        // An untouched face is 0.5 from the cell's center. Pushing it from y = 1.5 to y = 1 puts
        // it level with the center of cell (0, 1, 0), so the distance is 0.
        Assert.Equal(0, Reach(new(0, 1, 0), Vector3.UnitY));
        Click(new(0, 1, 0));
        Assert.Equal(0.5f, Reach(new(0, 1, 0), Vector3.UnitY));

        // Drags two and a half cells to the right, and then back through the cubes until half of the first is left.
        Drag(new(0.5f, 0, 0), new(3, 0, 0));
        // The face went from x = 0.5 to x = 3. Cells 1 and 2 are full, and cell 3, which spans 2.5
        // to 3.5, is half filled but still counts as a cell.
        Assert.Equal("0 0 0, 0 1 0, 1 0 0, 2 0 0, 3 0 0", Cells());
        Assert.Equal(0, Reach(new(3, 0, 0), Vector3.UnitX));
        Drag(new(3, 0, 0), new(1, 0, 0));
        // The face is back at x = 1. Cells 2 and 3 are gone and half of cell 1 remains.
        Assert.Equal("0 0 0, 0 1 0, 1 0 0", Cells());
        Assert.Equal(0, Reach(new(1, 0, 0), Vector3.UnitX));

        // Drags the upper front edge forward, which creates a slope. Then one of its corners.
        Drag(new(0, 1.45f, -0.5f), new(0, 1.45f, -1));
        // The upper corners were pulled to z = -1, the center of the new cell, which gives 0. The
        // lower ones stayed at z = -0.5, on the side of the old cell, so their reach toward the
        // front is -0.5 and its negation 0.5.
        Assert.Equal((0, 0.5f), (Reach(new(0, 1, -1), -Vector3.UnitZ), -Reach(new(0, 1, -1), -Vector3.UnitZ, onTop: false)));
        // Four cells are expected: the three from before and the slope at (0, 1, -1).
        Assert.Equal(6, Cells().Split(',').Length + 2);
        AssertServerHasTheSame();
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The player hasn't bought the material.</summary>
    [Fact]
    public void NewModel_RejectedByServer_EndsWaiting()
    {
        // Material ids. The server refuses the first for this player and accepts the second, which
        // is also the material of the cubes that the tests add.
        const byte Bouncy = 54, Stone = 21;
        // The object that requests new models and moves the editor into its waiting state.
        var creation = ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditorWorldObjectCreation;
        foreach (var (material, next) in ((byte, EditorEvent)[])[(Bouncy, EditorEvent.ESTerrainEdit), (Stone, EditorEvent.ESInsert)])
        {
            Editor.CubeModelingStateMachine.CurrentMaterialId = material;
            creation.OnAddNewPrototype("", 1);
            // Checked before a frame runs, so the answer can't have changed the state yet. After
            // that, a refusal must lead back to terrain editing and an acceptance to inserting.
            // The refused material comes first, so the second pass also shows that the editor
            // still works after a refusal.
            Assert.Equal(EditorEvent.ESWaitForSelect, Editor.CurEvent);
            run.Until(() => Editor.CurEvent == next);
        }
    }

    /// <summary>
    /// Cancels a request while its answer is on the way and immediately makes another, so that both
    /// answers can arrive at about the same time.
    /// </summary>
    [Fact]
    public void NewModel_ArrivesTogetherWithCanceledOne_OnlyOneStays()
    {
        var creation = ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditorWorldObjectCreation;
        // Includes the model from the constructor and everything else in the world, so the test
        // compares the difference and not a fixed count.
        int before = QBGameControllerBase.WOCM.Count;
        creation.OnAddNewPrototype("", 1);
        // Leaving the waiting state cancels the first request, although the server has already
        // been asked.
        Editor.Event = EditorEvent.ESTerrainEdit;
        creation.OnAddNewPrototype("", 1);
        run.Until(() => Editor.CurEvent == EditorEvent.ESInsert);
        // Gives the late first model time to arrive and be removed. Without this, the count could
        // match before both answers were handled.
        run.Settle();
        run.Until(() => QBGameControllerBase.WOCM.Count == before + 1);
        Assert.NotNull(Editor.SingleSelectedWO);
    }

    /// <summary>
    /// Editing ends when the last cube is deleted. Further clicks there don't change the terrain, and the next one can select something
    /// else.
    /// </summary>
    [Fact]
    public void ModelInGroup_LastCubeDeleted_LeavesGroup()
    {
        // Puts the model into a group and gives it a neighbor 3 units to the right, which is the
        // target of the last click.
        var (requests, root) = (QBGameControllerBase.OperationRequests, QBGameControllerBase.WOCM.RootGroup);
        foreach (var (kind, position) in new[] { (BuiltInItem.CubeModel, place + 3 * Vector3.UnitX), (BuiltInItem.Group, place) })
            requests.RequestBuiltInItem(kind, root.Id, new(1, 21, 0), position, Quaternion.Identity, Vector3.One, localOwner: false,
                transferOwnershipToServerOnLeave: true);
        // Waits for the group, which was requested after the neighbor.
        run.Until(() => root.Children.Exists(wo => wo is QBGroup && wo.WorldPosition == place));
        var group = root.Children.OfType<QBGroup>().Single(wo => wo.WorldPosition == place);
        requests.TransferWorldObjectsToGroup(group.Id, [model.Id]);
        // The group may be entered only when the client knows that the model is in it, because the
        // model is then selected inside the group.
        run.Until(() => model.GroupId == group.Id);
        Editor.EnterGroup(group);
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: false);
        Editor.Event = EditorEvent.EditCubes;
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.DeleteCubes;
        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;
        // A floor of 5 by 5 terrain cells below the model, so that clicks have terrain behind the
        // deleted cube. For example, i = 7 gives the cell (0, 14, -1). Its top is at y = 58, 2
        // units below the model's center.
        for (int i = 0; i < 25; i++)
            ground.AddCube(new IntVector(i % 5 - 2, 14, i / 5 - 2), new(new CubeCell(21)));
        Look();
        // Deletes the model's only cube, which must end cube editing.
        Click(new(0, 0.5f, 0));
        run.Frames(2);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        int count = ground.CubeCount;
        // The same place again, where the pointer is now over the floor. The terrain must stay as
        // it is, and the tool must be back at EditCubes and not remain on deleting.
        Click(new(0, 0.5f, 0));
        Assert.Equal((count, CubeModelingEvent.EditCubes), (ground.CubeCount, Editor.CubeModelingStateMachine.CurrentTool));
        // Restores the view before the last click, in case the camera moved when the group was
        // left.
        Look();
        Click(new(3, 0.5f, 0));
        Assert.Equal(EditorEvent.ObjectSelected, Editor.CurEvent);
        Assert.Empty(run.TakeErrors());

        // Repeats the constructor's view. The cast requires that the flying camera of edit mode is
        // current.
        void Look()
        {
            MainCameraManager.Instance.CancelTransitionCam();
            ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place + new Vector3(7, 7, -9));
            run.Frames(3);
        }
    }

    /// <summary>
    /// Reads the color of the selection box, which tells builders who holds an object.
    /// </summary>
    [Fact]
    public void SelectedObject_HeldByOtherBuilder_ShowsTheirColorUntilReleased()
    {
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ObjectSelected;
        run.Frames(2);
        var own = BoxColor();
        Assert.True(own.R > own.B);
        // Acts as if the server had given the object to actor 99. The color is read directly
        // afterwards without a frame in between, so it must change within the call.
        QBGameControllerBase.WOCM.TransferOwnershipProxy(model.Id, 99);
        Assert.True(BoxColor() is var others && others.B > others.R);
        QBGameControllerBase.WOCM.TransferOwnershipProxy(model.Id, 0);
        // Owner 0 means that nobody holds the object. The frames leave time for the color to
        // return.
        run.Frames(100);
        Assert.Equal((own.R, own.B), (BoxColor().R, BoxColor().B));

        // Searches for the box on each call, so it also works if the selection has created a new
        // one in the meantime.
        Color BoxColor() => model.SceneObject.GetBelow<SelectionBox>()!.Object.Get<MeshRenderer>()!.SharedMaterial!.Color;
    }

    /// <summary>
    /// Escape first clears the selection. A second press directly after it must not open the
    /// question, which appears once the leave button can be used again.
    /// </summary>
    [Fact]
    public void Escape_WithSelection_DeselectsBeforeAskingToLeave()
    {
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ObjectSelected;
        run.Frames(2);
        Press();
        Assert.Empty(Editor.Selection.SelectedIDs);
        // One key press too many.
        Press();
        Assert.Null(Scenes.FindFirst<ConfirmationPopup>());
        // The button is blocked for a while after the deselection. Pressing before it is
        // interactable again would have no effect, and the last check would fail.
        run.Until(() => Scenes.FindFirst<LeaveKey>()!.Button.Interactable);
        Press();
        Assert.NotNull(Scenes.FindFirst<ConfirmationPopup>());

        // A full press takes three frames: one for each key change and one in which the result can
        // appear.
        void Press()
        {
            Key(Engine.Key.Escape, true);
            Key(Engine.Key.Escape, false);
            run.Frames(1);
        }
    }

    /// <summary>
    /// Looks at the object and then at a point 4 units below it, which moves the object up on the
    /// screen, so the handles need a different place.
    /// </summary>
    [Fact]
    public void Gizmo_AnyScreenPosition_DoesNotCoverObject()
    {
        var camera = MainCameraManager.Instance;
        foreach (float below in (float[])[0, 4])
        {
            // Returns to terrain editing in each pass, so that the click below selects the object
            // again and opens the handles anew.
            Editor.Event = EditorEvent.ESTerrainEdit;
            ((JetPackCamera)camera.CurrentCamera!).FocusOnPointFromAvatarPosition(
                place - below * Vector3.UnitY, place + new Vector3(7, 2, -9));
            run.Frames(3);
            Click(Vector3.Zero);
            run.Frames(2);
            var handles = Scenes.FindFirst<GizmoMenu>()!.Rect;
            // Screen heights of the eight corners of the object's bounds. Their range is the strip
            // that the handles must keep clear of.
            var heights = model.GetBoundsCornersWorld(BoundsContext.Insert)
                .Select(corner => camera.MainCamera.WorldToScreen(corner).Y).ToArray();
            // The handles must lie completely above or completely below that strip. Comparing only
            // their center would miss a partial overlap.
            Assert.True(handles.ToScreen(handles.Min).Y > heights.Max() || handles.ToScreen(handles.Max).Y < heights.Min());
        }
    }

    /// <summary>The object was visible through the terrain while it was dragged.</summary>
    /// <param name="depth">Number of cubes in front of the target position.</param>
    /// <param name="lift">Height of the model's only cube above its position, as in a group or after deleting the first cubes.</param>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(2, 0, 2.5f)]
    [InlineData(2, 1, 1.5f)]
    public void Object_DraggedIntoTerrain_MovesToSurface(int depth, int lift, float height)
    {
        // Leaves a single cube one cell above the model's position. The new cube is added before
        // the old one is removed, so the model is never empty in between.
        if (lift > 0)
        {
            model.AddCube(new IntVector(0, lift, 0), new(new CubeCell(21)));
            model.RemoveCube(default);
            model.HandleDelta();
        }
        Editor.Event = EditorEvent.ESTerrainEdit;
        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;
        // The loop includes depth itself: 0 gives one cell and 2 gives three, centered at z = 0,
        // -4 and -8. The drag's target at x = 8 lies inside the first of them.
        for (int z = 0; z <= depth; z++)
            ground.AddCube(new IntVector(2, 15, -z), new(new CubeCell(21)));
        run.Frames(3);
        // Grabs and drops at the height of the cube and not of the model's position, which is
        // empty when lift is 1.
        Drag(new(0, lift, 0), new(8, lift, 0));
        run.Frames(2);
        // The terrain's top is 2 above place and half a cube is 0.5, so the cube rests at 2.5.
        // With lift 1 the model's position is one lower, at 1.5. Behind a single cell there is
        // room in front, and the height stays 0.
        Assert.Equal(height, model.WorldPosition.Y - place.Y, 0.1f);
        Point(model.WorldPivot - place);
        // The model itself must be hit where it is drawn, which fails if terrain covers it.
        Assert.True(EditModeObjectPicker.Pick(out var seen) && seen.WoId == model.Id);
        // The move reaches the server some frames later, so its position is polled until both
        // agree within 0.01.
        run.Until(() => run.AskServer(world => Vector3.Distance(world.Find(model.Id)!.Position, model.WorldPosition) < 0.01f));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The nearest grid point is just behind the wall's surface.</summary>
    [Fact]
    public void SmallObject_SnappedNextToWall_StaysOutside()
    {
        // One unit below the first model, so that the two don't overlap. The wall covers heights
        // from -2 to 2, so the drag at -1 still meets it.
        var below = -Vector3.UnitY;
        var small = AddModel(below, scale: 0.5f);
        Editor.Event = EditorEvent.ESTerrainEdit;
        QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!.AddCube(new IntVector(2, 15, 0),
            new(new CubeCell(21)));
        Key(Engine.Key.G, true);
        Key(Engine.Key.G, false);
        run.Frames(3);
        Drag(below, new(8, -1, 0));
        run.Frames(2);
        // The wall's front is at z = -2 and the small cube's half width is 0.25, so -2.25 is the
        // position at which it touches the wall. Anything greater would be inside.
        Assert.InRange(small.WorldPosition.Z - place.Z, -3, -2.25f);
    }

    /// <summary>
    /// Groups of an even number of cubes were half a cube off the grid, and small models were inside the wall. Objects whose size doesn't
    /// fit the grid, such as pressure plates, must not float in front of it.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 6)]
    [InlineData(false, 0.5f, 5.5f)]
    [InlineData(false, 1.25f, 6.25f)]
    public void Copy_PlacedAtWallOnGrid_StaysThere(bool isGroup, float scale, float back)
    {
        // Directly behind the first model. With scale 1, both together form a group that is two
        // cubes deep.
        var other = AddModel(Vector3.UnitZ, scale);
        Editor.SelectWO(other.Id, addToSelection: false, showVisuals: false);
        Editor.Event = EditorEvent.ObjectSelected;
        if (isGroup)
        {
            Editor.SelectWO(model.Id, addToSelection: true, showVisuals: false);
            // Grouping needs an answer from the server. It is done when the selection has become
            // the new group.
            Editor.PushState(EditorEvent.ESWaitForGroup);
            run.Until(() => Editor.SingleSelectedWO is QBGroup);
        }
        // The wall: terrain cell z = 2 is centered at 8, so its front is at z = 6, where the click
        // below goes.
        QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!.AddCube(new IntVector(0, 15, 2),
            new(new CubeCell(21)));
        var editor = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        // Must come before the copy is made, so that the copy follows the pointer on the grid.
        editor.ToggleGridSnap();
        editor.EditorWorldObjectCreation.Clone(Editor.SingleSelectedWO!, goToInsert: true);
        run.Until(() => Editor.CurEvent == EditorEvent.ESInsert);
        var copy = Editor.SingleSelectedWO!;
        Click(new(0, 0, 6));
        // Compares the copy's farthest side with the front at 6. The group touches it exactly, the
        // half-size cube stops at 5.5, and the cube of size 1.25 ends at 6.25, slightly inside the
        // wall, because it doesn't fit the grid.
        Assert.Equal(back, copy.GetBoundsCornersWorld(BoundsContext.Insert).Max(corner => corner.Z) - place.Z, 0.01f);
    }

    /// <summary>The gizmo closes under the pointer, which is then over the terrain.</summary>
    [Fact]
    public void ContextMenu_OpenedFromGizmo_KeepsSelection()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Frames(2);
        Click(Vector3.Zero);
        run.Frames(2);
        // The button is on the interface, so its screen position is used directly and not
        // projected from the world. One frame lets the interface notice the pointer before the
        // press.
        Input.FeedPointer(Scenes.FindFirst<GizmoMenuButton>()!.Rect.ScreenPosition);
        run.Frames(1);
        Key(Engine.Key.MouseLeft, true);
        Key(Engine.Key.MouseLeft, false);
        run.Frames(2);
        Assert.NotNull(Scenes.FindFirst<ContextMenu>());
        // The click must not go through to the terrain, which would end the selection.
        Assert.Equal((model.Id, EditorEvent.ObjectSelected), (Editor.SingleSelectedWO?.Id, Editor.CurEvent));
    }

    /// <summary>
    /// Rotates with the handle and checks that the menu is closed during the drag and returns for
    /// the same object afterwards.
    /// </summary>
    [Fact]
    public void Gizmo_AfterRotation_OpensAgain()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Frames(2);
        Click(Vector3.Zero);
        run.Frames(2);
        var before = model.WorldRotation;
        Input.FeedPointer(Scenes.FindFirst<GizmoMenu>()!.Rotate.Rect.ScreenPosition);
        run.Frames(1);
        Key(Engine.Key.MouseLeft, true);
        run.Frames(2);
        Assert.Null(Scenes.FindFirst<GizmoMenu>());
        // Relative movement and not a new position, because the handle turns the object by the
        // distance that the pointer travels.
        Input.FeedMotion(new(40, 0));
        run.Frames(2);
        Key(Engine.Key.MouseLeft, false);
        run.Frames(2);
        Assert.NotEqual(before, model.WorldRotation);
        // If the menu doesn't return, the null on the right makes this comparison fail instead of
        // throwing.
        Assert.Equal(model.Id, Scenes.FindFirst<GizmoMenu>()?.WoID);
    }

    /// <summary>Another builder has just locked the object to group it. The rest of the world doesn't see the rotation.</summary>
    [Fact]
    public void Rotation_RejectedByServer_IsUndone()
    {
        // Changes the owner directly in the server's world, so the client can start the rotation
        // before it learns of the refusal. The returned 0 has no meaning; the callback has to
        // return something.
        run.AskRoom(room =>
        {
            room.World.SetOwner(room.World.Find(model.Id)!, 99);
            return 0;
        });
        Editor.Event = EditorEvent.ESTerrainEdit;
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ObjectSelected;
        var before = model.WorldRotation;
        // While the room is paused, it can't answer. The rotation is therefore visible locally,
        // and the refusal takes effect only after this block.
        using (run.PauseRoom())
        {
            // Fed without a frame of its own, so the button is already down when the first frame
            // of the rotation runs.
            Input.FeedKey(Engine.Key.MouseLeft, true);
            Editor.PushState(EditorEvent.Rotating);
            run.Frames(1);
            Input.FeedMotion(new(40, 0));
            run.Frames(2);
            Assert.NotEqual(before, model.WorldRotation);
        }
        run.Until(() => Editor.CurEvent == EditorEvent.ESTerrainEdit);
        // Exact equality: the former rotation must be restored, not merely approached.
        Assert.Equal(before, model.WorldRotation);
    }

    /// <summary>
    /// Opens the picker while the button is held over the object. The release that follows belongs
    /// to the earlier press and must not pick anything.
    /// </summary>
    [Fact]
    public void DeletePicker_ObjectClickedAndConfirmed_DeletesIt()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        var screens = (Component)QBGameControllerBase.EditModeUI!;
        // There may be an object behind the button that opens the overlay.
        Point(new(0, 0.5f, 0));
        Key(Engine.Key.MouseLeft, true);
        screens.Get<DeleteWoidController>()!.Initialize();
        Key(Engine.Key.MouseLeft, false);
        // No question has been asked yet, although the pointer is over the object.
        Assert.Null(screens.Get<IUIStack>()!.Peak()!.Get<ConfirmationPopup>());
        Click(new(0, 0.5f, 0));
        run.Frames(2);
        var question = screens.Get<IUIStack>()!.Peak()!.Get<ConfirmationPopup>()!;
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        // Answers the question with yes by calling the handler directly instead of clicking the
        // button.
        screens.Get<DeleteWoidController>()!.DeleteWorldObject(true, question);
        run.Until(() => !QBGameControllerBase.WOCM.Contains(model.Id));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The confirmation was followed by an empty error message.</summary>
    [Fact]
    public void DeletePicker_OtherBuilderDeletesObjectFirst_ShowsNoError()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        var screens = (Component)QBGameControllerBase.EditModeUI!;
        screens.Get<DeleteWoidController>()!.Initialize();
        Click(new(0, 0.5f, 0));
        run.Frames(2);
        // Kept from before the deletion, so the answer below refers to an object that no longer
        // exists.
        var question = screens.Get<IUIStack>()!.Peak()!.Get<ConfirmationPopup>()!;
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        other.Send(new UnregisterWorldObject(model.Id));
        // The deletion must have reached this client before the question is answered. Otherwise
        // both would delete the object and the case wouldn't be tested.
        run.Until(() => !QBGameControllerBase.WOCM.Contains(model.Id));
        screens.Get<DeleteWoidController>()!.DeleteWorldObject(true, question);
        var texts = screens.Get<IUIStack>()!.Peak()!.GetAllBelow<Text>().Select(text => text.Value);
        Assert.Contains("Deleted", texts);
        Assert.DoesNotContain("Error", texts);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// The click hits a cube that is a part of the rotator, but the whole object has to be deleted.
    /// </summary>
    [Fact]
    public void DeletePicker_CubesOfRotatorClicked_DeletesRotator()
    {
        // Builds the rotator in the server's world from one single-cube prototype, which is used
        // for each of its parts, and sends it to the players. Its id is what the client has to
        // delete.
        int rotator = run.AskRoom(room =>
        {
            var cube = room.World.CreatePrototype(new Dictionary<IntVector, CubeCell> { [default] = new(1) }, 1);
            var made = room.World.CreateWithParts(ObjectKinds.Of(WorldObjectType.Blueprint, BlueprintType.Rotator), room.World.Root.Id,
                place + 3 * Vector3.UnitX, _ => cube);
            room.SendPart(room.Players, made, instigator: 0);
            return made.Id;
        });
        run.Until(() => QBGameControllerBase.WOCM.Contains(rotator));
        Editor.Event = EditorEvent.ESTerrainEdit;
        var screens = (Component)QBGameControllerBase.EditModeUI!;
        screens.Get<DeleteWoidController>()!.Initialize();
        run.Frames(2);
        Click(new(3, 0.5f, 0));
        run.Frames(2);
        screens.Get<DeleteWoidController>()!.DeleteWorldObject(true, screens.Get<IUIStack>()!.Peak()!.Get<ConfirmationPopup>()!);
        // Waits for the id of the rotator itself. Deleting just the clicked part would leave it in
        // the world and fail here.
        run.Until(() => !QBGameControllerBase.WOCM.Contains(rotator), seconds: 5);
    }

    /// <summary>
    /// With 7 steps the pointer visits the cells one after another. With 1 step it jumps from x = 2
    /// to x = 4, and cell 3 must still be filled.
    /// </summary>
    [Theory]
    [InlineData(7)]
    [InlineData(1)]
    public void DrawPlane_DraggedOver_AddsCubesOnVisibleSide(int steps)
    {
        DrawPlane.ToggleDrawPlane();
        run.Frames(1);
        Sweep(new(2, 0.5f, 0), new(4, 0.5f, 0), steps);
        // The pointer moves along the plane at y = 0.5. The camera looks from above, so the new
        // cubes belong to layer 1, above the plane.
        Assert.Equal("0 0 0, 2 1 0, 3 1 0, 4 1 0", Cells());
        AssertServerHasTheSame();
    }

    /// <summary>These clicks only activate the window, or select what to delete.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DrawPlane_ClickedForOtherPurpose_AddsNoCube(bool isDeleting)
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;
        DrawPlane.ToggleDrawPlane();
        run.Frames(1);
        int before = ground.CubeCount;
        if (isDeleting)
        {
            ((Component)QBGameControllerBase.EditModeUI!).Get<DeleteWoidController>()!.Initialize();
            run.Frames(2);
        }
        else
        {
            // The window loses the focus and gets it back right before the click, as when a player
            // clicks into it from another program.
            Input.FeedFocus(false);
            run.Frames(2);
            Input.FeedFocus(true);
        }
        Click(new(2, -3, 2));
        run.Frames(3);
        // The click hit the draw plane but had another purpose, so the terrain is unchanged.
        Assert.Equal(before, ground.CubeCount);
        if (isDeleting)
            ((Component)QBGameControllerBase.EditModeUI!).Get<IUIStack>()!.Pop();
        // Keeps the second click apart from the first. It shows that the plane works again at the
        // same point, so the first click wasn't ignored for another reason.
        Wait();
        Click(new(2, -3, 2));
        run.Frames(3);
        Assert.Equal(before + 1, ground.CubeCount);
    }

    /// <summary>
    /// A new object follows the pointer over the world but must stay where it is while the pointer
    /// is over the interface.
    /// </summary>
    [Fact]
    public void NewObject_PointerOverTools_StaysInPlace()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ESInsert;
        Point(new(-3, 1, 0));
        // The object needs some frames to catch up with the pointer. The position is read after
        // that, so that a remaining movement isn't mistaken for a reaction to the tools.
        run.Frames(30);
        var before = model.WorldPosition;
        Input.FeedPointer(Scenes.FindFirst<ToolHighlight>()!.Rect.ScreenPosition);
        run.Frames(30);
        Assert.True(Interface.IsPointerOver);
        Assert.InRange(Vector3.Distance(before, model.WorldPosition), 0, 0.1f);
        Point(new(3, 1, 0));
        run.Frames(30);
        // Following must resume when the pointer returns to the world.
        Assert.True(model.WorldPosition.X > before.X + 1);
    }

    /// <summary>
    /// The other builder is in the way in three forms: next to the camera, between camera and
    /// object, and as a player testing the game.
    /// </summary>
    [Fact]
    public void OtherBuilder_NearbyOrHoldingObject_HidesAvatarAndBlocksEdits()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        var above = new Vector3(0.3f, 12, 0.1f);
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place + above);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        // The avatar and its body arrive separately, and the checks below need both.
        run.Until(() => Avatar() is { Body: not null });
        foreach (var (offset, isSeen) in (ReadOnlySpan<(Vector3, bool)>)[(new(5, -2, 0), true), (new(0, -2, 0), false),
            (new(5, -2, 0), true)])
        {
            // An offset of -2 in height is right below the camera and in its line of sight, so the
            // body must be hidden. With 5 to the side it must be visible. The third pose shows
            // that hiding isn't permanent.
            other.ReportPose(place + above + offset, TransformPackageType.Stop);
            run.Until(() => Avatar()!.Body!.SceneObject.ActiveSelf == isSeen);
        }
        // Clicks reach what is behind the other builder.
        var between = place + new Vector3(0, 5, 0);
        other.ReportPose(between, TransformPackageType.Stop);
        // The avatar must really be between camera and object before the pick. Otherwise the pick
        // would succeed without anything in the way.
        run.Until(() => Vector3.Distance(Avatar()!.WorldPosition, between) < 0.1f);
        Point(Vector3.Zero);
        Assert.True(EditModeObjectPicker.Pick(out var picked));
        Assert.Equal(model.Id, picked.WoId);

        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;
        other.Send(new TransferOwnership(model.Id, other.Actor, HasTransform: false));
        run.Until(() => model.OwnerActorNr == other.Actor);
        Point(Vector3.Zero);
        // Ignores the held model to find the terrain cell behind it. A click that went through the
        // model would change this cell or add one next to it.
        Assert.True(EditModeObjectPicker.Pick(out var behind, [model.Id]) && behind.WoId == ground.Id);
        int before = ground.CubeCount;
        var cell = ground[behind.CubePos];
        Click(Vector3.Zero);
        Drag(Vector3.Zero, new(0, 0, 3));
        // Compares the count as well as the cell, because painting or reshaping would leave the
        // count unchanged.
        Assert.Equal((before, cell, EditorEvent.ESTerrainEdit), (ground.CubeCount, ground[behind.CubePos], Editor.CurEvent));

        // The terrain next to it can be edited.
        Click(new(3, 0, 0));
        Assert.Equal(before + 1, ground.CubeCount);

        // Clicks also reach what is behind a builder who is playtesting.
        int tester = other.Setup!.RoleDefaults.spawnRolesDefaultTypeWoIDMap[DefaultSpawnRoleType.DefaultPlayModeSpawnRole];
        other.Send(new SetActiveSpawnRole(tester));
        // The role has to be active on the server before its data is changed and the player stands
        // in the world.
        other.Await<SpawnRoleActivated>();
        other.Send(new UpdateWorldObjectRunTimeData(tester, new() { { LiveValue.SpawnRoleModeType, (int)SpawnRoleModeType.Playing } }));
        other.Stand(between, tester);
        var walking = QBGameControllerBase.WOCM.GetWorldObjectClient(tester)!;
        // Again waits until the player is visible and in position, so that the pick has an
        // obstacle.
        run.Until(() => walking.SceneObject.IsActive && Vector3.Distance(walking.WorldPosition, between) < 0.1f);
        Point(Vector3.Zero);
        Assert.True(EditModeObjectPicker.Pick(out picked));
        Assert.Equal(model.Id, picked.WoId);
        Assert.Empty(run.TakeErrors());

        // Null until the avatar has arrived, which the first wait above relies on.
        QBBuildModeAvatarRemote? Avatar() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.AvatarId) as QBBuildModeAvatarRemote;
    }

    /// <summary>On a slow machine, all input arrives in one or two frames.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Click_FastPointerMovement_AddsCubeWherePressed(bool isReleasedLater)
    {
        // Makes a row of four full cubes, so that the press at x = 1 and the later position at x =
        // 3 belong to different cells.
        Drag(new(0.5f, 0, 0), new(3.5f, 0, 0));
        Wait();
        Point(new(3, 0.5f, 0));
        Feed(new(1, 0.5f, 0));
        Input.FeedKey(Engine.Key.MouseLeft, true);
        // Otherwise press, release and both movements fall into one frame.
        if (isReleasedLater)
            run.Frames(1);
        Input.FeedKey(Engine.Key.MouseLeft, false);
        Feed(new(3, 0.5f, 0));
        run.Frames(2);
        // The new cube is above cell 1, where the button went down, and not above cell 3, where
        // the pointer ended.
        Assert.Equal("0 0 0, 1 0 0, 1 1 0, 2 0 0, 3 0 0", Cells());
    }

    [Fact]
    public void Edit_OutsideLimitsOrInterrupted_LeavesModelUnchanged()
    {
        // The second-last cube can be deleted, but not the last one.
        Editor.CubeModelingStateMachine.StartEdit(model,
            new ModelingBoxCountConstraint(model, new(0, 0, 0), new(1, 0, 0), minCubesCount: 1));
        // The limits allow the cells (0, 0, 0) and (1, 0, 0) and require at least one cube. A cube
        // on top would be outside, so this click has no effect.
        Click(new(0, 0.5f, 0));
        Assert.Equal("0 0 0", Cells());
        Drag(new(0.5f, 0, 0), new(4, 0, 0));
        // The pointer went to x = 4, but the face stops at the limit of cell 1.
        Assert.Equal("0 0 0, 1 0 0", Cells());
        Drag(new(1.5f, 0, 0), new(-2, 0, 0));
        Assert.Equal("0 0 0", Cells());
        // The pointer went past the cube to x = -2. The last cube must keep some thickness; -0.5
        // would mean that its right side had reached its left one.
        Assert.True(Reach(default, Vector3.UnitX) > -0.5f);

        // Selects another tool during a drag.
        float before = Reach(default, Vector3.UnitY);
        // Presses near the left edge of the top, so that the drag deforms the cube.
        Point(new(-0.375f, 0.5f, 0));
        Wait();
        Key(Engine.Key.MouseLeft, true);
        Point(new(-0.375f, 0.25f, 0));
        Point(new(-0.375f, 0, 0));
        // Makes sure that the drag had an effect. Without this, the check after the tool change
        // would prove nothing.
        Assert.NotEqual(before, Reach(default, Vector3.UnitY));
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.PaintCubes;
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal(before, Reach(default, Vector3.UnitY));
        // The cursor is hidden during a drag and must also return when a tool change ends it.
        Assert.True(Input.CursorVisible);
        AssertServerHasTheSame();
    }

    /// <summary>
    /// Both tools work while the button is held, and their strokes must affect the cubes that the
    /// pointer crosses and no others.
    /// </summary>
    [Fact]
    public void HeldButton_PaintOrDeleteTool_AffectsCubesUnderPointer()
    {
        Drag(new(0.5f, 0, 0), new(3.5f, 0, 0));
        Editor.CubeModelingStateMachine.CurrentMaterialId = 3;
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.PaintCubes;
        Sweep(new(0, 0.5f, 0), new(2, 0.5f, 0));
        // The pointer crossed the top of cells 0 to 2, but the front faces are read, so the whole
        // cube must have been painted. Cell 3 wasn't reached and keeps material 21.
        Assert.Equal([3, 3, 3, 21], Enumerable.Range(0, 4).Select(x => (int)model[new(x, 0, 0)][Face.Front]));

        // The cube behind a deleted one stays until the pointer has moved.
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.DeleteCubes;
        Point(new(3.5f, 0, 0));
        Key(Engine.Key.MouseLeft, true);
        // With cell 3 gone, cell 2 is under the resting pointer. It must survive these frames.
        run.Frames(5);
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal("0 0 0, 1 0 0, 2 0 0", Cells());
        Sweep(new(0, 0.5f, 0), new(1, 0.5f, 0));
        Assert.Equal("2 0 0", Cells());
        AssertServerHasTheSame();
    }

    /// <summary>Fast screens used to delete up to three times as many cubes, one behind the other.</summary>
    [Theory, InlineData(30), InlineData(60), InlineData(144), InlineData(360)]
    public void DeleteStroke_AnyFrameRate_DigsEquallyDeep(int framesPerSecond)
    {
        const float Seconds = 0.4f;
        var machine = Editor.CubeModelingStateMachine;
        // Fills a block of 9 by 6 by 6 cells. For example, i = 100 gives x = 1, y = 5 and z = 1.
        // The loop starts at 1 because cell (0, 0, 0) already exists.
        for (int i = 1; i < 9 * 6 * 6; i++)
            machine.TryAdd(new(i % 9, i / 9 % 6, i / 54), new(new CubeCell(21)));
        var view = (JetPackCamera)MainCameraManager.Instance.CurrentCamera!;
        view.FocusOnPointFromAvatarPosition(place + new Vector3(4, 2, 0), place + new Vector3(9, 11, -14));
        machine.Event = CubeModelingEvent.DeleteCubes;
        run.Frames(30);
        int before = model.CubeCount;
        Stroke(new(0, 0, -0.5f), new(8, 4, -0.5f));
        Stroke(new(8, 0, -0.5f), new(0, 5.5f, 5));
        // The same range applies to each frame rate. At 360 frames per second a stroke has about
        // 144 frames instead of 12 at 30, so deleting once per frame would remove far too many
        // cubes.
        Assert.InRange(before - model.CubeCount, 30, 50);

        void Stroke(Vector3 from, Vector3 to)
        {
            Point(from);
            Input.FeedKey(Engine.Key.MouseLeft, true);
            for (float time = 0; time < Seconds; time += 1f / framesPerSecond)
            {
                Feed(Vector3.Lerp(from, to, time / Seconds));
                // Runs the frame with the tested duration, which the helper for ordinary frames
                // doesn't take here. The stroke thus covers the same path in the same simulated
                // time at each rate.
                Loop.Frame(1f / framesPerSecond);
            }
            Key(Engine.Key.MouseLeft, false);
        }
    }

    /// <summary>On a slow machine, strokes had gaps, and their end was missing.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Stroke_FastPointerMovement_ReachesAllCubes(int frames)
    {
        Drag(new(0.5f, 0, 0), new(5.5f, 0, 0));
        Editor.CubeModelingStateMachine.CurrentMaterialId = 3;
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.PaintCubes;
        // The tutorial counts painted cubes.
        int painted = 0;
        Editor.CubeModelingStateMachine.OnEditCubeChange += (_, change) => painted += change == EditCubeChange.CubePainted ? 1 : 0;
        Stroke(new(0, 0.5f, 0), new(4, 0.5f, 0));
        // Five cubes from x = 0 to 4, each reported once, although the pointer was seen at few
        // positions.
        Assert.Equal(5, painted);
        Assert.Equal([3, 3, 3, 3, 3, 21], Enumerable.Range(0, 6).Select(x => (int)model[new(x, 0, 0)][Face.Front]));
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.DeleteCubes;
        Stroke(new(4, 0.5f, 0), new(1, 0.5f, 0));
        // The stroke from x = 4 to x = 1 deletes these four. Cell 0 stays, although the pointer
        // went there after the release.
        Assert.Equal("0 0 0, 5 0 0", Cells());
        AssertServerHasTheSame();

        // The pointer goes on after the release.
        void Stroke(Vector3 from, Vector3 to)
        {
            Point(from);
            Input.FeedKey(Engine.Key.MouseLeft, true);
            // With 2, the press gets its own frame. With 1, press, movement and release are
            // handled together.
            if (frames > 1)
                run.Frames(1);
            Feed(to);
            Input.FeedKey(Engine.Key.MouseLeft, false);
            // Continues to the end of the row in the stroke's direction. The cube there must stay
            // untouched.
            Feed(new(to.X < from.X ? 0 : 5, 0.5f, 0));
            run.Frames(3);
        }
    }

    /// <summary>Strokes left gaps between cubes that were small on the screen.</summary>
    [Fact]
    public void PaintStroke_DistantCubes_ReachesAll()
    {
        Drag(new(0.5f, 0, 0), new(5.5f, 0, 0));
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place + 4 * new Vector3(7, 7, -9));
        run.Frames(2);
        Editor.CubeModelingStateMachine.CurrentMaterialId = 3;
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.PaintCubes;
        // One step crosses the whole row, so the cells between its ends must be found without a
        // pointer position on them.
        Sweep(new(0, 0.5f, 0), new(5, 0.5f, 0), steps: 1);
        Assert.Equal([3, 3, 3, 3, 3, 3], Enumerable.Range(0, 6).Select(x => (int)model[new(x, 0, 0)][Face.Front]));
    }

    /// <summary>Each cube was a message. The server disconnected builders who painted a large area quickly.</summary>
    [Fact]
    public void PaintStroke_ManyCubesPerFrame_SendsFewMessages()
    {
        // Cubes in the row, long enough to tell one message per cube from a few combined ones.
        const int Length = 20;
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        var machine = Editor.CubeModelingStateMachine;
        for (int x = 1; x < Length; x++)
            machine.TryAdd(new(x, 0, 0), new(new CubeCell(21)));
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place + new Vector3(9, 15, -25));
        (machine.CurrentMaterialId, machine.Event) = (3, CubeModelingEvent.PaintCubes);
        run.Frames(2);
        // Both clients must have handled the messages from building the row before they are
        // counted. Otherwise late ones would be added to the stroke.
        run.Settle();
        other.Settle();
        int before = other.Received<PrototypeUpdated>().Count();
        Sweep(new(0, 0.5f, 0), new(Length - 1, 0.5f, 0), steps: 1);
        run.Settle();
        other.Settle();
        Assert.All(Enumerable.Range(0, Length), x => Assert.Equal(3, model[new(x, 0, 0)][Face.Top]));
        // Twenty painted cubes may cause at most 7 updates at the other client. At least one is
        // required, because the stroke must arrive there.
        Assert.InRange(other.Received<PrototypeUpdated>().Count() - before, 1, 7);
        AssertServerHasTheSame();
    }

    /// <summary>The pointer moves on the screen, but stays on the same cube.</summary>
    [Fact]
    public void Stroke_CameraMoves_AffectsOnlyCubeUnderPointer()
    {
        Drag(new(0.5f, 0, 0), new(5.5f, 0, 0));
        Editor.CubeModelingStateMachine.CurrentMaterialId = 3;
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.PaintCubes;
        Point(new(1, 0.5f, 0));
        Key(Engine.Key.MouseLeft, true);
        var shift = 3 * Vector3.UnitX;
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(
            place + shift, place + new Vector3(7, 7, -9) + shift);
        run.Frames(1);
        // The camera has moved 3 units to the right, so the old pixel now shows x = 4. Joining the
        // two pixels to a stroke would also paint the cells between 4 and 1.
        Point(new(1, 0.5f, 0));
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal([21, 3, 21, 21, 21, 21], Enumerable.Range(0, 6).Select(x => (int)model[new(x, 0, 0)][Face.Front]));
    }

    /// <summary>Another builder shoots during a playtest. The first click only restores the ground.</summary>
    [Fact]
    public void Terrain_DamagedDuringDragOrBeforeClick_IsOnlyRestored()
    {
        // The right end of the row that is built below, whose tops are at height -2 relative to
        // place.
        var damaged = new IntVector(2, 14, 0);
        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;
        Editor.Event = EditorEvent.ESTerrainEdit;
        for (int x = -2; x <= damaged.X; x++)
            ground.AddCube(new IntVector(x, damaged.Y, 0), new(new CubeCell(21)));
        run.Frames(3);
        Wait();
        Point(new(-4, -2, 0));
        Key(Engine.Key.MouseLeft, true);
        for (int y = -1; y <= 2; y++)
            Point(new(-4, y, 0));
        // Removes the cube as an update from the network, while the terrain is being dragged at
        // cell -1.
        ground.RemoveCubeNetworkUpdate(damaged);
        Key(Engine.Key.MouseLeft, false);
        int count = ground.CubeCount;
        Point(new(-4, 6, 0));
        Point(new(-4, 12, 0));
        // The pointer moved on without the button. The count must stay the same, the damage must
        // be repaired, and the drag must be over, with the cursor visible again.
        Assert.Equal((count, false, true), (ground.CubeCount, ground.RequiresResetToEdit, Input.CursorVisible));

        // The server confirms that the ground was restored.
        run.Settle();
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.DeleteCubes;
        foreach (int deleted in (ReadOnlySpan<int>)[0, 1])
        {
            if (deleted == 0)
                ground.RemoveCubeNetworkUpdate(damaged);
            // Hits cell 1, next to the damage. In the first pass the press restores the terrain,
            // so the count is unchanged. In the second there is no damage, and one cube is
            // deleted.
            Point(new(4, -2, 0));
            Key(Engine.Key.MouseLeft, true);
            run.Frames(3);
            Key(Engine.Key.MouseLeft, false);
            Assert.Equal(count - deleted, ground.CubeCount);
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Objects that were placed in a crater disappeared in the ground with the next click.</summary>
    [Fact]
    public void NewObject_TerrainIsDamaged_RestoresItFirst()
    {
        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;
        Editor.Event = EditorEvent.ESTerrainEdit;
        // Damages the terrain as an update from the network would, without an edit by this player.
        ground.RemoveCubeNetworkUpdate(default);
        run.Frames(2);
        Assert.True(ground.RequiresResetToEdit);
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ESInsert;
        run.Frames(2);
        // Starting to insert is enough to restore the terrain. No click has been made yet.
        Assert.False(ground.RequiresResetToEdit);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>With three cubes in a row: pulls them out, pushes them in, and uses each of the other tools on them.</summary>
    [Theory]
    [InlineData(CubeModelingEvent.EditCubes, 2.5f, 0, 5)]
    [InlineData(CubeModelingEvent.EditCubes, 2.5f, 0, 0.25f)]
    [InlineData(CubeModelingEvent.DeleteCubes, 0, 0.5f, 1)]
    [InlineData(CubeModelingEvent.PaintCubes, 0, 0.5f, 2)]
    [InlineData(CubeModelingEvent.SprayCubes, 0, 0.5f, 2)]
    public void Escape_WhileButtonHeld_UndoesOnlyCurrentStroke(CubeModelingEvent tool, float from, float height, float to)
    {
        Drag(new(0.5f, 0, 0), new(2.5f, 0, 0));
        Wait();
        // Snapshot of the cells with their contents, so that painting and reshaping are noticed as
        // well as added and removed cubes.
        var before = AllCells().ConvertAll(cell => (cell, model[cell]));
        (Editor.CubeModelingStateMachine.Event, Editor.CubeModelingStateMachine.CurrentMaterialId) = (tool, 3);
        Point(new(from, height, 0));
        Key(Engine.Key.MouseLeft, true);
        // Eight steps, so the stroke consists of several changes that must be undone together. For
        // a drag from 2.5 to 5, the first position is 2.8125.
        for (int i = 1; i <= 8; i++)
            Point(new(float.Lerp(from, to, i / 8f), height, 0));
        // The stroke must have changed something, or the undo would have nothing to prove.
        Assert.NotEqual(before, AllCells().ConvertAll(cell => (cell, model[cell])));
        // One key press too many.
        for (int i = 0; i < 2; i++)
        {
            Key(Engine.Key.Escape, true);
            Key(Engine.Key.Escape, false);
        }
        // The button is still down. Moving back and releasing it must not start the stroke again.
        Point(new(from, height, 0));
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal(before, AllCells().ConvertAll(cell => (cell, model[cell])));
        // The second Escape came while the button was still held, so it must not leave the model.
        Assert.Equal(EditorEvent.EditCubes, Editor.CurEvent);
        AssertServerHasTheSame();

        // Escape then leaves the model.
        Key(Engine.Key.Escape, true);
        Key(Engine.Key.Escape, false);
        run.Frames(2);
        Assert.NotEqual(EditorEvent.EditCubes, Editor.CurEvent);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>More changes than the server accepts at once.</summary>
    [Fact]
    public void Undo_ThousandsOfCubes_RemovesAllWithoutDisconnecting()
    {
        // Side of the square: 70 by 70 gives 4900 added cubes, plus the first one.
        const int Side = 70;
        (Editor.CubeModelingStateMachine.Event, Editor.CubeModelingStateMachine.CurrentMaterialId) = (CubeModelingEvent.PaintCubes, 21);
        Point(new(0, 0.5f, 0));
        // The button stays down, so that the cubes added below belong to the current stroke and
        // Escape undoes them.
        Key(Engine.Key.MouseLeft, true);
        // Simulates the result of a stroke.
        for (int z = 1; z <= Side; z++)
        {
            for (int x = 0; x < Side; x++)
                model.AddCube(new IntVector(x, 0, z), new(new CubeCell(21)));
            // Sends the cubes in portions of ten rows, or 700 cubes, per frame.
            if (z % 10 == 0)
                run.Frames(1);
        }
        // The server must have the 4901 cubes before the undo. Otherwise removals could be checked
        // against a model that was still growing.
        run.Until(() => run.AskServer(world => world.PrototypeOf(world.Find(model.Id)!)!.CubeCount) == 1 + Side * Side);
        Key(Engine.Key.Escape, true);
        Key(Engine.Key.Escape, false);
        Key(Engine.Key.MouseLeft, false);
        // The client shows the result at once, while the server is polled below until it has
        // caught up.
        Assert.Equal("0 0 0", Cells());
        AssertServerHasTheSame();
        run.Settle();
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// A press that begins on the interface belongs to the interface, even if the pointer then
    /// moves over the cubes with the button held.
    /// </summary>
    [Theory]
    [InlineData(CubeModelingEvent.EditCubes)]
    [InlineData(CubeModelingEvent.DeleteCubes)]
    [InlineData(CubeModelingEvent.PaintCubes)]
    [InlineData(CubeModelingEvent.SprayCubes)]
    public void Press_StartedOnToolButton_ChangesNoCube(CubeModelingEvent tool)
    {
        Drag(new(0.5f, 0, 0), new(2.5f, 0, 0));
        Editor.CubeModelingStateMachine.Event = tool;
        Editor.CubeModelingStateMachine.CurrentMaterialId = 3;
        run.Frames(2);
        Input.FeedPointer(Scenes.FindFirst<ToolHighlight>()!.Rect.ScreenPosition);
        run.Frames(1);
        Key(Engine.Key.MouseLeft, true);
        for (float x = 0; x <= 2; x += 0.25f)
            Point(new(x, 0.5f, 0));
        Key(Engine.Key.MouseLeft, false);
        // Cells shows added or deleted cubes, and the material of the middle cube shows painted
        // ones, so one comparison covers the four tools.
        Assert.Equal(("0 0 0, 1 0 0, 2 0 0", 21), (Cells(), (int)model[new(1, 0, 0)][Face.Top]));
        Click(new(1, 0.5f, 0));
        run.Frames(2);
        // A new press on the model must work again. Depending on the tool, either the cells or the
        // material differ.
        Assert.NotEqual(("0 0 0, 1 0 0, 2 0 0", 21), (Cells(), (int)model[new(1, 0, 0)][Face.Top]));
    }

    /// <summary>P is next to the tool keys, so it is easily pressed by mistake.</summary>
    [Fact]
    public void PlaytestKey_WhileEditingModel_IsIgnored()
    {
        // The key has no effect while cubes are edited; the same key starts the playtest once the
        // model is closed.
        PressPlay();
        Assert.Equal(EditorEvent.EditCubes, Editor.CurEvent);
        ((Component)QBGameControllerBase.EditModeUI!).Get<IHandleCubeModelEdit>()!.Close();
        run.Until(() => Editor.CurEvent is EditorEvent.ESTerrainEdit);
        run.Frames(3);
        PressPlay();
        run.Until(() => Editor.CurEvent is EditorEvent.ESWalkMode);
        // The next playtest must not start at the old checkpoint.
        var player = QBGameControllerBase.LocalPlayer;
        player.SetCheckpoint(run.Add<QBCheckpoint>(RunningGame.FreeIds, WorldObjectType.CheckPoint).Id);
        Assert.NotNull(player.GetCheckpoint());
        PressPlay();
        run.Until(() => Editor.CurEvent is EditorEvent.ESTerrainEdit);
        // The checkpoint set during the playtest must be gone as soon as it ends.
        Assert.Null(player.GetCheckpoint());
        Assert.Empty(run.TakeErrors());

        void PressPlay()
        {
            Key(Engine.Key.P, true);
            Key(Engine.Key.P, false);
            run.Frames(5);
        }
    }

    // At low frame rates, the pointer moves far between two frames, and the button is released in the frame of the last movement.

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Face_ReleasedWithLastMovement_FollowsPointer(bool isOneMovement)
    {
        Point(new(0.5f, 0, 0));
        Wait();
        Key(Engine.Key.MouseLeft, true);
        // Without this step, the press and one long movement are the only input of the drag.
        if (!isOneMovement)
            Point(new(1.5f, 0, 0));
        Feed(new(3, 0, 0));
        Input.FeedKey(Engine.Key.MouseLeft, false);
        Feed(new(5, 0, 0));
        run.Frames(3);
        // The button was released at x = 3, so the later position at x = 5 must not count.
        Assert.Equal("0 0 0, 1 0 0, 2 0 0, 3 0 0", Cells());
        Assert.True(Input.CursorVisible);

        // A click within one frame, as from touchpads, also works on the draw plane.
        DrawPlane.ToggleDrawPlane();
        Point(new(2, 0.5f, 0));
        Tap(Engine.Key.MouseLeft);
        run.Frames(2);
        Assert.Equal("0 0 0, 1 0 0, 2 0 0, 2 1 0, 3 0 0", Cells());
        AssertServerHasTheSame();
    }

    /// <summary>
    /// Covers both ways to place an object: releasing a drag and clicking with a new one. In both,
    /// the pointer moves on within the same frame.
    /// </summary>
    [Fact]
    public void Object_ReleasedWithLastMovement_StaysWhereReleased()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        Point(Vector3.Zero);
        Key(Engine.Key.MouseLeft, true);
        Point(new(1, 0, 0));
        Feed(new(4, 0, 0));
        Input.FeedKey(Engine.Key.MouseLeft, false);
        Feed(new(6, 0, 0));
        run.Frames(3);
        // The object was grabbed at its center, so it ends near the point of release, x = 4, and
        // not near x = 6.
        Assert.Equal(4, model.WorldPosition.X, 0.3f);

        // New objects are placed by a click.
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ESInsert;
        Point(new(-3, 1, 0));
        run.Frames(60);
        var before = model.WorldPosition;
        Tap(Engine.Key.MouseLeft);
        Feed(new(3, 1, 0));
        run.Frames(2);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        // The object must stay where it was at the click and not follow the pointer to x = 3 in
        // that frame.
        Assert.InRange(Vector3.Distance(before, model.WorldPosition), 0, 0.1f);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Short drags began and ended between two frames, so they counted as clicks.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Drag_WithinOneOrTwoFrames_MovesFaceObjectAndCamera(bool isReleasedLater)
    {
        Wait();
        Pull(Engine.Key.MouseLeft, new(0.5f, 0, 0), new(3, 0, 0));
        Assert.Equal("0 0 0, 1 0 0, 2 0 0, 3 0 0", Cells());

        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Frames(2);
        Pull(Engine.Key.MouseLeft, Vector3.Zero, new(4, 0, 0));
        // The distance between press and release decides that this is a drag, even if both fall
        // into one frame.
        Assert.Equal(4, model.WorldPosition.X, 0.3f);

        // Also if the drag begins on an object, which has a context menu.
        var view = MainCameraManager.Instance.Transform.Angles;
        Pull(Engine.Key.MouseRight, new(4, 0, 0), new(6, 0, 0));
        Assert.NotEqual(view, MainCameraManager.Instance.Transform.Angles);
        Assert.Null(Scenes.FindFirst<ContextMenu>());
        Assert.Empty(run.TakeErrors());

        void Pull(Key button, Vector3 from, Vector3 to)
        {
            Feed(from);
            Input.FeedKey(button, true);
            // Gives the press its own frame, so that the drag spreads over two.
            if (isReleasedLater)
                run.Frames(1);
            Feed(to);
            Input.FeedKey(button, false);
            run.Frames(5);
        }
    }

    /// <summary>
    /// Each click must use the pointer position at its own press. With only the last position of
    /// the frame, the cube on top would be missing.
    /// </summary>
    [Fact]
    public void Clicks_AtTwoPlacesWithinOneFrame_AddBothCubes()
    {
        Feed(new(0, 0.5f, 0));
        Tap(Engine.Key.MouseLeft);
        Feed(new(0.5f, 0, 0));
        Tap(Engine.Key.MouseLeft);
        run.Frames(3);
        Assert.Equal("0 0 0, 0 1 0, 1 0 0", Cells());
    }

    /// <summary>Objects jumped and turned by the movement toward the handle.</summary>
    [Fact]
    public void Gizmo_PressedAfterFastMovement_FollowsOnlyDrag()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Frames(2);
        Click(Vector3.Zero);
        run.Frames(2);
        var before = (model.WorldPosition, model.WorldRotation);
        foreach (bool rotates in (ReadOnlySpan<bool>)[true, false])
        {
            var gizmo = Scenes.FindFirst<GizmoMenu>()!;
            var handle = (rotates ? gizmo.Rotate : gizmo.XZTranslate).Rect.ScreenPosition;
            // Rests 200 pixels beside the handle first. The jump back to it shares a frame with
            // the press and must not count as part of the drag.
            Input.FeedPointer(handle + new Vector2(200, 0));
            run.Frames(1);
            Input.FeedPointer(handle);
            Key(Engine.Key.MouseLeft, true);
            run.Frames(2);
            Assert.Equal(before, (model.WorldPosition, model.WorldRotation));
            Input.FeedMotion(new(60, 0));
            Key(Engine.Key.MouseLeft, false);
            run.Frames(2);
            // Arguments are evaluated from left to right, so this compares the old state with the
            // new one and then keeps the new one as the starting point of the second pass.
            Assert.NotEqual(before, before = (model.WorldPosition, model.WorldRotation));
        }
    }

    /// <summary>
    /// Modifier keys and short right clicks must count as they were at the moment of the click,
    /// even if they have ended when the frame runs.
    /// </summary>
    [Fact]
    public void ShiftOrRightClick_WithinOneFrame_SelectsOrOpensMenu()
    {
        AddModel(new(3, 0, 0));
        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Frames(2);
        Click(Vector3.Zero);
        Point(new(3, 0, 0));
        Key(Engine.Key.LeftShift, true);
        Tap(Engine.Key.MouseLeft);
        // Shift is released before a frame has handled the click, which must still add to the
        // selection.
        Input.FeedKey(Engine.Key.LeftShift, false);
        run.Frames(2);
        Assert.Equal(2, Editor.Selection.SelectedIDs.Count);

        // The camera only turns while the right button is held.
        foreach (bool isSelected in (ReadOnlySpan<bool>)[true, false])
        {
            Editor.Event = EditorEvent.ESTerrainEdit;
            run.Frames(2);
            // The menu has to open on a selected object as well as on one that isn't selected.
            if (isSelected)
                Click(Vector3.Zero);
            Point(new(3, 3, 0));
            var view = MainCameraManager.Instance.Transform.Angles;
            Feed(Vector3.Zero);
            Tap(Engine.Key.MouseRight);
            // Moves away after the click. This must neither turn the camera nor keep the menu from
            // opening.
            Feed(new(0, 3, 0));
            run.Frames(3);
            Assert.NotNull(Scenes.FindFirst<ContextMenu>());
            Assert.Equal(view, MainCameraManager.Instance.Transform.Angles);
        }
        Point(Vector3.Zero);
        Key(Engine.Key.MouseRight, true);
        var before = MainCameraManager.Instance.Transform.Angles;
        Input.FeedMotion(new(100, 0));
        Key(Engine.Key.MouseRight, false);
        Assert.NotEqual(before, MainCameraManager.Instance.Transform.Angles);
    }

    /// <summary>
    /// Starting a playtest in the middle of a drag must finish the drag at the current position and
    /// release the object.
    /// </summary>
    [Fact]
    public void PlaytestKey_WhileDraggingObject_PlacesIt()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        Point(Vector3.Zero);
        Key(Engine.Key.MouseLeft, true);
        for (int x = 1; x <= 4; x++)
            Point(new(x, 0, 0));
        Key(Engine.Key.P, true);
        Key(Engine.Key.P, false);
        run.Until(() => Editor.CurEvent is EditorEvent.ESWalkMode);
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal(4, model.WorldPosition.X, 0.3f);
        // Owner 0 means that the builder no longer holds the object. If the drag hadn't been
        // finished, it would remain locked during the playtest.
        run.Until(() => model.OwnerActorNr == 0);
        Key(Engine.Key.P, true);
        Key(Engine.Key.P, false);
        run.Until(() => Editor.CurEvent is EditorEvent.ESTerrainEdit);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Both hide the button that the key presses.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PlaytestKey_MenuOpensOrPlayerDiesThen_EndsPlaytest(bool opensMenu)
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        Key(Engine.Key.P, true);
        Key(Engine.Key.P, false);
        run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing });
        run.Frames(5);
        // Presses and releases the key in different frames, because the button has to disappear
        // between the two.
        Input.FeedKey(Engine.Key.P, true);
        run.Frames(1);
        if (opensMenu)
            QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        else
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        Input.FeedKey(Engine.Key.P, false);
        run.Until(() => Editor.CurEvent is EditorEvent.ESTerrainEdit, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The copy follows the pointer until the next click.</summary>
    [Fact]
    public void Copy_WindowOpensMeanwhile_ShowsCursorOverIt()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        var screens = (DesktopEditModeController)QBGameControllerBase.EditModeUI!;
        screens.EditorWorldObjectCreation.Clone(model);
        run.Until(() => Editor.CurEvent == EditorEvent.ESTranslate);
        Point(new(1, 0, 0));
        // The cursor is hidden while the copy moves with the pointer.
        Assert.False(Input.CursorVisible);
        screens.FindAbove<IModalPopupCreator>()!.Create("Someone has invited you", "Notice");
        run.Frames(20);
        Assert.True(Input.CursorVisible);
        screens.FindAbove<IUIStack>()!.Pop();
        run.Frames(50);
        // Closing the window must continue the placement, so the cursor is hidden again and the
        // state is unchanged.
        Assert.Equal((false, EditorEvent.ESTranslate), (Input.CursorVisible, Editor.CurEvent));
        Click(new(2, 0, 0));
        Assert.True(Input.CursorVisible);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>On slow connections, builders point at the new place before the copy arrives.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Copy_PointerMovedBeforeItArrives_IsPlacedAtPointer(bool arrivesDuringClick)
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        Point(new(0, 0, 0));
        // Holds back the server's answer, so that the pointer reaches its new place before the
        // copy exists.
        using (run.PauseRoom())
        {
            ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditorWorldObjectCreation.Clone(model);
            Point(new(4, 0, 0));
            if (arrivesDuringClick)
                Key(Engine.Key.MouseLeft, true);
        }
        run.Until(() => Editor.CurEvent == EditorEvent.ESTranslate);
        var copy = Editor.SingleSelectedWO!;
        if (!arrivesDuringClick)
            Key(Engine.Key.MouseLeft, true);
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        // The copy must be shifted by the way the pointer went since the request, 4 units to the
        // right, including the part before it arrived.
        Assert.Equal(model.WorldPosition + new Vector3(4, 0, 0), copy.WorldPosition);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Queues press and release without a frame between them, like a quick tap. The caller has to
    /// run a frame for it to take effect.
    /// </summary>
    static void Tap(Key button)
    {
        Input.FeedKey(button, true);
        Input.FeedKey(button, false);
    }

    /// <summary>
    /// Requests another model and waits for it. It is recognized by its position alone, so no other
    /// cube model may be at that point.
    /// </summary>
    QBCubeModelInstance AddModel(Vector3 at, float scale = 1)
    {
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, QBGameControllerBase.WOCM.RootGroup.Id,
            new(scale, 21, 0), place + at, Quaternion.Identity, Vector3.One, localOwner: false, transferOwnershipToServerOnLeave: true);
        QBCubeModelInstance? added = null;
        run.Until(() => (added = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBCubeModelInstance>()
            .FirstOrDefault(wo => wo.WorldPosition == place + at)) is not null);
        return added!;
    }

    /// <summary>
    /// Polls because changes arrive at the server later. Equal counts and equal contents of the
    /// client's cells together also rule out additional cells on the server.
    /// </summary>
    void AssertServerHasTheSame()
    {
        run.Until(() => run.AskServer(world => world.PrototypeOf(world.Find(model.Id)!)!.CubeCount) == model.CubeCount);
        foreach (var cell in AllCells())
            run.Until(() => run.AskServer(world => world.PrototypeOf(world.Find(model.Id)!)![cell]) == model[cell]);
    }

    /// <summary>
    /// Writes the cells as "x y z", so that a test can compare the whole shape with one string. A
    /// partly filled cell looks the same as a full one; Reach tells them apart.
    /// </summary>
    string Cells() => string.Join(", ", AllCells().Select(cell => $"{cell.X} {cell.Y} {cell.Z}"));

    /// <summary>
    /// Chunks store positions relative to their first cell, which is added here to get positions in
    /// the model.
    /// </summary>
    List<IntVector> AllCells()
    {
        var cells = new List<IntVector>();
        foreach (var chunk in model.PrototypeCubeModel.Chunks.Values)
            foreach (var (x, y, z) in chunk.Cells)
                cells.Add(chunk.FirstCell + new IntVector(x, y, z));
        // Sorted by X, then Y, then Z, so that the result doesn't depend on the order in which the
        // chunks and cells are stored.
        return [.. cells.OrderBy(cell => (cell.X, cell.Y, cell.Z))];
    }

    /// <summary>Distance from the cell's center to the farthest corner in the given direction.</summary>
    /// <param name="onTop">Whether to use the upper or the lower corners.</param>
    float Reach(IntVector cell, Vector3 direction, bool onTop = true) =>
        model.GetCube(cell)!.Corners.Where(corner => corner.Y > 0 == onTop || direction.Y != 0)
            .Max(corner => Vector3.Dot(corner, direction));

    // All points are relative to the center of the first cube.

    void Click(Vector3 point)
    {
        // Moves in a frame before the press, so the editor already knows the pointer's position
        // when the button goes down.
        Point(point);
        Key(Engine.Key.MouseLeft, true);
        Key(Engine.Key.MouseLeft, false);
    }

    /// <summary>
    /// Waits between pointing and pressing, so a click just before can't prevent the drag.
    /// </summary>
    void Drag(Vector3 from, Vector3 to)
    {
        Point(from);
        Wait();
        Sweep(from, to);
    }

    /// <param name="steps">A small number simulates a fast movement.</param>
    void Sweep(Vector3 from, Vector3 to, int steps = 7)
    {
        Point(from);
        Key(Engine.Key.MouseLeft, true);
        // Starts at 1 because the pointer is already at the start, and includes the last step so
        // that it reaches the end exactly. With 7 steps from 0 to 7, the pointer stops at each
        // whole number.
        for (int i = 1; i <= steps; i++)
            Point(Vector3.Lerp(from, to, (float)i / steps));
        Key(Engine.Key.MouseLeft, false);
    }

    void Point(Vector3 point)
    {
        Feed(point);
        run.Frames(1);
    }

    /// <summary>
    /// Projects through the current camera, so the same point gives another pixel after the camera
    /// has moved. No frame runs, which allows several movements within one.
    /// </summary>
    static void Feed(Vector3 point)
    {
        var pixel = MainCameraManager.Instance.MainCamera.WorldToScreen(place + point);
        Input.FeedPointer(new(pixel.X, pixel.Y));
    }

    /// <summary>
    /// Runs a frame after the change, unlike Input.FeedKey. Because this method has the same name
    /// as the type, callers write Engine.Key for the key values.
    /// </summary>
    void Key(Key key, bool down)
    {
        Input.FeedKey(key, down);
        run.Frames(1);
    }

    /// <summary>A drag can only start some time after a click.</summary>
    void Wait()
    {
        // Measures real time, not frames, because frames may run faster in a test. Frames still
        // run during the wait.
        long start = Stopwatch.GetTimestamp();
        run.Until(() => Stopwatch.GetElapsedTime(start).TotalSeconds > 0.35);
    }
}
