using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.GameModes;
using Pavuro.Client.Goals;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Editor;

/// <summary>A builder's pointer on a single cube, seen from the right, above and before. What the server has is what he sees.</summary>
public sealed class BuiltByHandTest : IDisposable
{
    static readonly Vector3 place = new(0, 60, 0);

    readonly RunningGame run = new();
    readonly QBCubeModelInstance model;

    public BuiltByHandTest()
    {
        run.Join("One", QBGameMode.Edit);
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, QBGameControllerBase.WOCM.RootGroup.Id,
            new(1, 21, 0), place,
            Quaternion.Identity, Vector3.One, localOwner: false, transferOwnershipToServerOnLeave: true);
        run.Until(() => Find() is not null);
        model = Find()!;
        run.Frames(3);
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: false);
        Editor.Event = EditorEvent.EditCubes;
        run.Frames(2);
        MainCameraManager.Instance.CancelTransitionCam();
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place + new Vector3(7, 7, -9));
        run.Frames(3);

        QBCubeModelInstance? Find() => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBCubeModelInstance>()
            .FirstOrDefault(wo => wo.WorldPosition == place);
    }

    static EditorStateMachine Editor => ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;

    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
    }

    [Fact]
    public void Faces_edges_and_corners_follow_the_pointer_through_the_cells()
    {
        // A click on the top; then it is pressed halfway in, and back out by a click.
        Click(new(0, 0.5f, 0));
        Assert.Equal("0 0 0, 0 1 0", Cells());
        Drag(new(0, 1.5f, 0), new(0, 1, 0));
        Assert.Equal(0, Reach(new(0, 1, 0), Vector3.UnitY));
        Click(new(0, 1, 0));
        Assert.Equal(0.5f, Reach(new(0, 1, 0), Vector3.UnitY));

        // Two cells and a half to the right in one go, and all the way back through the cubes until half of the first is left.
        Drag(new(0.5f, 0, 0), new(3, 0, 0));
        Assert.Equal("0 0 0, 0 1 0, 1 0 0, 2 0 0, 3 0 0", Cells());
        Assert.Equal(0, Reach(new(3, 0, 0), Vector3.UnitX));
        Drag(new(3, 0, 0), new(1, 0, 0));
        Assert.Equal("0 0 0, 0 1 0, 1 0 0", Cells());
        Assert.Equal(0, Reach(new(1, 0, 0), Vector3.UnitX));

        // The upper edge of the front comes towards him: a roof that slopes. Then one of its corners alone.
        Drag(new(0, 1.45f, -0.5f), new(0, 1.45f, -1));
        Assert.Equal((0, 0.5f), (Reach(new(0, 1, -1), -Vector3.UnitZ), -Reach(new(0, 1, -1), -Vector3.UnitZ, onTop: false)));
        Assert.Equal(6, Cells().Split(',').Length + 2);
        AssertServerHasTheSame();
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Here because he hasn't bought the material.</summary>
    [Fact]
    public void A_builder_waits_for_nothing_that_the_server_refuses()
    {
        const byte Bouncy = 54, Stone = 21;
        var creation = ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditorWorldObjectCreation;
        foreach (var (material, next) in ((byte, EditorEvent)[])[(Bouncy, EditorEvent.ESTerrainEdit), (Stone, EditorEvent.ESInsert)])
        {
            Editor.CubeModelingStateMachine.CurrentMaterialId = material;
            creation.OnAddNewPrototype("", 1);
            Assert.Equal(EditorEvent.ESWaitForSelect, Editor.CurEvent);
            run.Until(() => Editor.CurEvent == next);
        }
    }

    [Fact]
    public void What_another_builder_holds_has_his_colour_and_is_still_selected_when_he_lets_go()
    {
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ObjectSelected;
        run.Frames(2);
        var own = BoxColor();
        Assert.True(own.R > own.B);
        QBGameControllerBase.WOCM.TransferOwnershipProxy(model.Id, 99);
        Assert.True(BoxColor() is var others && others.B > others.R);
        QBGameControllerBase.WOCM.TransferOwnershipProxy(model.Id, 0);
        run.Frames(100);
        Assert.Equal((own.R, own.B), (BoxColor().R, BoxColor().B));

        Color BoxColor() => model.SceneObject.GetBelow<SelectionBox>()!.Object.Get<MeshRenderer>()!.SharedMaterial!.Color;
    }

    [Fact]
    public void Escape_asks_whether_to_leave_only_when_there_is_nothing_to_let_go_of()
    {
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ObjectSelected;
        run.Frames(2);
        Press();
        Assert.Empty(Editor.Selection.SelectedIDs);
        // Once more than needed.
        Press();
        Assert.Null(Scenes.FindFirst<ConfirmationPopup>());
        run.Until(() => Scenes.FindFirst<LeaveKey>()!.Button.Interactable);
        Press();
        Assert.NotNull(Scenes.FindFirst<ConfirmationPopup>());

        void Press()
        {
            Key(Engine.Key.Escape, true);
            Key(Engine.Key.Escape, false);
            run.Frames(1);
        }
    }

    [Fact]
    public void Handles_leave_the_selected_thing_in_sight_wherever_that_is()
    {
        var camera = MainCameraManager.Instance;
        foreach (float below in (float[])[0, 4])
        {
            Editor.Event = EditorEvent.ESTerrainEdit;
            ((JetPackCamera)camera.CurrentCamera!).FocusOnPointFromAvatarPosition(
                place - below * Vector3.UnitY, place + new Vector3(7, 2, -9));
            run.Frames(3);
            Click(Vector3.Zero);
            run.Frames(2);
            var handles = Scenes.FindFirst<GizmoMenu>()!.Rect;
            var heights = model.GetBoundsCornersWorld(BoundsContext.Insert)
                .Select(corner => camera.MainCamera.WorldToScreen(corner).Y).ToArray();
            Assert.True(handles.ToScreen(handles.Min).Y > heights.Max() || handles.ToScreen(handles.Max).Y < heights.Min());
        }
    }

    /// <summary>It has shone through there while it was held.</summary>
    /// <param name="depth">Of the ground before the place to which he drags it, in cubes.</param>
    /// <param name="lift">Of its only cube over its place, as in a group or where the first cubes were taken away.</param>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(2, 0, 2.5f)]
    [InlineData(2, 1, 1.5f)]
    public void What_is_dragged_into_the_ground_stands_before_it_or_on_it(int depth, int lift, float height)
    {
        if (lift > 0)
        {
            model.AddCube(new IntVector(0, lift, 0), new(new CubeCell(21)));
            model.RemoveCube(default);
            model.HandleDelta();
        }
        Editor.Event = EditorEvent.ESTerrainEdit;
        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;
        for (int z = 0; z <= depth; z++)
            ground.AddCube(new IntVector(2, 15, -z), new(new CubeCell(21)));
        run.Frames(3);
        Drag(new(0, lift, 0), new(8, lift, 0));
        run.Frames(2);
        Assert.Equal(height, model.WorldPosition.Y - place.Y, 0.1f);
        Point(model.WorldPivot - place);
        Assert.True(EditModeObjectPicker.Pick(out var seen) && seen.WoId == model.Id);
        run.Until(() => run.AskServer(world => Vector3.Distance(world.Find(model.Id)!.Position, model.WorldPosition) < 0.01f));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The nearest place on it would be just behind the wall's face.</summary>
    [Fact]
    public void The_grid_pulls_nothing_small_into_a_wall()
    {
        var below = place - Vector3.UnitY;
        QBGameControllerBase.OperationRequests.RequestBuiltInItem(BuiltInItem.CubeModel, QBGameControllerBase.WOCM.RootGroup.Id,
            new(0.5f, 21, 0), below, Quaternion.Identity, Vector3.One, localOwner: false, transferOwnershipToServerOnLeave: true);
        QBCubeModelInstance? small = null;
        run.Until(() => (small = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBCubeModelInstance>()
            .FirstOrDefault(wo => wo.WorldPosition == below)) is not null);
        Editor.Event = EditorEvent.ESTerrainEdit;
        QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!.AddCube(new IntVector(2, 15, 0),
            new(new CubeCell(21)));
        Key(Engine.Key.G, true);
        Key(Engine.Key.G, false);
        run.Frames(3);
        Drag(below - place, new(8, -1, 0));
        run.Frames(2);
        Assert.InRange(small!.WorldPosition.Z - place.Z, -3, -2.25f);
    }

    /// <summary>Its handles close under the pointer, which then is over the ground.</summary>
    [Fact]
    public void A_thing_stays_selected_while_its_menu_opens()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Frames(2);
        Click(Vector3.Zero);
        run.Frames(2);
        Input.FeedPointer(Scenes.FindFirst<GizmoMenuButton>()!.Rect.ScreenPosition);
        run.Frames(1);
        Key(Engine.Key.MouseLeft, true);
        Key(Engine.Key.MouseLeft, false);
        run.Frames(2);
        Assert.NotNull(Scenes.FindFirst<ContextMenu>());
        Assert.Equal((model.Id, EditorEvent.ObjectSelected), (Editor.SingleSelectedWO?.Id, Editor.CurEvent));
    }

    [Fact]
    public void Who_has_turned_a_thing_finds_its_handles_again()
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
        Input.FeedMotion(new(40, 0));
        run.Frames(2);
        Key(Engine.Key.MouseLeft, false);
        run.Frames(2);
        Assert.NotEqual(before, model.WorldRotation);
        Assert.Equal(model.Id, Scenes.FindFirst<GizmoMenu>()?.WoID);
    }

    [Fact]
    public void A_click_says_what_shall_be_deleted()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        var screens = (Component)QBGameControllerBase.EditModeUI!;
        // Behind the button that begins it there may be something, too.
        Point(new(0, 0.5f, 0));
        Key(Engine.Key.MouseLeft, true);
        screens.Get<DeleteWoidController>()!.Initialize();
        Key(Engine.Key.MouseLeft, false);
        Assert.Null(screens.Get<IUIStack>()!.Peak()!.Get<ConfirmationPopup>());
        Click(new(0, 0.5f, 0));
        run.Frames(2);
        var question = screens.Get<IUIStack>()!.Peak()!.Get<ConfirmationPopup>()!;
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        screens.Get<DeleteWoidController>()!.DeleteWorldObject(true, question);
        run.Until(() => !QBGameControllerBase.WOCM.Contains(model.Id));
        Assert.Empty(run.TakeErrors());
    }

    [Theory]
    [InlineData(7)]
    [InlineData(1)]
    public void A_drag_over_the_draw_plane_lays_cubes_on_the_side_from_which_it_is_seen(int steps)
    {
        DrawPlane.ToggleDrawPlane();
        run.Frames(1);
        Sweep(new(2, 0.5f, 0), new(4, 0.5f, 0), steps);
        Assert.Equal("0 0 0, 2 1 0, 3 1 0, 4 1 0", Cells());
        AssertServerHasTheSame();
    }

    [Fact]
    public void What_hangs_on_the_pointer_waits_while_that_is_at_the_tools()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        Editor.SelectWO(model.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ESInsert;
        Point(new(-3, 1, 0));
        run.Frames(30);
        var before = model.WorldPosition;
        Input.FeedPointer(Scenes.FindFirst<ToolLight>()!.Rect.ScreenPosition);
        run.Frames(30);
        Assert.True(Interface.IsPointerOver);
        Assert.InRange(Vector3.Distance(before, model.WorldPosition), 0, 0.1f);
        Point(new(3, 1, 0));
        run.Frames(30);
        Assert.True(model.WorldPosition.X > before.X + 1);
    }

    [Fact]
    public void Another_builder_is_in_nobodys_way_and_what_he_holds_is_left_to_him()
    {
        Editor.Event = EditorEvent.ESTerrainEdit;
        var above = new Vector3(0.3f, 12, 0.1f);
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(place, place + above);
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        run.Until(() => Figure() is { Body: not null });
        foreach (var (offset, isSeen) in (ReadOnlySpan<(Vector3, bool)>)[(new(5, -2, 0), true), (new(0, -2, 0), false),
            (new(5, -2, 0), true)])
        {
            other.ReportPose(place + above + offset, TransformPackageType.Stop);
            run.Until(() => Figure()!.Body!.SceneObject.ActiveSelf == isSeen);
        }

        var ground = QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>()!;
        other.Send(new TransferOwnership(model.Id, other.Actor, HasTransform: false));
        run.Until(() => model.OwnerActorNr == other.Actor);
        Point(Vector3.Zero);
        Assert.True(EditModeObjectPicker.Pick(out var behind, [model.Id]) && behind.WoId == ground.Id);
        int before = ground.CubeCount;
        var cell = ground[behind.CubePos];
        Click(Vector3.Zero);
        Drag(Vector3.Zero, new(0, 0, 3));
        Assert.Equal((before, cell, EditorEvent.ESTerrainEdit), (ground.CubeCount, ground[behind.CubePos], Editor.CurEvent));

        // Beside it the ground is his.
        Click(new(3, 0, 0));
        Assert.Equal(before + 1, ground.CubeCount);
        Assert.Empty(run.TakeErrors());

        QBBuildModeAvatarRemote? Figure() => QBGameControllerBase.WOCM.GetWorldObjectClient(other.Figure) as QBBuildModeAvatarRemote;
    }

    /// <summary>A slow machine sees all of it in one frame, or in two.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_cube_comes_where_was_clicked_however_quickly_the_pointer_comes_and_goes(bool isReleasedLater)
    {
        Drag(new(0.5f, 0, 0), new(3.5f, 0, 0));
        Wait();
        Point(new(3, 0.5f, 0));
        Feed(new(1, 0.5f, 0));
        Input.FeedKey(Engine.Key.MouseLeft, true);
        if (isReleasedLater)
            run.Frames(1);
        Input.FeedKey(Engine.Key.MouseLeft, false);
        Feed(new(3, 0.5f, 0));
        run.Frames(2);
        Assert.Equal("0 0 0, 1 0 0, 1 1 0, 2 0 0, 3 0 0", Cells());
    }

    [Fact]
    public void What_is_refused_stays_as_it_was()
    {
        // The last cube but one may go, the last may not.
        Editor.CubeModelingStateMachine.StartEdit(model,
            new ModelingBoxCountConstraint(model, new(0, 0, 0), new(1, 0, 0), minCubesCount: 1));
        Click(new(0, 0.5f, 0));
        Assert.Equal("0 0 0", Cells());
        Drag(new(0.5f, 0, 0), new(4, 0, 0));
        Assert.Equal("0 0 0, 1 0 0", Cells());
        Drag(new(1.5f, 0, 0), new(-2, 0, 0));
        Assert.Equal("0 0 0", Cells());
        Assert.True(Reach(default, Vector3.UnitX) > -0.5f);

        // Another tool is taken up in the midst of a drag.
        float before = Reach(default, Vector3.UnitY);
        Point(new(-0.375f, 0.5f, 0));
        Wait();
        Key(Engine.Key.MouseLeft, true);
        Point(new(-0.375f, 0.25f, 0));
        Point(new(-0.375f, 0, 0));
        Assert.NotEqual(before, Reach(default, Vector3.UnitY));
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.PaintCubes;
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal(before, Reach(default, Vector3.UnitY));
        Assert.True(Input.CursorVisible);
        AssertServerHasTheSame();
    }

    [Fact]
    public void A_held_button_paints_and_clears_what_the_pointer_comes_to()
    {
        Drag(new(0.5f, 0, 0), new(3.5f, 0, 0));
        Editor.CubeModelingStateMachine.CurrentMaterialId = 3;
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.PaintCubes;
        Sweep(new(0, 0.5f, 0), new(2, 0.5f, 0));
        Assert.Equal([3, 3, 3, 21], Enumerable.Range(0, 4).Select(x => (int)model[new(x, 0, 0)][Face.Front]));

        // What lies behind a cube that went stays until the pointer has moved on.
        Editor.CubeModelingStateMachine.Event = CubeModelingEvent.DeleteCubes;
        Point(new(3.5f, 0, 0));
        Key(Engine.Key.MouseLeft, true);
        run.Frames(5);
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal("0 0 0, 1 0 0, 2 0 0", Cells());
        Sweep(new(0, 0.5f, 0), new(1, 0.5f, 0));
        Assert.Equal("2 0 0", Cells());
        AssertServerHasTheSame();
    }

    /// <summary>Three cubes in a row: he pulls them out, pushes them in, and goes over them with each of the other tools.</summary>
    [Theory]
    [InlineData(CubeModelingEvent.EditCubes, 2.5f, 0, 5)]
    [InlineData(CubeModelingEvent.EditCubes, 2.5f, 0, 0.25f)]
    [InlineData(CubeModelingEvent.DeleteCubes, 0, 0.5f, 1)]
    [InlineData(CubeModelingEvent.PaintCubes, 0, 0.5f, 2)]
    [InlineData(CubeModelingEvent.SprayCubes, 0, 0.5f, 2)]
    public void Escape_takes_back_what_the_held_button_has_done_and_nothing_else(CubeModelingEvent tool, float from, float height, float to)
    {
        Drag(new(0.5f, 0, 0), new(2.5f, 0, 0));
        Wait();
        var before = AllCells().ConvertAll(cell => (cell, model[cell]));
        (Editor.CubeModelingStateMachine.Event, Editor.CubeModelingStateMachine.CurrentMaterialId) = (tool, 3);
        Point(new(from, height, 0));
        Key(Engine.Key.MouseLeft, true);
        for (int i = 1; i <= 8; i++)
            Point(new(float.Lerp(from, to, i / 8f), height, 0));
        Assert.NotEqual(before, AllCells().ConvertAll(cell => (cell, model[cell])));
        // Once more than needed.
        for (int i = 0; i < 2; i++)
        {
            Key(Engine.Key.Escape, true);
            Key(Engine.Key.Escape, false);
        }
        Point(new(from, height, 0));
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal(before, AllCells().ConvertAll(cell => (cell, model[cell])));
        Assert.Equal(EditorEvent.EditCubes, Editor.CurEvent);
        AssertServerHasTheSame();

        // Then it leads out of the model again.
        Key(Engine.Key.Escape, true);
        Key(Engine.Key.Escape, false);
        run.Frames(2);
        Assert.NotEqual(EditorEvent.EditCubes, Editor.CurEvent);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>They are more than the server takes messages at once.</summary>
    [Fact]
    public void Who_takes_back_thousands_of_cubes_stays_and_leaves_none_behind()
    {
        const int Side = 70;
        (Editor.CubeModelingStateMachine.Event, Editor.CubeModelingStateMachine.CurrentMaterialId) = (CubeModelingEvent.PaintCubes, 21);
        Point(new(0, 0.5f, 0));
        Key(Engine.Key.MouseLeft, true);
        // As if the stroke had made them.
        for (int z = 1; z <= Side; z++)
        {
            for (int x = 0; x < Side; x++)
                model.AddCube(new IntVector(x, 0, z), new(new CubeCell(21)));
            if (z % 10 == 0)
                run.Frames(1);
        }
        run.Until(() => run.AskServer(world => world.PrototypeOf(world.Find(model.Id)!)!.CubeCount) == 1 + Side * Side);
        Key(Engine.Key.Escape, true);
        Key(Engine.Key.Escape, false);
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal("0 0 0", Cells());
        AssertServerHasTheSame();
        run.Settle();
        Assert.Empty(run.TakeErrors());
    }

    [Theory]
    [InlineData(CubeModelingEvent.EditCubes)]
    [InlineData(CubeModelingEvent.DeleteCubes)]
    [InlineData(CubeModelingEvent.PaintCubes)]
    [InlineData(CubeModelingEvent.SprayCubes)]
    public void Who_slips_off_a_button_changes_no_cube(CubeModelingEvent tool)
    {
        Drag(new(0.5f, 0, 0), new(2.5f, 0, 0));
        Editor.CubeModelingStateMachine.Event = tool;
        Editor.CubeModelingStateMachine.CurrentMaterialId = 3;
        run.Frames(2);
        Input.FeedPointer(Scenes.FindFirst<ToolLight>()!.Rect.ScreenPosition);
        run.Frames(1);
        Key(Engine.Key.MouseLeft, true);
        for (float x = 0; x <= 2; x += 0.25f)
            Point(new(x, 0.5f, 0));
        Key(Engine.Key.MouseLeft, false);
        Assert.Equal(("0 0 0, 1 0 0, 2 0 0", 21), (Cells(), (int)model[new(1, 0, 0)][Face.Top]));
        Click(new(1, 0.5f, 0));
        run.Frames(2);
        Assert.NotEqual(("0 0 0, 1 0 0, 2 0 0", 21), (Cells(), (int)model[new(1, 0, 0)][Face.Top]));
    }

    /// <summary>P lies beside the keys of the tools, and would take him out of his work.</summary>
    [Fact]
    public void The_world_is_tried_out_only_after_the_model_is_left()
    {
        PressPlay();
        Assert.Equal(EditorEvent.EditCubes, Editor.CurEvent);
        ((Component)QBGameControllerBase.EditModeUI!).Get<IHandleCubeModelEdit>()!.Close();
        run.Until(() => Editor.CurEvent is EditorEvent.ESTerrainEdit);
        run.Frames(3);
        PressPlay();
        run.Until(() => Editor.CurEvent is EditorEvent.ESWalkMode);
        // Next time he begins where he has built.
        var player = QBGameControllerBase.LocalPlayer;
        player.SetCheckpoint(run.Add<QBCheckpoint>(RunningGame.FreeIds, WorldObjectType.CheckPoint).Id);
        Assert.NotNull(player.GetCheckpoint());
        PressPlay();
        run.Until(() => Editor.CurEvent is EditorEvent.ESTerrainEdit);
        Assert.Null(player.GetCheckpoint());
        Assert.Empty(run.TakeErrors());

        void PressPlay()
        {
            Key(Engine.Key.P, true);
            Key(Engine.Key.P, false);
            run.Frames(5);
        }
    }

    void AssertServerHasTheSame()
    {
        run.Until(() => run.AskServer(world => world.PrototypeOf(world.Find(model.Id)!)!.CubeCount) == model.CubeCount);
        foreach (var cell in AllCells())
            run.Until(() => run.AskServer(world => world.PrototypeOf(world.Find(model.Id)!)![cell]) == model[cell]);
    }

    string Cells() => string.Join(", ", AllCells().Select(cell => $"{cell.X} {cell.Y} {cell.Z}"));

    List<IntVector> AllCells()
    {
        var cells = new List<IntVector>();
        foreach (var chunk in model.PrototypeCubeModel.Chunks.Values)
            foreach (var (x, y, z) in chunk.Cells)
                cells.Add(chunk.FirstCell + new IntVector(x, y, z));
        return [.. cells.OrderBy(cell => (cell.X, cell.Y, cell.Z))];
    }

    /// <summary>How far a cube reaches from the middle of its cell.</summary>
    /// <param name="onTop">Its upper corners, else the lower ones.</param>
    float Reach(IntVector cell, Vector3 direction, bool onTop = true) =>
        model.GetCube(cell)!.Corners.Where(corner => corner.Y > 0 == onTop || direction.Y != 0)
            .Max(corner => Vector3.Dot(corner, direction));

    // Points count from the middle of the first cube.

    void Click(Vector3 point)
    {
        Point(point);
        Key(Engine.Key.MouseLeft, true);
        Key(Engine.Key.MouseLeft, false);
    }

    void Drag(Vector3 from, Vector3 to)
    {
        Point(from);
        Wait();
        Sweep(from, to);
    }

    /// <param name="steps">Few for a quick hand.</param>
    void Sweep(Vector3 from, Vector3 to, int steps = 7)
    {
        Point(from);
        Key(Engine.Key.MouseLeft, true);
        for (int i = 1; i <= steps; i++)
            Point(Vector3.Lerp(from, to, (float)i / steps));
        Key(Engine.Key.MouseLeft, false);
    }

    void Point(Vector3 point)
    {
        Feed(point);
        run.Frames(1);
    }

    static void Feed(Vector3 point)
    {
        var pixel = MainCameraManager.Instance.MainCamera.WorldToScreen(place + point);
        Input.FeedPointer(new(pixel.X, pixel.Y));
    }

    void Key(Key key, bool down)
    {
        Input.FeedKey(key, down);
        run.Frames(1);
    }

    /// <summary>A click has to be over before a drag begins.</summary>
    void Wait()
    {
        long start = Stopwatch.GetTimestamp();
        run.Until(() => Stopwatch.GetElapsedTime(start).TotalSeconds > 0.35);
    }
}
