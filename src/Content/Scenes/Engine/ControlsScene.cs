/*
 * Lays out a test page over a small lawn: four columns of controls on top, and gauges and touch
 * areas below. Static tables supply the controls, and small builder methods turn their entries
 * into rows with a ControlLamp, which checks its control every frame. The upper lamps have no map
 * of their own and so ask QBInputWrapper, while those on the touch buttons ask touchMap. Gauges
 * are tied to their sources only by axis names, which must be spelled the same on both sides.
 */
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// All controls with their keys, which light up while held. Below are the axes, and the touch controls for testing with the mouse.
/// </summary>
static class ControlsScene
{
    /// <summary>
    /// AreaSize is the side of the rings and of the touch areas alike, so that they line up in one
    /// row.
    /// </summary>
    const float ColumnWidth = 452, AreaSize = 168;

    /// <summary>
    /// Asked only for the keys of each control, to label the rows. The lamps beside them don't read
    /// it.
    /// </summary>
    static readonly DesktopPlayMode map = new();
    /// <summary>
    /// One map shared by the lamps of all touch buttons.
    /// </summary>
    static readonly MobileInputMap touchMap = new();

    /// <summary>
    /// Each group becomes a column and each entry a row, in the order given here. The texts also
    /// serve as names of the scene objects.
    /// </summary>
    static readonly (string Title, (PavuroControls Control, string Name)[] Controls)[] groups =
    [
        ("Play",
        [
            (PavuroControls.MoveForward, "Walk forward"),
            (PavuroControls.MoveBackwards, "Walk back"),
            (PavuroControls.MoveLeft, "Walk left"),
            (PavuroControls.MoveRight, "Walk right"),
            (PavuroControls.Jump, "Jump"),
            (PavuroControls.Fire, "Fire"),
            (PavuroControls.Use, "Use"),
            (PavuroControls.Holster, "Put the item away"),
            (PavuroControls.DropCurrentItem, "Drop the item"),
            (PavuroControls.Respawn, "Respawn"),
            (PavuroControls.TogglePlayerParticles, "Particles"),
            (PavuroControls.ToggleFullScreen, "Full screen"),
            (PavuroControls.ToggleHD, "Fine picture"),
        ]),
        ("Screens",
        [
            (PavuroControls.LobbyMenu, "Lobby"),
            (PavuroControls.ShowPlayerWindow, "Players"),
            (PavuroControls.OpenInventory, "Inventory"),
            (PavuroControls.Escape, "Back"),
            (PavuroControls.ShowChat, "Chat"),
            (PavuroControls.ChatSendLine, "Send the line"),
            (PavuroControls.ChatShiftLineUp, "Earlier line"),
            (PavuroControls.ChatShiftLineDown, "Later line"),
            (PavuroControls.ChangeFocus, "Next field"),
            (PavuroControls.ChangeChangeFocusDirection, "The other way round"),
            (PavuroControls.NotificationAcceptFriendshipRequest, "Accept a friend"),
            (PavuroControls.EmbedChangeGame, "Change the game"),
        ]),
        ("Build",
        [
            (PavuroControls.EditMoveForward, "Fly forward"),
            (PavuroControls.EditMoveBackwards, "Fly back"),
            (PavuroControls.EditMoveLeft, "Fly left"),
            (PavuroControls.EditMoveRight, "Fly right"),
            (PavuroControls.EditMoveUp, "Rise"),
            (PavuroControls.EditMoveDown, "Sink"),
            (PavuroControls.EditMoveFast, "Faster"),
            (PavuroControls.PointerSelect, "Select"),
            (PavuroControls.PointerSelectAlt, "Second select"),
            (PavuroControls.AddToSelection, "Add to the selection"),
            (PavuroControls.FocusOnSelectedModel, "Look at the selection"),
            (PavuroControls.DeleteObject, "Delete"),
            (PavuroControls.LeaveObject, "Leave the object"),
        ]),
        ("Tools",
        [
            (PavuroControls.ActivateEditCubeTool, "Place cubes"),
            (PavuroControls.ActivateDeleteCubeTool, "Remove cubes"),
            (PavuroControls.ActivetaPaintCubeTool, "Paint cubes"),
            (PavuroControls.ChangeMaterial, "Material"),
            (PavuroControls.CreateNewModel, "New model"),
            (PavuroControls.ToggleDrawPlane, "Draw plane"),
            (PavuroControls.MoveDrawPlaneUp, "Raise the plane"),
            (PavuroControls.MoveDrawPlaneDown, "Lower the plane"),
            (PavuroControls.ToggleGripdSnapSize, "Grid size"),
            (PavuroControls.ToggleLogicRendering, "Show the logic"),
            (PavuroControls.DrawAudioBox, "Draw a sound box"),
            (PavuroControls.TogglePlayInEditor, "Try the world"),
        ]),
    ];

    /// <summary>
    /// Button goes to TouchButton as its ButtonName, while Control is what the lamp asks touchMap
    /// for. The two can be spelled differently, as with DropCurrentItem and "DropWeapon", so
    /// neither can be derived from the other.
    /// </summary>
    static readonly (PavuroControls Control, string Button, string Name)[] touchButtons =
    [
        (PavuroControls.Jump, "Jump", "Jump"),
        (PavuroControls.Fire, "Fire", "Fire"),
        (PavuroControls.Use, "Use", "Use"),
        (PavuroControls.Holster, "Holster", "Put away"),
        (PavuroControls.DropCurrentItem, "DropWeapon", "Drop"),
        (PavuroControls.Respawn, "Respawn", "Respawn"),
    ];

    internal static IEnumerable<SceneObject> Build()
    {
        foreach (var thing in Daylight.Lawn())
            yield return thing;

        // Takes up the height that the lower row, fixed at 296, leaves free.
        var columns = new Row("Columns") { FlexibleWidth = 1, FlexibleHeight = 1, Spacing = Look.Normal, Stretch = true };
        foreach (var (title, controls) in groups)
            columns.Children.Add(Group(title, controls));
        yield return new Overlay("Controls")
        {
            Components = { new PlayKeys() },
            Children =
            {
                new Column("Page")
                {
                    Anchor = Anchor.Fill, Margins = Look.Huge, Spacing = Look.Normal,
                    Children =
                    {
                        columns,
                        new Row("Below") { FlexibleWidth = 1, Height = 296, Spacing = Look.Normal, Stretch = true,
                            Children = { Axes(), TouchControls() } },
                    },
                },
            },
        };
    }

    /// <summary>
    /// The panels share spare width evenly, as each has the same base width and the same flexible
    /// width.
    /// </summary>
    static Panel Group(string title, (PavuroControls, string)[] controls)
    {
        var panel = new Panel(title)
        {
            Width = ColumnWidth, FlexibleWidth = 1, Spacing = Look.Tiny, Align = Align.Top,
            Children = { new Label { Text = title, Look = TextLook.Header } },
        };
        foreach (var (control, name) in controls)
            panel.Children.Add(Lamp(control, name));
        return panel;
    }

    /// <summary>
    /// The image and the label are both part of the row and handed to its ControlLamp, which
    /// recolours them when the control is pressed or released.
    /// </summary>
    static Row Lamp(PavuroControls control, string name)
    {
        // Takes the spare width and so pushes the key caps to the right end of the row.
        var label = new Label("Name") { Text = name, TextSize = 20, FlexibleWidth = 1, Wraps = false };
        // Must start in the colour that ControlLamp uses for off. The lamp recolours only on a
        // change, so another colour would stay until the first press.
        var light = new Image { Color = Look.Inset, Radius = Look.SmallRadius };
        var row = new Row(name)
        {
            FlexibleWidth = 1, Height = 43, Padding = new(Look.Medium, 6, 0, 0), Spacing = Look.Tiny,
            Components = { light, new ControlLamp { Control = control, Light = light, Name = label } },
            Children = { label },
        };
        var keys = map.KeysOf(control);
        // More than four keys would crowd the row, so only the first and the last are shown,
        // joined by a dash: the digits 1 to 0 would give "1 – 0". This reads as a range only if
        // the keys come in order. Up to four keys get a cap each, and a control without keys gets
        // none.
        if (keys.Length > 4)
            row.Children.Add(Cap($"{NameOf(keys[0])} – {NameOf(keys[^1])}"));
        else
            foreach (var key in keys)
                row.Children.Add(Cap(NameOf(key)));
        return row;
    }

    /// <summary>
    /// The least width equals the height, so a cap with a single letter is at least square, while
    /// longer names widen it.
    /// </summary>
    static Panel Cap(string text) => new(text)
    {
        Look = PanelLook.Bar, Color = Look.Raised, Padding = new(Look.Small, 0), MinWidth = 32, Height = 32,
        Children = { new Label { Text = text, TextSize = 18, Align = Align.Center, Wraps = false } },
    };

    /// <summary>
    /// Short names for the caps. The digits are matched as a range, which relies on Digit0 standing
    /// after the other digits in the enum; cutting the five letters of "Digit" turns Digit7 into
    /// "7". Keys without a case here show their enum name.
    /// </summary>
    static string NameOf(Key key) => key switch
    {
        >= Key.Digit1 and <= Key.Digit0 => key.ToString()[5..],
        Key.MouseLeft => "Left button",
        Key.MouseRight => "Right button",
        Key.Keypad0 => "Pad 0",
        Key.KeypadEnter => "Enter",
        Key.LeftShift => "Shift",
        Key.RightShift => "Right shift",
        Key.LeftControl => "Ctrl",
        Key.Escape => "Esc",
        Key.PageUp => "Page up",
        Key.PageDown => "Page down",
        _ => key.ToString(),
    };

    /// <summary>
    /// Keeps a fixed width, so that the touch panel beside it gets the rest of the row. The mouse
    /// gauge has a limit of 4, so a reading of 2 moves the dot halfway to the ring.
    /// </summary>
    static Panel Axes() => new("Axes")
    {
        Width = ColumnWidth,
        Children =
        {
            new Label { Text = "Keys and mouse", Look = TextLook.Header },
            new Row("Gauges") { Spacing = Look.Large,
                Children = { Gauge("Walking", "Horizontal", "Vertical", new(1)), Gauge("Looking", "Mouse X", "Mouse Y", new(4)) } },
        },
    };

    /// <param name="most">Values at which the dot touches the ring.</param>
    static Column Gauge(string title, string horizontal, string vertical, Vector2 most)
    {
        // The dot is a child of the ring and starts at its centre. AxisGauge moves it by at most
        // half the difference of their sizes, (168 - 36) / 2 = 66, so it touches the ring from
        // inside without crossing it.
        var dot = new Picture("Dot") { Anchor = Anchor.Center, Size = new(36), Radius = 18, Color = Look.Accent };
        // A radius of half the size makes the square picture a circle, which fits the gauge, as
        // that limits the dot's way by length and not per axis.
        return Titled(title, new Picture("Ring")
        {
            Size = new(AreaSize), Radius = AreaSize / 2, Color = Look.Inset, BorderWidth = 2, EdgeColor = Look.FaintText.WithAlpha(0.5f),
            Components = { new AxisGauge { Horizontal = horizontal, Vertical = vertical, Max = most, Dot = dot.Rect } },
            Children = { dot },
        });
    }

    /// <summary>
    /// Puts a caption below any box. The title is also the name of the column.
    /// </summary>
    static Column Titled(string title, Box box) => new(title)
    {
        Spacing = Look.Small, Align = Align.Center, Children = { box, new Label { Text = title, Look = TextLook.Caption } },
    };

    // Stick and pad use their own axes, so that the game's axes still show keyboard and mouse.
    static Panel TouchControls()
    {
        // The axis names must match those of the "Walking" gauge below, which finds the stick's
        // values only through them.
        var stick = new Joystick { HorizontalAxisName = "Stick X", VerticalAxisName = "Stick Y", BaseMovementRangeX = 60,
            BaseMovementRangeY = 60 };
        // Tied in the same way to the "Looking" gauge. That one has a limit of 20 across and -20
        // upwards; the negative sign turns the vertical direction round, so a value of 10 on
        // "Finger Y" moves the dot halfway down.
        var pad = new TouchPadAbsolute { HorizontalAxisName = "Finger X", VerticalAxisName = "Finger Y" };
        // The stick component sits on the knob, but the area around it receives the pointer and
        // refers to the stick through its handler.
        var knob = new Picture("Knob") { Anchor = Anchor.Center, Size = new(56), Radius = 28, Color = Color.White.WithAlpha(0.8f),
            Components = { stick } };
        var buttons = new Grid("Buttons") { Columns = 2, CellSize = new(150, 56), Spacing = new(Look.Small) };
        // Six entries in two columns make three rows.
        foreach (var (control, button, name) in touchButtons)
            buttons.Children.Add(TouchButton(control, button, name));
        return new("Touch")
        {
            FlexibleWidth = 1,
            Children =
            {
                new Label { Text = "Touch, with the mouse as a finger", Look = TextLook.Header },
                new Row("Areas")
                {
                    Spacing = Look.Large,
                    Children =
                    {
                        Titled("Drag to walk", Area(new JoystickForwardingButton { JoystickBase = stick }, knob)),
                        Gauge("Walking", "Stick X", "Stick Y", new(1)),
                        Titled("Drag to look", Area(new TouchForwardingButton { TouchPadAbsolute = pad },
                            new Box("Pad") { Components = { pad } })),
                        Gauge("Looking", "Finger X", "Finger Y", new(20, -20)),
                        buttons,
                    },
                },
            },
        };
    }

    /// <summary>
    /// The handler sits on the area itself, which receives the pointer, so a drag can begin
    /// anywhere in it and not just on the content.
    /// </summary>
    static Picture Area(Component handler, SceneObject content) => new("Area")
    {
        Size = new(AreaSize), Radius = Look.Radius, Color = Look.Inset, ReceivesPointer = true, Components = { handler },
        Children = { content },
    };

    /// <summary>
    /// Joins both ends of a test in one row: TouchButton takes the press under its button name, and
    /// the lamp shows whether touchMap reports the control as held. A press that lights nothing
    /// points to a mismatch between the two.
    /// </summary>
    static Row TouchButton(PavuroControls control, string button, string name)
    {
        var label = new Label("Name") { Text = name, TextSize = 20, Wraps = false };
        // Starts in the lamp's off colour like the rows above, but also receives the pointer,
        // since here the row itself is pressed.
        var light = new Image { Color = Look.Inset, Radius = Look.SmallRadius, ReceivesPointer = true };
        return new(name)
        {
            Align = Align.Center,
            Components = { light, new TouchButton { ButtonName = button },
                new ControlLamp { Control = control, Map = touchMap, Light = light, Name = label } },
            Children = { label },
        };
    }
}
