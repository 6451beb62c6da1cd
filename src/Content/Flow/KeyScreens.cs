/*
 * Builds the slideshow that explains the controls, and attaches it to the buttons that open it.
 * ShownBy is the way in: it has Pages create a panel and gives it to a PopupSlideshowCreator on
 * the button. Pages composes three pages with Page and Keys, puts them in an order that suits the
 * reader, and passes the same list to the PopupSlideshowController that turns them. Turn and Kept
 * make the arrows for it.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Flow;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Lists all keys, page by page.</summary>
static class KeyScreens
{
    /// <summary>
    /// Both columns have fixed widths, so that the texts begin at the same position on all lines
    /// and pages, however many key caps a line has.
    /// </summary>
    const float CapsWidth = 220, TextWidth = 420;

    internal static IEnumerable<Sample> Samples =>
    [
        new("Controls", () => Pages(forBuilding: false), UIPushOption.Blocking),
        new("Controls for builders", () => Pages(forBuilding: true), UIPushOption.Blocking),
    ];

    /// <param name="forBuilding">Starts with the keys for building.</param>
    internal static PushButton ShownBy(PushButton button, bool forBuilding)
    {
        // Each call builds a panel of its own, so the buttons in the menu and in the builders' bar
        // don't share pages or their state.
        button.Add(new PopupSlideshowCreator { PopupSlideshow = Pages(forBuilding) });
        return button.Calls<PopupSlideshowCreator>(static creator => creator.OnClick());
    }

    /// <summary>
    /// Creates all three pages at once, whichever comes first. The key names are looked up here
    /// too, so a panel that already exists keeps the names it was built with.
    /// </summary>
    static Panel Pages(bool forBuilding)
    {
        // A line consists of its key caps and a text. Keys with a PavuroControls value get their
        // names from KeyNames; the others, such as the mouse buttons, "Shift" and "Esc", are
        // written out, so a change to one of those has to be repeated here.
        Column playing = Page(TM.N_("While you play"),
                (Keys(PavuroControls.MoveForward, PavuroControls.MoveLeft, PavuroControls.MoveBackwards, PavuroControls.MoveRight),
                    TM.N_("Walk, drive")), ([TM.N_("Space")], TM.N_("Jump, swim up, fly")),
                ([TM.N_("Mouse")], TM.N_("Look around")), ([TM.N_("Left button")], TM.N_("Shoot, strike")),
                (Keys(PavuroControls.Use), TM.N_("Use, get in and out")), (Keys(PavuroControls.Holster), TM.N_("Put the weapon away")),
                (Keys(PavuroControls.DropCurrentItem), TM.N_("Drop the weapon")),
                (Keys(PavuroControls.ShowChat), TM.N_("Write to the others")),
                (Keys(PavuroControls.ShowPlayerWindow), TM.N_("See who is here")), (Keys(PavuroControls.Respawn), TM.N_("Respawn")),
                (Keys(PavuroControls.ToggleHD), TM.N_("Picture quality")),
                (Keys(PavuroControls.ToggleFullScreen), TM.N_("Full screen")), (["Esc"], TM.N_("Menu"))),
            cubes = Page(TM.N_("Flying and shaping"),
                (Keys(PavuroControls.EditMoveForward, PavuroControls.EditMoveLeft, PavuroControls.EditMoveBackwards,
                    PavuroControls.EditMoveRight), TM.N_("Fly")),
                (Keys(PavuroControls.EditMoveUp, PavuroControls.EditMoveDown), TM.N_("Up and down")),
                ([TM.N_("Right button")], TM.N_("Look around")), (["Shift"], TM.N_("Fly faster")),
                (Keys(PavuroControls.ActivateEditCubeTool), TM.N_("Add and shape cubes")),
                (Keys(PavuroControls.ActivateDeleteCubeTool), TM.N_("Take cubes away")),
                (Keys(PavuroControls.ActivetaPaintCubeTool), TM.N_("Paint cubes")),
                (Keys(PavuroControls.ChangeMaterial), TM.N_("Choose the material")),
                (Keys(PavuroControls.CreateNewModel), TM.N_("Begin a new model")),
                (Keys(PavuroControls.ToggleDrawPlane), TM.N_("Build in the air, on a plane")),
                (Keys(PavuroControls.TogglePlayInEditor), TM.N_("Try the world out")), (["Esc"], TM.N_("Let go, leave"))),
            things = Page(TM.N_("Things in the world"),
                (Keys(PavuroControls.OpenInventory), TM.N_("Place things")), (Keys(PavuroControls.OpenShop), TM.N_("Buy more things")),
                (["Shift"], TM.N_("Select several")),
                (Keys(PavuroControls.CloneObject), TM.N_("Clone")), (Keys(PavuroControls.GroupObjects), TM.N_("Make a group of them")),
                (Keys(PavuroControls.EnterObject), TM.N_("Go into the group or the model")),
                (Keys(PavuroControls.DeleteObject), TM.N_("Delete")));
        // These three are placed in the row below the pages and also handed to the controller, so
        // they are created before both.
        var (left, right, number) = (Turn("previous", -1), Turn("next", 1), Pieces.Number());
        (number.MinWidth, number.Align) = (72, Align.Center);
        // The arrows go in through Kept, while the controller further down gets the bare buttons.
        // It can therefore hide an arrow without removing its place from the row.
        var turning = new Row("Turning") { Spacing = Look.Normal, Children = { Kept(left), number, Kept(right) } };
        var pages = new Column("Pages") { Align = Align.TopLeft };
        // Builders get cubes, things, playing; players get playing, cubes, things. The controller
        // receives this very list, so its order is the order of turning.
        List<SceneObject> order = forBuilding ? [cubes, things, playing] : [playing, cubes, things];
        foreach (var page in order)
        {
            // All pages are children of the same column, so only the first may start active;
            // otherwise they would appear below each other.
            page.SetActive(page == order[0]);
            pages.Children.Add(page);
        }
        return new Panel("Controls")
        {
            // Between the elements above the menu and the builders' bar.
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Padding = new(Look.Huge, Look.Medium),
            Components =
            {
                new HelpWindow(),
                new PopupSlideshowController { Pages = order, PageControls = turning, PageLeft = left, PageRight = right,
                    CurrentPageText = number },
            },
            Children = { pages, turning },
        }.WithCross();
    }

    /// <summary>Shows a faint arrow in the same position when there are no more pages on that side, so that nothing moves.</summary>
    static Box Kept(PushButton arrow)
    {
        // Reads the arrow's icon and size, so both must be set before the call, as Turn does. The
        // box takes over the arrow's size and keeps it when the arrow is inactive.
        arrow.Anchor = Anchor.Center;
        var faint = new Picture("Faint") { Anchor = Anchor.Center, Sprite = arrow.Icon, Size = new(28), Alpha = 0.25f };
        return new("Place") { Size = arrow.Size, Children = { faint, arrow } };
    }

    /// <summary>
    /// Returns one name per control in the given order, so the caps appear as listed in the call:
    /// forward, left, backwards, right.
    /// </summary>
    static string[] Keys(params ReadOnlySpan<PavuroControls> controls)
    {
        var names = new string[controls.Length];
        for (int i = 0; i < names.Length; i++)
            names[i] = KeyNames.Of(controls[i]);
        return names;
    }

    /// <summary>
    /// The title and the texts serve twice, as the names of the scene objects and as what the
    /// player reads.
    /// </summary>
    static Column Page(string title, params ReadOnlySpan<(string[] Keys, string Text)> lines)
    {
        var page = new Column(title) { Spacing = Look.Small, Stretch = true,
            Children = { new Label("Title") { Text = title, Look = TextLook.Title, Align = Align.Center } } };
        foreach (var (names, text) in lines)
        {
            // Aligned to the right, so that the last cap of a line ends next to its text, whether
            // there is one cap or four.
            var caps = new Row("Caps") { Spacing = Look.Tiny, Width = CapsWidth, Align = Align.Right };
            foreach (string name in names)
                caps.Children.Add(Pieces.KeyCap(name));
            page.Children.Add(new Row(text) { Spacing = Look.Large, Align = Align.Left,
                Children = { caps, new Label { Text = text, Width = TextWidth, Align = Align.Left } } });
        }
        return page;
    }

    /// <summary>
    /// Only the sign of the direction counts: a negative one turns back by one page, anything else
    /// turns forward by one. Static lambdas can't capture the direction, hence the choice between
    /// two of them. They address the PopupSlideshowController that Pages puts on the panel around
    /// the arrows.
    /// </summary>
    static PushButton Turn(string icon, int direction) =>
        new PushButton(icon) { Look = ButtonLook.Quiet, Icon = Assets.Texture("icons/" + icon), Size = new(64, Look.ControlHeight),
            Padding = 0 }
            .Calls<PopupSlideshowController>(direction < 0 ? static pages => pages.PageTurned(-1) : static pages => pages.PageTurned(1));
}
