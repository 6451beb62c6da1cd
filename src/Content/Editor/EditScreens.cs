/*
 * Builds the toolbars, windows and menus of edit mode. TerrainTools, ModelTools and BodyTools
 * gather groups of tools in a row and pass it to Hud, which adds the controller that the tools act
 * on. Buttons come in layers: Button makes the icon and the tooltip, Tool adds a key, and CubeTool
 * and Aid use Lit to add a mark for being on. Many clicks look up their target with FindAbove when
 * they happen, so a tool does nothing unless the component it asks for sits above it.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The elements over the world in edit mode. Each tool shows its key.</summary>
static class EditScreens
{
    /// <summary>Small enough to fit the whole toolbar on screens with an aspect ratio of 4:3.</summary>
    internal const float ToolSize = 66;

    /// <summary>
    /// Aid relies on this size too, to lay its golden icon exactly over the normal one.
    /// </summary>
    const float IconSize = 40;

    /// <summary>
    /// The windows are built inside the lambdas, so listing the samples creates none of them.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
        [new("Size of cubes", () => Sizes().Object, UIPushOption.Blocking),
            new("Picture of the game", () => Screenshot().Object, UIPushOption.Blocking)];

    /// <summary>Tells the builder what to click, without covering the world.</summary>
    internal static PickHelper Picker()
    {
        var message = new Label("Message") { Text = "", Look = TextLook.Header };
        // Add gives back the component it receives, so the result is the PickHelper, and the panel
        // is reached through its Object. Other methods here end in the same way.
        return new Panel("Picker")
        {
            Anchor = Anchor.Top, Position = new(0, -Look.Large), Look = PanelLook.Card, Padding = new(60, Look.Normal),
            Children = { message },
        }.WithCross().Add(new PickHelper { Message = message });
    }

    /// <summary>The tools for the terrain.</summary>
    internal static (DesktopCubeModelingController Bar, ScreenSlot Things, ScreenSlot World) TerrainTools()
    {
        // Both bars start empty. The slots wrap the inner object that Bar names "Row", so the name
        // has to match there. The slots are returned so that other code can insert tools, and the
        // gaps between the numbers, such as 0 and 30, leave room for them.
        var (things, world) = (Bar("New"), Bar("Play"));
        var (newThings, wholeWorld) = (new ScreenSlot(things.Find("Row")!), new ScreenSlot(world.Find("Row")!));
        newThings.Add(Tool("cube-add", TM.N_("Begin a new model"), PavuroControls.CreateNewModel,
            button => button.FindAbove<DesktopCubeModelingController>()?.AddCubeModel()), at: 0);
        // The controller for this isn't made here. EditorContent adds it to the screens of edit
        // mode, and without it above the button a click does nothing.
        newThings.Add(Button("delete", TM.N_("Delete things by clicking on them"),
            button => button.FindAbove<DeleteWoidController>()?.Initialize()), at: 30);
        wholeWorld.Add(Tool("play", TM.N_("Try the world out"), PavuroControls.TogglePlayInEditor,
            button => button.FindAbove<IEditModeController>()?.EnterPlayMode()), at: 0);
        wholeWorld.Add(Button("camera", TM.N_("Take the game's picture"),
            button => button.FindAbove<DesktopCubeModelingController>()?.TakeScreenshot()), at: 90);
        wholeWorld.Add(Button("upload", TM.N_("Publish the game"),
            button => button.FindAbove<DesktopCubeModelingController>()?.PublishGame()), at: 100);
        // CubeTools sets material while the row is built, so this has to come before Hud, which
        // gives the picture to the controller.
        var tools = new Row("Tools") { Spacing = Look.Small, Children = { CubeTools(out var material), things, View(), Plane(), world } };
        var hud = Hud("TerrainTools", tools, material);
        // Both signs are children of the hud and not of the row, so they don't take up space among
        // the tools.
        var (several, inside) = (Sign(TM.N_("{GroupObjects} group them, to clone or delete them together")),
            Sign(TM.N_("{LeaveObject} leave the group")));
        hud.Object.Children.Add(several);
        hud.Object.Children.Add(inside);
        hud.Object.Components.Add(new GroupSigns { Several = several, Inside = inside });
        // On a separate object, because the screen itself receives clicks that miss the tools.
        var leave = new Button { OnClick = static key => key.FindAbove<LeaveKey>()?.Leave() };
        hud.Object.Children.Add(new Box("Leave") { Components = { leave } });
        // Both components share one button, so either way of pressing it ends in the same call to
        // Leave. LeaveKey has to be on the hud, above the button's object, for FindAbove to reach
        // it.
        foreach (var part in (Component[])[new LeaveKey { Button = leave }, new BackButtonHandler { InvokedButton = leave }])
            hud.Object.Components.Add(part);
        return (hud, newThings, wholeWorld);
    }

    /// <summary>Below the hints for new players.</summary>
    static Panel Sign(string text)
    {
        var sign = new Panel("Sign") { Anchor = Anchor.Top, Position = new(0, -120), Look = PanelLook.Card,
            Padding = new(Look.Normal, Look.Medium), Children = { HintScreens.Line(text) } };
        // Starts hidden, so a new screen shows no sign until something activates it.
        sign.SetActive(false);
        return sign;
    }

    /// <summary>The tools for a single model.</summary>
    internal static DesktopCubeModelingController ModelTools() =>
        Hud("ModelTools", new Row("Tools") { Spacing = Look.Medium, Children = { CubeTools(out var material), View(), Plane(), Done() } },
            material);

    /// <summary>The tools for a part of an avatar's body.</summary>
    internal static DesktopCubeModelingController BodyTools() =>
        Hud("BodyTools", new Row("Tools") { Spacing = Look.Medium, Children = { CubeTools(out var material), Done() } }, material);

    /// <summary>
    /// Used for models and body parts alike: the click calls Exit on the controller that Hud puts
    /// above the bar.
    /// </summary>
    static Panel Done()
    {
        var done = Buttons.Confirm("Done").Calls<DesktopCubeModelingController>(tools => tools.Exit());
        (done.Icon, done.Height) = (Assets.Texture("icons/confirm"), ToolSize);
        var key = KeyOf(PavuroControls.LeaveObject);
        key.Color = Look.Text;
        done.Children.Add(key);
        // While the player is changing cubes, this key only undoes the change, and doesn't leave.
        done.Add(new ShortcutHandler { Control = PavuroControls.Escape });
        return new("Leave") { Look = PanelLook.Bar, Children = { done } };
    }

    /// <summary>
    /// Turns a row of tools into a whole screen with its own controller. It changes the row it is
    /// given, so each call needs a new one, and material should be the picture inside that row,
    /// because the controller keeps it as the image of its materials button. The windows for sizes
    /// and screenshots are built anew for each hud.
    /// </summary>
    static DesktopCubeModelingController Hud(string name, Row tools, RawImage material)
    {
        (tools.Anchor, tools.Position) = (Anchor.Bottom, new(0, Look.Normal));
        // A click between two groups of tools would add a cube in front of the builder.
        tools.Components.Add(new Image { Color = Color.Clear, ReceivesPointer = true });
        return new Box(name) { Anchor = Anchor.Fill, Children = { tools } }.Add(
            new DesktopCubeModelingController { Bar = tools, MaterialsButtonImage = material, CubeModelPopupTemplate = Sizes(),
                ScreenshotTemplate = Screenshot() });
    }

    /// <summary>The image of the game that players see when they choose one.</summary>
    static UploadGameScreenshotHandler Screenshot()
    {
        // Close to 16:9, since 920 * 9 / 16 is 517.5.
        var picture = new TextureView("Picture") { Size = new(920, 518), Radius = Look.SmallRadius };
        // Doesn't play by itself when the window opens. The handler below receives it as
        // ScreenShotSound.
        var sound = new AudioSource { Clip = Assets.Sound("interface/screenshot"), PlaysOnStart = false };
        return new Panel("Screenshot")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Components = { sound },
            Children =
            {
                new Label("Header") { Text = "The picture of your game", Look = TextLook.Title }, picture,
                Buttons.Accent("Use it").Calls<UploadGameScreenshotHandler>(window => window.UploadScreenshot()),
            },
        }.WithCross().Add(new UploadGameScreenshotHandler { ToImage = picture, ScreenShotSound = sound });
    }

    /// <summary>The choice of the cube size for a new model.</summary>
    static CubeModelPopup Sizes()
    {
        // The popup exists before its window, so that it can be given the pictures, and is
        // attached at the very end. The buttons don't hold on to it but find it above them when
        // clicked.
        var (popup, choice) = (new CubeModelPopup(), new Row("Sizes") { Spacing = Look.Normal });
        var pictures = new List<RawImage>();
        // The last number is the size of the picture, which grows more slowly than the cube: Large
        // is 4 times the scale of Small, but 140 is about 2.9 times 48.
        foreach (var (scale, name, size) in ((float, string, float)[])[(0.25f, TM.N_("Small"), 48), (0.5f, TM.N_("Medium"), 84),
            (1, TM.N_("Large"), 140)])
        {
            var picture = new TextureView("Cube") { Size = new(size), Anchor = Anchor.Center };
            pictures.Add(picture);
            // Each pass of the loop has its own scale, so the button for Small still passes 0.25
            // when it is clicked later.
            var button = new PushButton(name) { Size = new(200, 240),
                OnClick = clicked => clicked.FindAbove<CubeModelPopup>()?.OnModelScalePressed(scale) };
            button.Children.Add(picture);
            button.Children.Add(new Label("Name") { Text = name, Anchor = Anchor.Bottom, Position = new(0, Look.Medium) });
            choice.Children.Add(button);
        }
        // In the order of the buttons: 0 is Small, 1 is Medium and 2 is Large.
        popup.Pictures = [.. pictures];
        // The cross gets the same control as the tool that begins a new model.
        return new Panel("NewModel")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog,
            Children = { new Label("Header") { Text = "Cubes of the new model", Look = TextLook.Title }, choice },
        }.WithCross(PavuroControls.CreateNewModel).Add(popup);
    }

    /// <summary>
    /// Returns the bar with the tools for cubes, and through material the picture on its last
    /// button, which the caller passes on to Hud.
    /// </summary>
    static Panel CubeTools(out RawImage material)
    {
        var picture = new TextureView("Material") { Size = new(56), Radius = Look.SmallRadius };
        material = picture;
        // The empty name makes Button leave out the icon, and the picture of the material takes
        // its place.
        var choose = Tool("", TM.N_("Choose the material"), PavuroControls.ChangeMaterial,
            button => button.FindAbove<DesktopCubeModelingController>()?.ShowMaterials());
        choose.Children.Add(picture);
        // Moves the picture behind the key, which Tool has already added and which would otherwise
        // be covered.
        picture.SiblingIndex = 0;
        return Bar("Cubes", CubeTool("cube", TM.N_("Click to add cubes, drag faces, edges and corners"),
            PavuroControls.ActivateEditCubeTool, CubeModelingEvent.EditCubes),
            CubeTool("erase", TM.N_("Take cubes away"), PavuroControls.ActivateDeleteCubeTool, CubeModelingEvent.DeleteCubes),
            CubeTool("paint", TM.N_("Paint cubes"), PavuroControls.ActivetaPaintCubeTool,
                CubeModelingEvent.PaintCubes), choose);
    }

    /// <summary>
    /// The frame shows while ToolInHand is the tool that this button sets. As that is a single
    /// value, at most one of the three cube tools is framed.
    /// </summary>
    static PushButton CubeTool(string icon, string text, PavuroControls control, CubeModelingEvent tool)
    {
        var (button, frame) = (Tool(icon, text, control, button => button.FindAbove<DesktopCubeModelingController>()?.SetToolActive(tool)),
            Pieces.Chosen());
        button.Children.Add(frame);
        // Added last but moved to the front of the list, so the frame is drawn behind the icon and
        // the key.
        frame.SiblingIndex = 0;
        return Lit(button, frame, light => light.FindAbove<DesktopCubeModelingController>()?.ToolInHand == tool);
    }

    /// <summary>
    /// Without a snap handler above, the pattern doesn't match and the light stays off. Showing
    /// logic needs no lookup, because its state is kept by the camera manager.
    /// </summary>
    static Panel View() => Bar("View",
        Aid("snap", TM.N_("Snap to whole meters"), PavuroControls.ToggleGripdSnapSize,
            button => button.FindAbove<IGridSnapHandler>()?.ToggleGridSnap(),
            light => light.FindAbove<IGridSnapHandler>() is { IsGridSnap: true }),
        Aid("logic", TM.N_("Show logic"), PavuroControls.ToggleLogicRendering, _ => IsLogicRendered = !IsLogicRendered,
            _ => IsLogicRendered));

    /// <summary>
    /// Keeps no copy of its own, so the toolbars for terrain and for models show the same state.
    /// </summary>
    static bool IsLogicRendered
    {
        get => MainCameraManager.Instance.IsLogicRendered;
        set => MainCameraManager.Instance.IsLogicRendered = value;
    }

    /// <summary>The controls for moving the plane appear above the toolbar, where they don't push other tools aside.</summary>
    static Panel Plane()
    {
        // The fixed width keeps the bar from changing its size with the digits.
        var altitude = new Label("Altitude") { Text = "", Look = TextLook.Number, Plain = true, Width = 90, Align = Align.Center };
        var more = Bar("More",
            Tool("up", TM.N_("Move the plane up"), PavuroControls.MoveDrawPlaneUp, button => button.FindAbove<DrawPlaneControls>()?.Up()),
            Tool("down", TM.N_("Move the plane down"), PavuroControls.MoveDrawPlaneDown,
                button => button.FindAbove<DrawPlaneControls>()?.Down()),
            Tool("rotate", TM.N_("Turn the plane"), PavuroControls.FlipDrawPlane,
                button => button.FindAbove<DrawPlaneControls>()?.Flip()), altitude);
        (more.Anchor, more.Position) = (new(new(0.5f, 1), new(0.5f, 1), new(0.5f, 0)), new(0, Look.Small));
        // The plane is switched through static members, so this tool needs no component above it.
        // The tools in the extra bar do: they look for the DrawPlaneControls added to this panel
        // below.
        var panel = Bar("Plane", Aid("grid", TM.N_("Build in the air, on a plane"), PavuroControls.ToggleDrawPlane,
            _ => DrawPlane.ToggleDrawPlane(), _ => DrawPlane.IsDrawPlaneActive));
        // Goes beside the inner row and not into it. Its anchor sets its bottom centre on the top
        // centre of this panel, a small gap higher.
        panel.Children.Add(more);
        panel.Add(new DrawPlaneControls { Controls = more, AltitudeText = altitude });
        return panel;
    }

    /// <summary>
    /// Puts the tools into an inner row. Called without tools, it leaves that row empty for a
    /// ScreenSlot to fill.
    /// </summary>
    static Panel Bar(string name, params ReadOnlySpan<SceneObject> tools)
    {
        var row = new Row("Row") { Spacing = Look.Small };
        foreach (var tool in tools)
            row.Children.Add(tool);
        return new(name) { Look = PanelLook.Bar, Children = { row } };
    }

    /// <summary>A toolbar button that shows its key.</summary>
    internal static PushButton Tool(string icon, string text, PavuroControls control, Action<Button> click)
    {
        var tool = Button(icon, text, click);
        // The handler and the label get the same control, so the key shown is the one that works.
        tool.Add(new ShortcutHandler { Control = control });
        tool.Children.Add(KeyOf(control, inCorner: true));
        return tool;
    }

    /// <summary>An option for all tools. It has a golden icon while it is on, because only the current tool has a frame.</summary>
    static PushButton Aid(string icon, string text, PavuroControls control, Action<Button> click, Func<ToolHighlight, bool> isOn)
    {
        // The light is a second icon over the first. The icon's name must not be empty here,
        // because Button would then create no "Icon" to find.
        var (aid, light) = (Tool(icon, text, control, click), Pieces.Icon(icon, size: IconSize));
        aid.Find("Icon")!.Children.Add(light);
        return Lit(aid, light, isOn);
    }

    /// <summary>
    /// The caller has already placed the light, behind the button's content or over its icon. The
    /// condition receives the ToolHighlight itself, so it can search upwards from the tool.
    /// </summary>
    static PushButton Lit(PushButton tool, SceneObject light, Func<ToolHighlight, bool> isOn)
    {
        light.SetActive(false);
        tool.Add(new ToolHighlight { IsOn = isOn, Light = light });
        return tool;
    }

    internal static PushButton Button(string icon, string text, Action<Button> click)
    {
        // The text serves as the button's name and as its tooltip.
        var button = new PushButton(text) { Size = new(ToolSize), Padding = 0, OnClick = click,
            Components = { new ToolTip { Text = text } } };
        // The name "play" loads "icons/play", and an empty name adds no picture.
        if (icon.Length > 0)
            button.Children.Add(new Picture("Icon") { Sprite = Assets.Texture("icons/" + icon), Size = new(IconSize) });
        return button;
    }

    /// <summary>
    /// In the corner, the key sits 6 units in from the right edge. Other callers place it
    /// themselves.
    /// </summary>
    internal static Label KeyOf(PavuroControls control, bool inCorner = false)
    {
        var key = new Label("Key") { Text = KeyNames.Of(control), Look = TextLook.Caption, Color = Look.Accent, Wraps = false };
        if (inCorner)
            (key.Anchor, key.Position) = (Anchor.BottomRight, new(-6, 0));
        return key;
    }

    internal static ContextMenu Menu()
    {
        // The text takes the spare width, which pushes the side text to the right end of the
        // entry.
        var (text, side) = (new Label("Text") { Text = "", FlexibleWidth = 1 },
            new Label("Side") { Text = "", Plain = true, Look = TextLook.Caption, Color = Look.Accent, Wraps = false });
        var heading = new Row("Heading") { Padding = new(Look.Medium, Look.Tiny), FlexibleWidth = 1, Align = Align.Left,
            Children = { new Label("Text") { Text = "", Look = TextLook.Caption with { Size = 18 }, Wraps = false } } };
        var line = new Picture("Line") { Color = Look.TopLight, Height = 1, FlexibleWidth = 1, KeepAspect = false };
        var button = new PushButton("Entry") { Look = ButtonLook.Quiet, Height = 44, Padding = new(Look.Medium, Look.Tiny),
            Spacing = Look.Large, FlexibleWidth = 1, Align = Align.Left, Children = { text, side } };
        // The entry, the heading and the line are templates and not children of the panel, so the
        // menu starts out empty.
        return new Panel("ContextMenu") { Look = PanelLook.Bar, Spacing = 0, MinWidth = 220 }.Add(
            new ContextMenu { ButtonTemplate = button.Add(new ContextMenuButton { Text = text, SideText = side }),
                HeadingTemplate = heading, LineTemplate = line });
    }

    /// <summary>Shown beside the objects that would be lost.</summary>
    internal static DeleteConfirmation DeleteQuestion()
    {
        // Both texts wrap at the same width, so a long name can't stretch the card.
        const float Width = 480;
        var (header, text) = (new Label("Header") { Text = "", Look = TextLook.Header, Plain = true, MaxWidth = Width },
            new Label("Text") { Text = "", Look = TextLook.Body with { Size = 22 }, Plain = true, MaxWidth = Width });
        var (delete, keep) = (Buttons.Warning("Delete"), Buttons.Cancel("Keep"));
        // Return never confirms a loss.
        ((Button)keep).IsMain = true;
        return new Panel("DeleteQuestion") { Look = PanelLook.Card,
            Children = { header, text, new Row("Answers") { Spacing = Look.Medium, Children = { delete, keep } } } }
            .Add(new DeleteConfirmation { Header = header, Text = text, DeleteButton = delete, KeepButton = keep });
    }

    internal static GizmoMenu Handles()
    {
        var (rotate, move, raise) = (Handle("rotate", GizmoAction.Rotate), Handle("move", GizmoAction.TranslateXZ),
            Handle("move-vertical", GizmoAction.TranslateY));
        var menu = Handle("more", new GizmoMenuButton());
        // The handles are passed on twice, to the bar to be shown and to the GizmoMenu to be known
        // by their action. The button for more is just shown.
        var panel = Bar("Handles", rotate, move, raise, menu);
        return panel.Add(new GizmoMenu { Rotate = rotate, XZTranslate = move, YTranslate = raise });
    }

    static PushButton Handle(string icon, GizmoAction action) => Handle(icon, new GizmoButton { GizmoAction = action });

    /// <summary>
    /// As large as a toolbar button, but without a click handler, tooltip or key: the response to a
    /// press is left to the given component.
    /// </summary>
    static PushButton Handle(string icon, Component pressed) => new(icon)
    {
        Size = new(ToolSize), Padding = 0, Components = { pressed },
        Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/" + icon), Size = new(IconSize) } },
    };
}
