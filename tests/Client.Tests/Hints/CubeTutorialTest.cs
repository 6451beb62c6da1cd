/*
 * Plays the cube tutorial in a running editor: entering and leaving it, its tasks and their
 * popups, the camera, and what remains in the world afterwards. Most tests join as a builder, set
 * the editor's event to ESEnterCubeTutorial and wait until it has become ESEditCubeTutorial,
 * because the model to work on is there only then. From there they act through fed input, buttons
 * or the model itself, or skip tasks by noting their events. Objects compares the server's world
 * before and after, and Click turns a place in the world into a mouse click.
 */
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Hints;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Hints;

public sealed class CubeTutorialTest : IDisposable
{
    readonly RunningGame run = new();

    /// <summary>
    /// Looked up on each use, since a test may join more than once. Needs a player who has joined
    /// in edit mode.
    /// </summary>
    static EditorStateMachine Editor => ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;

    public void Dispose()
    {
        // Input is static, so a key or pointer position fed by one test would otherwise still be
        // there in the next.
        Input.Reset();
        run.Dispose();
    }

    /// <summary>The builder leaves before the end, and enters again.</summary>
    [Fact]
    public void CubeTutorial_EnteredTwice_ResetsCubeAndKeepsWorldUnchanged()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        // Taken before the tutorial creates its model, as the state to which the world must
        // return.
        int[] before = Objects();
        var eyes = MainCameraManager.Instance.Transform.Position;
        for (int round = 0; round < 2; round++)
        {
            Editor.Event = EditorEvent.ESEnterCubeTutorial;
            run.Until(() => Editor.CurEvent == EditorEvent.ESEditCubeTutorial);
            // Click converts a place into a pixel with the current camera, so the camera must not
            // be on its way somewhere else.
            MainCameraManager.Instance.CancelTransitionCam();
            var model = Editor.CubeModelingStateMachine.TargetCubeModel!;
            // What was learnt in the first round stays learnt, so the second begins with
            // extruding.
            run.Until(() => Scenes.FindFirst<FirstTimeElementActivator>()!.Shown
                == (round == 0 ? FirstTimeEvent.BM_TryAddingCube : FirstTimeEvent.BM_TryExtrudingCube));
            Click(model.WorldPosition + new Vector3(0, 0.5f, 0));
            run.Until(() => model.CubeCount == 2);
            // The tutorial takes the added cube away again. The wait for 2 must come first,
            // because the count is already 1 before the click and this wait would pass at once.
            run.Until(() => model.CubeCount == 1);
            run.Until(() => Scenes.FindFirst<FirstTimeElementActivator>()!.Shown == FirstTimeEvent.BM_TryExtrudingCube);
            Scenes.FindFirst<DesktopCubeModelingControllerCubeTutorial>()!.Leave();
            run.Until(() => Editor.CurEvent == EditorEvent.ESTerrainEdit);
            // Polled rather than asserted, because the server removes the model some time after
            // the editor has left.
            run.Until(() => Objects().SequenceEqual(before));
        }
        run.Frames(3);
        Assert.True(Vector3.Distance(eyes, MainCameraManager.Instance.Transform.Position) < 0.1f);
        Assert.True(FirstTimeEventManager.State!.HasFirstTimeEventOccured(FirstTimeEvent.BM_CubeTutorialDone));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>All later hints wait for the end of the tutorial.</summary>
    [Fact]
    public void CubeTutorial_GameLeftMeanwhile_NextHintAppearsAfterRejoining()
    {
        run.Options.PlayersWithHints = ["One"];
        run.Join("One", QBGameMode.Edit);
        // Notes the hints that come before the one about the cube tutorial, so that its button can
        // be used right away.
        foreach (var earlier in (FirstTimeEvent[])[FirstTimeEvent.BM_WelcomeScreen, FirstTimeEvent.BM_CubeEditCameraControls,
            FirstTimeEvent.BM_CubeEditMovementControls, FirstTimeEvent.BM_CubeEditHeightControls])
            FirstTimeEventManager.Note(earlier);
        run.Frames(3);
        Scenes.FindFirst<EnterCubeModelTutorial>()!.Get<Button>()!.Click();
        run.Until(() => Editor.CurEvent == EditorEvent.ESEditCubeTutorial);
        run.Settle();
        // Joins again while the tutorial is still open, without leaving it first. The later hint
        // must appear nonetheless.
        run.Join("One", QBGameMode.Edit);
        run.Until(() => Scenes.FindFirst<FirstTimeElementActivator>()!.Shown == FirstTimeEvent.BM_TryOpenInventory, seconds: 20);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>For example, the builder looks at the player list. The next task appears in the same place.</summary>
    [Fact]
    public void CompletedTask_HiddenByOtherWindow_Disappears()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        Editor.Event = EditorEvent.ESEnterCubeTutorial;
        run.Until(() => Editor.CurEvent == EditorEvent.ESEditCubeTutorial);
        MainCameraManager.Instance.CancelTransitionCam();
        run.Until(() => Scenes.FindFirst<FirstTimeElementActivator>()!.Shown == FirstTimeEvent.BM_TryAddingCube);
        Click(Editor.CubeModelingStateMachine.TargetCubeModel!.WorldPosition + new Vector3(0, 0.5f, 0));
        run.Until(() => FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.BM_TryAddingCube));
        run.Frames(2);
        var stack = Scenes.FindFirst<UIStack>()!;
        var other = new SceneObject("Other") { Components = { new Image() } };
        // Hides everything below while the popup of the completed task is still closing.
        stack.Push(other, UIPushOption.HideAll, null, UIGroupFlags.Popup);
        run.Frames(2);
        stack.Close(other);
        run.Until(() => Scenes.FindFirst<FirstTimeElementActivator>()!.Shown == FirstTimeEvent.BM_TryExtrudingCube);
        // Exactly one popup may remain. If the completed one had survived being hidden, there
        // would be two in the same place.
        run.Until(() => stack.Root.GetAllBelow<FirstTimeEventPopup>().Count == 1, seconds: 10);
    }

    [Fact]
    public void CubeTutorial_CubeOutOfView_TurnsCameraBack()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        Editor.Event = EditorEvent.ESEnterCubeTutorial;
        run.Until(() => Editor.CurEvent == EditorEvent.ESEditCubeTutorial);
        run.Until(IsSeen);
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(new(0, 100, 0), new(0, 20, 0));
        // The cube must really be out of view first; otherwise the last wait would pass without
        // the camera having turned back.
        run.Until(() => !IsSeen());
        run.Until(IsSeen);
        Assert.Empty(run.TakeErrors());

        // X and Y from 0 to 1 lie within the picture. Z is the depth, so a cube behind the camera
        // doesn't count as seen.
        static bool IsSeen() => MainCameraManager.Instance.MainCamera.WorldToViewport(
            Editor.CubeModelingStateMachine.TargetCubeModel!.WorldPosition) is { Z: > 1, X: > 0 and < 1, Y: > 0 and < 1 };
    }

    [Fact]
    public void CubeTutorial_BuildingSkipped_AddsCubesToPaintAndDelete()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        Editor.Event = EditorEvent.ESEnterCubeTutorial;
        run.Until(() => Editor.CurEvent == EditorEvent.ESEditCubeTutorial);
        var model = Editor.CubeModelingStateMachine.TargetCubeModel!;
        Assert.Equal(1, model.CubeCount);
        FirstTimeEventManager.Note(FirstTimeEvent.BM_CubeTutorialAddedCubes);
        // No frame passes after the note, so the cubes are added within that call: one is there
        // already and five more make 6.
        Assert.Equal(6, model.CubeCount);
    }

    /// <summary>The builder still holds the corner when the next task appears, so the cube is reset later.</summary>
    [Fact]
    public void CubeTutorial_CubeResetAfterNextTaskAppears_CountsOneCube()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        Editor.Event = EditorEvent.ESEnterCubeTutorial;
        run.Until(() => Editor.CurEvent == EditorEvent.ESEditCubeTutorial);
        run.Frames(2);
        var model = Editor.CubeModelingStateMachine.TargetCubeModel!;
        Input.FeedPointer(default);
        // Held down until the count has been read, which keeps the tutorial from resetting the
        // cube.
        Input.FeedKey(Key.MouseLeft, true);
        model.AddCube(new(0, 1, 0), new Cube(new CubeCell(21)));
        // Marks all tasks before the one that counts cubes as done, so its popup comes up while
        // the model still has two cubes.
        foreach (var done in (FirstTimeEvent[])[FirstTimeEvent.BM_CubeTutorialIntro, FirstTimeEvent.BM_TryAddingCube,
            FirstTimeEvent.BM_TryExtrudingCube, FirstTimeEvent.BM_TryTiltingCube, FirstTimeEvent.BM_TryTiltingCorner])
            FirstTimeEventManager.Note(done);
        var stack = Scenes.FindFirst<UIStack>()!;
        run.Until(() => Count() == "2 / 6");
        Input.FeedKey(Key.MouseLeft, false);
        run.Until(() => model.CubeCount == 1);
        run.Frames(2);
        // The reset went from two cubes to one after the popup had appeared, so the text must
        // follow the model down and not just count additions.
        Assert.Equal("1 / 6", Count());
        Assert.Empty(run.TakeErrors());

        // Gives null as long as no popup with progress is there, so the wait above simply goes on.
        string? Count() => stack.Root.GetBelow<FirstTimeEventPopupWithProgress>()?.ProgressText.Value;
    }

    /// <summary>The brush did nothing until the builder took it again.</summary>
    [Fact]
    public void CubeTutorial_ToolTakenBeforeItsHint_WorksImmediately()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        Editor.Event = EditorEvent.ESEnterCubeTutorial;
        run.Until(() => Editor.CurEvent == EditorEvent.ESEditCubeTutorial);
        run.Frames(2);
        // Skips the building tasks, so the next ones are about tools.
        FirstTimeEventManager.Note(FirstTimeEvent.BM_CubeTutorialAddedCubes);
        run.Frames(2);
        var panel = Scenes.FindFirst<DesktopCubeModelingControllerCubeTutorial>()!;
        panel.PaintTool.Get<Button>()!.Click();
        // Checked without a frame in between: the click itself must complete this hint. The
        // following one, about the material, must stay open.
        Assert.True(FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.BM_ChangeToolToPaint));
        Assert.False(FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.BM_SelectMaterial));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void CubeTutorial_ModelArrivesAfterCancel_IsDeleted()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        int[] before = Objects();
        bool hasCome = false;
        // Subscribed before the tutorial is entered, so the arrival can't be missed.
        QBGameControllerBase.Game.World.InitializedGameQueryData += (_, _) => hasCome = true;
        Editor.Event = EditorEvent.ESEnterCubeTutorial;
        // Set straight after entering, with no frame in between, so the model arrives when the
        // editor has already moved on.
        Editor.Event = EditorEvent.ESTerrainEdit;
        // Without this wait, the comparison below would succeed before the model had even come.
        run.Until(() => hasCome);
        run.Until(() => Objects().SequenceEqual(before));
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void CubeTutorial_LeftInAvatarEditor_RestoresView()
    {
        run.Join("One", QBGameMode.CharacterEditor);
        run.Frames(3);
        var eyes = Eyes();
        Scenes.FindFirst<EnterCubeModelTutorial>()!.OnClick();
        // The panel's presence serves as the sign that the tutorial has begun, as the state
        // machine used by the other tests belongs to edit mode.
        run.Until(() => Scenes.FindFirst<DesktopCubeModelingControllerCubeTutorial>() is not null);
        run.Frames(3);
        Scenes.FindFirst<DesktopCubeModelingControllerCubeTutorial>()!.Leave();
        run.Until(() => Scenes.FindFirst<DesktopCubeModelingControllerCubeTutorial>() is null);
        run.Frames(3);
        Assert.True(Vector3.Distance(eyes, Eyes()) < 0.1f);
        Assert.Empty(run.TakeErrors());

        Vector3 Eyes()
        {
            // Ends a running transition and lets one frame pass, so both measurements are of the
            // camera at rest.
            MainCameraManager.Instance.CancelTransitionCam();
            run.Frames(1);
            return MainCameraManager.Instance.Transform.Position;
        }
    }

    [Fact]
    public void CubeTask_NoProgress_ShowsEmptyBar()
    {
        run.Join("One", QBGameMode.Edit);
        var panel = Scenes.FindFirst<SetupCubeModelTutorialUI>()!.DesktopCubeModelTutorialControllerTemplate.Object;
        var painting = panel.GetAllBelow<FirstTimeActivatablePointerWaitForCubeTool>()
            .Single(static task => task.FirstTimeEvent == FirstTimeEvent.BM_CubeTutorialPaintedCubes);
        // Works on a copy, which leaves the template as it is.
        var popup = (FirstTimeEventPopupWithProgress)painting.PopupTemplate.Object.Copy().Get<FirstTimeEventPopup>()!;
        popup.SetProgress(0, painting.NumberOfChangesBeforePointer);
        run.Frames(2);
        Assert.Equal(0, popup.ProgressBar.Bar.AnchorMax.X);
    }

    /// <summary>Includes the ids of all cube models.</summary>
    int[] Objects() =>
        run.AskServer(world => world.Objects.Select(thing => thing.Id).Order().Concat(world.Prototypes.Keys.Order()).ToArray());

    /// <summary>
    /// The pointer gets a frame of its own before the button goes down, and press and release each
    /// get one too, so the game sees them as separate steps.
    /// </summary>
    void Click(Vector3 place)
    {
        var pixel = MainCameraManager.Instance.MainCamera.WorldToScreen(place);
        Input.FeedPointer(new(pixel.X, pixel.Y));
        run.Frames(1);
        foreach (bool down in (ReadOnlySpan<bool>)[true, false])
        {
            Input.FeedKey(Key.MouseLeft, down);
            run.Frames(1);
        }
    }
}
