/*
 * Builds the screens of two building tutorials, one for shaping cubes and one for editing terrain,
 * and hooks both into edit mode and the first also into the avatar editor. Both panels come from
 * Panel, which puts a tool bar into a full-size box; the modelling controller and the tutorial
 * controller are then added to that box, where the buttons' click handlers look for them. The
 * lessons are hints handed to Teach with the event they teach, the event they follow, a priority
 * and a delay, so their order lies in a chain of events.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Hints;
using Pavuro.Client.UI;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;
using static Pavuro.Content.HintsContent;
using static Pavuro.Model.FirstTimeEvent;

namespace Pavuro.Content;

/// <summary>The screens of the tutorials: the task at the top, and below it only the tools that the player is learning.</summary>
static class TutorialScreens
{
    const float BarWidth = 360;

    /// <summary>Higher than all hints about the world that could appear meanwhile.</summary>
    const int First = 300;

    /// <summary>Leaves time for the celebration of the previous task.</summary>
    const float Pause = 1.5f;

    /// <summary>
    /// Both entries are delegates, so no screen is built until a sample is asked for.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
        [new("Tutorial", () => CubePanel().Object), new("Task", () => Task("Now drag an edge.").Object)];

    internal static void AddTo(EditModeScreens screens)
    {
        // CubePanel builds a new panel on each call, so edit mode and the avatar editor share no
        // scene objects.
        screens.Add(new SetupCubeModelTutorialUI { DesktopCubeModelTutorialControllerTemplate = CubePanel() });
        // The handler looks for its component only when clicked, which is why the component can be
        // added afterwards.
        var start = EditScreens.Button("help", TM.N_("Learn to shape cubes"), button => button.Get<EnterCubeModelTutorial>()?.OnClick());
        start.Add(new EnterCubeModelTutorial());
        screens.WorldTools.Add(start, at: 80);
        // Follows BM_CubeTutorialOutro, the event of the last cube hint, so the terrain lesson
        // comes after the cube lesson. Its priority of 70 is far below the 300 at which the hints
        // inside a tutorial start.
        screens.Bottom.Holder.Components.Add(Teach(new FirstTimeSetupTerrainEditTutorial
            { PushOptions = [UIPushOption.HideAllExceptStackBottom], TerrainCubeModelingControllerTutorialTemplate = TerrainPanel(),
                OnShowSound = SoundStyle.NoSound }, BM_TerrainEditTutorial, BM_CubeTutorialOutro, 70, 2));
    }

    internal static void AddTo(AvatarEditorScreens screens)
    {
        screens.Add(new SetupCubeModelTutorialUI { DesktopCubeModelTutorialControllerTemplate = CubePanel() });
        var start = AvatarEditorScreens.Wish(
            Buttons.Normal("Learn to shape cubes").Calls<EnterCubeModelTutorial>(tutorial => tutorial.OnClick()), "help");
        start.Add(new EnterCubeModelTutorial());
        screens.Wishes.Add(start, at: 70);
    }

    /// <summary>A task with cubes. It shows a tick when the player has done it.</summary>
    internal static FirstTimeEventPopup Task(string text)
    {
        // The label and the tick go both into the visible row and into the popup's fields. They
        // must be the same instances, or the popup would change objects that nobody sees.
        var (line, task, tick) = Line(text);
        return Complete(HintScreens.Popup("Task", line), task, tick);
    }

    /// <summary>
    /// Works from the inside out: buttons, bar, controllers and then the hints, which need the
    /// panel and its buttons to exist. The result is the tutorial component; its box is reached
    /// through Object.
    /// </summary>
    static DesktopCubeModelingControllerCubeTutorial CubePanel()
    {
        var group = new CanvasGroup();
        // Fades through the same CanvasGroup that is added to the button below, and is handed to
        // the tutorial as MaterialButton.
        var fade = new FirstTimeCubeEditFadeButtons { CanvasGroup = group };
        var choose = Choose(out var material, button => button.FindAbove<DesktopCubeModelingControllerCubeTutorial>()?.ShowMaterials());
        choose.Add(group);
        choose.Add(fade);
        var (cube, paint, delete) = (Tool("cube", TM.N_("Click to add cubes, drag faces, edges and corners"), CubeModelingEvent.EditCubes),
            Tool("paint", TM.N_("Paint cubes"), CubeModelingEvent.PaintCubes),
            Tool("erase", TM.N_("Take cubes away"), CubeModelingEvent.DeleteCubes));
        // The lesson starts with the cube tool and the way out; the other tools stay hidden at
        // first.
        foreach (var later in (SceneObject[])[paint, delete, choose])
            later.SetActive(false);
        var leave = Buttons.Normal("Leave").Calls<DesktopCubeModelingControllerCubeTutorial>(tutorial => tutorial.Leave());
        (leave.Icon, leave.Height) = (Assets.Texture("icons/exit"), EditScreens.ToolSize);
        leave.Children.Add(EditScreens.KeyOf(PavuroControls.LeaveObject));
        var (panel, bar) = Panel(cube, paint, delete, choose, leave);
        // The back key presses the leave button, so both ways out run the tutorial's Leave.
        panel.Components.Add(new BackButtonHandler { InvokedButton = leave });
        panel.Add(new DesktopCubeModelingController { Bar = bar, MaterialsButtonImage = material });

        // These two variables are shared by the calls of Next, so the order of the calls is the
        // order of the lesson. Priorities fall from 300 for the intro to 289 for the outro.
        int priority = First;
        var after = NoEvent;
        // The only step without a task: the message stays for 3 seconds.
        Next(new FirstTimeActivatableMessageStayForSeconds { MessageText = TM.N_("Try anything: the cube always comes back."),
            FirstTimeEventMessageTemplate = HintScreens.Message(Anchor.Top, new(0, -Look.Large)), StayTimeInSeconds = 3 },
            BM_CubeTutorialIntro);
        Next(Try(TM.N_("Click the cube."), EditCubeChange.CubeAdded), BM_TryAddingCube);
        Next(Try(TM.N_("Hold the middle of a side and drag."), EditCubeChange.FaceMoved), BM_TryExtrudingCube);
        Next(Try(TM.N_("Now drag an edge."), EditCubeChange.EdgeMoved), BM_TryTiltingCube);
        Next(Try(TM.N_("And a corner."), EditCubeChange.VertexMoved), BM_TryTiltingCorner);
        // With no kinds of change given, cubes from the earlier steps count towards the 6. The
        // delay is 1.5 + 2 = 3.5 seconds.
        Next(Count(TM.N_("Build something with 6 cubes."), 6), BM_CubeTutorialAddedCubes, wait: 2);
        Next(Press(paint, TM.N_("Take the brush.")), BM_ChangeToolToPaint);
        Next(Press(choose, TM.N_("Choose a material.")), BM_SelectMaterial);
        Next(Count(TM.N_("Paint 3 cubes."), 3, EditCubeChange.CubePainted), BM_CubeTutorialPaintedCubes);
        Next(Press(delete, TM.N_("Take the eraser.")), BM_ChangeToolToDelete);
        Next(Count(TM.N_("Take 2 cubes away."), 2, EditCubeChange.CubeDeleted), BM_CubeTutorialDeletedCubes);
        // This event is also ExitFirstTimeEvent below and the one that the terrain lesson follows,
        // so the three have to change together.
        Next(new FirstTimeActivatablePopupParentToSceneObject { PopupTemplate = Outro(), SkipAllowed = false }, BM_CubeTutorialOutro);
        return panel.Add(new DesktopCubeModelingControllerCubeTutorial { CubeTool = cube, PaintTool = paint, DeleteTool = delete,
            MaterialButton = fade, ExitFirstTimeEvent = BM_CubeTutorialOutro });

        // An additional wait gives the camera time to move back.
        void Next(FirstTimeActivatableElementBase hint, FirstTimeEvent teaches, float wait = 0)
        {
            hint.EventAllowedInAnyMode = true;
            // The first call is recognised by after still being NoEvent and waits 1 second, as
            // there is no earlier task to celebrate. Later calls follow the event of the call
            // before, so a step can be moved or inserted without relinking the others.
            panel.Components.Add(Teach(hint, teaches, after, priority--, after == NoEvent ? 1 : Pause + wait));
            // Each tool is visible before its hint.
            if (hint is FirstTimeActivatableButtonPointer pointer && pointer.Button.OrNull() is { } button)
                button.Object.Components.Add(new FirstTimeButtonClicked { FirstTimeEvent = teaches, Button = button });
            // Has to come after Teach, which still needs the event of the previous step.
            after = teaches;
        }
    }

    /// <summary>
    /// Its three hints are linked by hand, with priorities 300, 299 and 298: a step put between
    /// them needs the numbers and the events adjusted.
    /// </summary>
    static TerrainCubeModelingControllerTutorial TerrainPanel()
    {
        // Here the modelling controller opens the materials, while the cube panel asks its
        // tutorial to do it.
        var choose = Choose(out var material, button => button.FindAbove<DesktopCubeModelingController>()?.ShowMaterials());
        var done = Buttons.Confirm("Done").Calls<TerrainCubeModelingControllerTutorial>(tutorial => tutorial.Leave());
        (done.Icon, done.Height) = (Assets.Texture("icons/confirm"), EditScreens.ToolSize);
        var (panel, bar) = Panel(choose, done);
        panel.Add(new DesktopCubeModelingController { Bar = bar, MaterialsButtonImage = material });
        panel.Components.Add(Teach(Try(TM.N_("Click the ground."), EditCubeChange.CubeAdded, EditCubeChange.CubeUnindented),
            BM_TerrainEditTutorialIntro, NoEvent, First, 1));
        panel.Components.Add(Teach(Try(TM.N_("Now drag it: hills and hollows."), EditCubeChange.FaceMoved, EditCubeChange.EdgeMoved,
            EditCubeChange.VertexMoved), BM_IntroduceControlsTutorial, BM_TerrainEditTutorialIntro, First - 1, Pause));
        // Waits 15 seconds instead of Pause, which leaves time to shape the ground before Done is
        // pointed out.
        panel.Components.Add(Teach(Press(done, TM.N_("Happy with it? Then press here.")), BM_TerrainTutorialText,
            BM_IntroduceControlsTutorial, First - 2, 15));
        return panel.Add(new TerrainCubeModelingControllerTutorial());
    }

    /// <summary>
    /// Needs at least one kind of change: unlike Count, it doesn't switch to counting cubes when
    /// the list is empty.
    /// </summary>
    static FirstTimeActivatableEditToolPopup Try(string text, params EditCubeChange[] changes) =>
        new() { PopupTemplate = Task(text), CubeChangesToCheck = [.. changes] };

    /// <param name="changes">If there are none, the existing cubes are counted.</param>
    static FirstTimeActivatablePointerWaitForCubeTool Count(string text, int count, params EditCubeChange[] changes)
    {
        var (line, task, tick) = Line(text);
        // The row shows way, while bar goes only to the popup, as its ProgressBar.
        var (way, bar) = AccountPieces.Bar(20, Look.Confirm, BarWidth);
        var number = Pieces.Number();
        var (fader, panel) = HintScreens.Window("Task", Anchor.Top, new(0, -Look.Large), line,
            new Row("Progress") { Spacing = Look.Medium, Children = { way, number } });
        var skip = HintScreens.Skip();
        panel.Children.Add(skip);
        // The list decides what is counted: Count(text, 6) looks at the number of cubes,
        // Count(text, 3, EditCubeChange.CubePainted) at 3 painted ones.
        return new()
        {
            PopupTemplate = Complete(panel.Add(new FirstTimeEventPopupWithProgress { Fader = fader, SkipButton = skip, ProgressBar = bar,
                ProgressText = number }), task, tick),
            CubeChangesToCheck = [.. changes], CheckCubeCount = changes.Length == 0, NumberOfChangesBeforePointer = count,
        };
    }

    /// <summary>The tutorial can't continue without this step, so players can't skip it.</summary>
    static FirstTimeActivatableButtonPointer Press(SceneObject button, string text) => new()
        { Button = button.Get<Button>(), PointToTransform = button, BubbleContent = [HintScreens.Line(text)], SkipAllowed = false };

    /// <summary>
    /// Has neither task nor tick, so it doesn't pass through Complete.
    /// </summary>
    static FirstTimeEventPopup Outro()
    {
        var go = Buttons.Accent("Let's go").Calls<FirstTimeEventPopup>(popup => popup.StartFadeWithSelfPop());
        return HintScreens.Popup("Outro", Words(TM.N_("Enough practice: now for real!")), go);
    }

    static (Row Line, Label Task, Picture Tick) Line(string text)
    {
        var (task, tick) = (Words(text), Pieces.Icon("confirm", Look.Confirm));
        // Hidden while the task is open; Complete hands it to the popup as Tick.
        tick.SetActive(false);
        return (new("Line") { Spacing = Look.Medium, Children = { tick, task } }, task, tick);
    }

    static Label Words(string text) => new("Text") { Text = text, Look = TextLook.Header, Wraps = false };

    static FirstTimeEventPopup Complete(FirstTimeEventPopup popup, Label task, Picture tick)
    {
        // Must not sound when the popup appears, so the popup gets the source as Joy and can play
        // it later.
        var joy = new AudioSource { Clip = Assets.Sound("interface/experience"), PlaysOnStart = false };
        popup.Object.Components.Add(joy);
        (popup.Task, popup.Tick, popup.Joy) = (task, tick, joy);
        return popup;
    }

    /// <summary>
    /// Returns the bar as well, because the modelling controllers need it. The order of the tools
    /// is their order in the bar.
    /// </summary>
    static (Box Panel, Panel Bar) Panel(params ReadOnlySpan<SceneObject> tools)
    {
        var row = new Row("Row") { Spacing = Look.Small };
        foreach (var tool in tools)
            row.Children.Add(tool);
        var bar = new Panel("Tools") { Look = PanelLook.Bar, Anchor = Anchor.Bottom, Position = new(0, Look.Normal), Children = { row } };
        return (new("Tutorial") { Anchor = Anchor.Fill, Components = { new FirstTimeSuppressShortcuts(), new CubeEditHelp() },
            Children = { bar } }, bar);
    }

    /// <summary>
    /// The controller is searched for at the click, so the button can be made before the panel that
    /// will hold it.
    /// </summary>
    static PushButton Tool(string icon, string text, CubeModelingEvent tool) =>
        EditScreens.Button(icon, text, button => button.FindAbove<DesktopCubeModelingController>()?.SetToolActive(tool));

    static PushButton Choose(out RawImage material, Action<Button> click)
    {
        var picture = new TextureView("Material") { Size = new(56), Radius = Look.SmallRadius };
        // The caller gives this picture to the modelling controller as MaterialsButtonImage, so it
        // has to be the one placed on the button.
        material = picture;
        var choose = EditScreens.Button("", TM.N_("Choose the material"), click);
        choose.Children.Add(picture);
        return choose;
    }
}
