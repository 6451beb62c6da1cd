/*
 * Builds the one kind of panel that the cube and the terrain tutorial share, and adds the
 * tutorials and their start buttons to edit mode and the wardrobe. The layout is fixed here, while
 * TutorialPanel gets references to the label, tick, progress, buttons and pointer that it works
 * with. Clicks on the tools don't act by themselves: they go to the panel's Press with a
 * TutorialButton, so the panel decides what follows. The start buttons only ask the editor to
 * change its state.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Hints;
using Pavuro.Client.Onboarding;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>What leads through a tutorial: the task above, below it only the tools that are being learnt.</summary>
static class TutorialScreens
{
    const float TaskWidth = 700, BarWidth = 480;

    /// <summary>
    /// The panel is built with an empty task, so the sample has to begin a lesson before there is
    /// anything to see.
    /// </summary>
    internal static IEnumerable<Sample> Samples => [new("Tutorial", () => Panel("Let's go").Object,
        prepare: window => window.Get<TutorialPanel>()!.Begin(new(window), Lessons.Cubes))];

    internal static void AddTo(EditModeScreens screens)
    {
        screens.Add(new CubeTutorial { PanelTemplate = Panel("Let's go") });
        // The terrain lesson has the same five buttons, but passes Material as already known and
        // ends with another word on the last button.
        screens.Add(new TerrainTutorial { PanelTemplate = Panel("Done", TutorialButton.Material) });
        screens.WorldTools.Add(EditScreens.Button("help", TM.N_("Learn to shape cubes"),
            button => button.FindAbove<IEditStateCommands>()?.SetState(EditorEvent.ESEnterCubeTutorial)), at: 80);
    }

    /// <summary>
    /// Only the cube tutorial is offered here, in a panel of its own.
    /// </summary>
    internal static void AddTo(WardrobeScreens screens)
    {
        screens.Add(new CubeTutorial { PanelTemplate = Panel("Let's go") });
        var start = Buttons.Normal("Learn to shape cubes").Calls<IEditStateCommands>(editor =>
            editor.SetState(EditorEvent.ESEnterCubeTutorial));
        (start.Icon, start.FlexibleWidth, start.Align) = (Assets.Texture("icons/help"), 1, Align.Left);
        screens.Wishes.Add(start, at: 70);
    }

    /// <summary>Declines the invitation for good; the button stays.</summary>
    internal static PushButton Known() => HintScreens.GotIt(TM.N_("I know how")).Calls<TextBubble>(bubble =>
    {
        // The event is noted before the bubble completes, so it is already recorded when the
        // bubble goes.
        FirstTimeEventManager.Note(FirstTimeEvent.BM_CubeTutorialDone);
        bubble.Complete();
    });

    /// <param name="finish">On the last button.</param>
    static TutorialPanel Panel(string finish, params TutorialButton[] known)
    {
        var tick = Pieces.Icon("confirm", Look.Confirm);
        // Starts empty, because one label serves the tasks of a whole lesson.
        var task = new Label("Text") { Text = "", Plain = true, Look = TextLook.Header };
        var (way, bar) = AccountPieces.Bar(20, Look.Confirm, BarWidth);
        var number = Pieces.Number();
        // A row of its own, so that the panel can treat bar and number as one through Progress.
        var progress = new Row("Progress") { Spacing = Look.Medium, Children = { way, number } };
        var close = Buttons.Close().Calls<TutorialPanel>(panel => panel.Close());
        close.Add(new ToolTip { Text = TM.N_("Leave the tutorial") });
        var card = new Panel("Task")
        {
            Anchor = Anchor.Top, Position = new(0, -Look.Large), MinWidth = TaskWidth, Padding = new(64, Look.Normal),
            Children = { new Row("Line") { Spacing = Look.Medium, Children = { tick, task } }, progress, close },
        };
        var material = new TextureView("Material") { Size = new(56), Radius = Look.SmallRadius };
        var choose = Tool("", TM.N_("Choose the material"), TutorialButton.Material);
        choose.Children.Add(material);
        var last = Buttons.Accent(finish).Calls<TutorialPanel>(panel => panel.Press(TutorialButton.Finish));
        // One array serves both the row and TutorialPanel.Buttons, so a change of order here
        // affects both. It runs cube, brush, material, eraser, finish.
        SceneObject[] buttons = [Tool("cube", TM.N_("Click to add cubes, drag faces, edges and corners"), TutorialButton.Cube),
            Tool("paint", TM.N_("Give cubes the material"), TutorialButton.Brush), choose,
            Tool("erase", TM.N_("Take cubes away"), TutorialButton.Eraser), last];
        var row = new Row("Row") { Spacing = Look.Small };
        foreach (var button in buttons)
            row.Children.Add(button);
        var tools = new Panel("Tools") { Look = PanelLook.Bar, Anchor = Anchor.Bottom, Position = new(0, Look.Normal), Children = { row } };
        // Lets clicks through the arrow, which would otherwise catch them when it lies over a
        // button.
        var sight = new CanvasGroup { BlocksPointer = false };
        var pointer = new TutorialPointer { Picture = sight };
        // Both anchors and the pivot are at (0.5, 0), so the arrow is placed by the middle of its
        // lower edge, measured from the bottom centre of the screen box.
        var arrow = new Picture("Pointer") { Sprite = Assets.Texture("icons/arrow-down"), Size = new(56), Color = Look.Accent,
            Anchor = new(new(0.5f, 0), new(0.5f, 0), new(0.5f, 0)), Components = { sight, pointer } };
        var joy = new AudioSource { Clip = Assets.Sound("interface/experience"), PlaysOnStart = false };
        var panel = new TutorialPanel { Task = task, Tick = tick, Progress = progress, Bar = bar, Number = number, Buttons = buttons,
            KnownButtons = known, Material = material, Pointer = pointer, Joy = joy };
        // The component goes on the outermost box, because the buttons search for TutorialPanel
        // above themselves.
        return new Box("Tutorial") { Anchor = Anchor.Fill, Components = { joy }, Children = { card, tools, arrow } }.Add(panel);
    }

    /// <summary>
    /// Works only inside a tutorial panel; without one above the button, the click does nothing.
    /// </summary>
    static PushButton Tool(string icon, string text, TutorialButton button) =>
        EditScreens.Button(icon, text, clicked => clicked.FindAbove<TutorialPanel>()?.Press(button));
}
