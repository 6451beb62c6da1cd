/*
 * Builds the touch controls of the play mode: sticks, action buttons, the menu button and the
 * button for respawning. Controls is the entry; it makes one layout for walking, which also serves
 * the jetpack, and one for driving, and gives both to a JoystickControllerStack. Each layout
 * combines the sticks from Thumbs with its own set of buttons from Actions. Touches land on
 * invisible areas over the halves of the screen, which forward them to a stick or a touch pad.
 * Order among siblings matters, because later children lie in front of earlier ones.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.TouchControls;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The controls on touch screens.</summary>
static class TouchScreens
{
    /// <summary>
    /// Diameters, not radii: the pictures become round by using half of these values as their
    /// corner radius.
    /// </summary>
    const float KnobSize = 96, RingSize = 220, JumpSize = 148, MenuSize = 96;

    /// <summary>Speed by distance from the start of the touch, both as fractions. The last 15% have full speed.</summary>
    static readonly Curve speedByDistance = Curve.Linear((0, 0), (0.85f, 1), (1, 1));

    /// <summary>Ignores small sideways movements of a trembling thumb.</summary>
    static readonly Curve steeringByDistance = Curve.Linear((0, 0), (0.2f, 0), (1, 1));

    /// <summary>
    /// The screen is built when the sample is opened, not when the samples are listed.
    /// </summary>
    internal static IEnumerable<Sample> Samples => [new("Controls for fingers", () => PlayModeScreens.Whole(touch: true).Display.Holder)];

    internal static Box Controls()
    {
        // No second stick is passed, so Thumbs adds a touch pad for looking instead.
        var walking = Layout("Walking", new Joystick { DeltaMovementModifier = speedByDistance });
        // Steering doesn't reduce the speed. The second stick turns the view only while it is held.
        var driving = Layout("Driving",
            new JoystickVehicleThirdPerson { DeltaMovementModifierX = steeringByDistance, DeltaMovementModifierY = speedByDistance },
            new JoystickVehicleThirdPerson { HorizontalAxisName = "Mouse X", VerticalAxisName = "Mouse Y",
                DeltaMovementModifierX = steeringByDistance, DeltaMovementModifierY = steeringByDistance });
        // Avatar and jetpack share one InGameControls instance, so a change to the walking layout
        // also changes flying.
        var stack = new JoystickControllerStack { Avatar = walking, BasicVehicle = driving, JetPackControls = walking };
        // The stack creates its layouts later. They get their own box, so that the button stays in front of them.
        var menu = Menu();
        return new("Controls")
        {
            Anchor = Anchor.Fill, Components = { new PlayModeControlsBase { JoystickControllerStack = stack },
                new BackButtonHandler { InvokedButton = menu } },
            Children = { new Box("Layouts") { Anchor = Anchor.Fill, Components = { stack } }, menu },
        };
    }

    /// <summary>
    /// Bundles the sticks and buttons of one layout as templates. Sticks and buttons are built anew
    /// on each call, so the layouts don't share them.
    /// </summary>
    static InGameControls Layout(string name, KnobJoystick joystick, KnobJoystick? glance = null)
    {
        var controls = new InGameControls { AvatarJoystickTemplate = Thumbs(joystick, glance),
            InGameButtonsTemplate = Actions().Get<InGameButtons>() };
        // The box is reached through the component that is returned, so it needs no variable.
        _ = new Box(name) { Anchor = Anchor.Fill, Components = { controls } };
        return controls;
    }

    static PushButton Menu()
    {
        // The click handler is written for an EnterLobbyState, which the button carries itself.
        var button = Corner("menu", 0, MenuSize).Calls<EnterLobbyState>(enter => enter.LobbyState());
        button.Add(new EnterLobbyState());
        return button;
    }

    /// <summary>In a corner that thumbs don't touch by accident.</summary>
    static PushButton Corner(string icon, float below, float size) => new(icon)
    {
        Look = new(Look.Inset, Look.Text) { Edge = Color.Clear }, Anchor = Anchor.TopLeft, Position = new(Look.Huge, -Look.Huge - below),
        Size = new(size), Padding = 0, Components = { new ScaleToPhysicalSize() },
        Children = { new Picture("Icon") { Sprite = Assets.Texture("icons/" + icon), Size = new(size * 0.54f) } },
    };

    /// <summary>A stick on the left; looking around and jumping on the right.</summary>
    /// <param name="glance">A second stick for looking. Without it, the view follows the finger and stays there.</param>
    static Box Thumbs(KnobJoystick joystick, KnobJoystick? glance)
    {
        // The offsets here and in Actions form a grid with gaps of 30: 72 + 148 + 30 = 250 for the
        // first step beside or above this button, and 250 + 120 + 30 = 400 for the second.
        var jump = new Picture("Jump")
        {
            Anchor = Anchor.BottomRight, Position = new(-72, 72), Size = new(JumpSize), Radius = JumpSize / 2, Color = Look.Inset,
            ReceivesPointer = true, Components = { new TouchButton { ButtonName = "Jump" }, new ScaleToPhysicalSize() },
            Children = { new Picture("Icon") { Anchor = Anchor.Center, Sprite = Assets.Texture("icons/jump"), Size = new(72) } },
        };
        var thumbs = new Box("AvatarJoystick") { Anchor = Anchor.Fill };
        // The right half begins at the middle of the width, exactly where the area for walking
        // ends, so that the two don't compete for a touch.
        var right = Anchor.Fill with { Min = new(0.5f, 0) };
        var invitation = Invitation();
        // The stick receives the CanvasGroup of the invitation, so the invitation has to exist
        // before it, although it is added to the box afterwards. It doesn't block the pointer, and
        // touches on it reach the area behind.
        AddStick(thumbs, "Walk", Anchor.Fill with { Max = new(0.5f, 1) }, joystick, invitation.Get<CanvasGroup>());
        thumbs.Children.Add(invitation);
        if (glance != null)
        {
            AddStick(thumbs, "Look", right, glance, invitation: null);
        }
        else
        {
            // The area and the jump button must forward to the same pad. The button covers a part
            // of the area, and touches that begin on it wouldn't turn the view otherwise.
            var pad = new TouchPadAbsolute();
            thumbs.Add(pad);
            thumbs.Children.Add(Area("Look", right, new TouchForwardingButton { TouchPadAbsolute = pad }));
            jump.Add(new JumpTouchForwardingButton { TouchPadAbsolute = pad });
        }
        // Added last, in front of the area for looking, which fills the whole right half and would
        // catch its touches.
        thumbs.Children.Add(jump);
        return thumbs;
    }

    /// <summary>The best position for the left thumb.</summary>
    static Picture Invitation() => new("Invitation")
    {
        Anchor = Anchor.BottomLeft, Position = new(110, 96), Size = new(RingSize), Radius = RingSize / 2, Color = Look.Inset.WithAlpha(0.3f),
        BorderWidth = 3, EdgeColor = Color.White.WithAlpha(0.3f), Components = { new CanvasGroup { BlocksPointer = false }, new ScaleToPhysicalSize() },
        Children = { new Picture("Icon") { Anchor = Anchor.Center, Sprite = Assets.Texture("icons/move"), Size = new(KnobSize),
            Color = Color.White.WithAlpha(0.5f) } },
    };

    /// <summary>The stick appears where the finger touches.</summary>
    static void AddStick(Box thumbs, string name, Anchor half, KnobJoystick joystick, CanvasGroup? invitation)
    {
        // Sets the same range on both axes and replaces any earlier value. At full deflection the
        // knob reaches 70 + 48 = 118 from the center, 8 beyond the edge of the ring, whose radius
        // is 110.
        joystick.BaseMovementRangeX = joystick.BaseMovementRangeY = 70;
        var ring = new Picture("Ring") { Size = new(RingSize), Radius = RingSize / 2, Color = Look.Inset };
        var knob = new Picture("Knob") { Size = new(KnobSize), Radius = KnobSize / 2, Color = Color.White, Components = { joystick } };
        // Ring and knob start invisible and never take the pointer themselves; touches belong to
        // the area. The group sits on their common box, so its alpha covers both.
        var group = new CanvasGroup { Alpha = 0, BlocksPointer = false };
        var stick = new JoystickController { Joystick = joystick, StartPosVisulization = ring.Rect, CanvasGroup = group,
            Invitation = invitation };
        thumbs.Children.Add(Area(name, half, new JoystickForwardingButton { JoystickBase = stick }));
        thumbs.Children.Add(new Box("Stick") { Anchor = Anchor.Fill, Components = { group, stick }, Children = { ring, knob } });
    }

    /// <summary>Arranged around the thumb on the jump button.</summary>
    static Box Actions()
    {
        // Fire and point trigger the same control and share one place, so they are alternatives
        // that shouldn't be visible together. Use and exit also share a control, but have separate
        // places.
        var (fire, point, use, holster, drop, leave) =
            (Action("Fire", "target", new(-250, 72)), Action("Fire", "point", new(-250, 72)), Action("Use", "use", new(-72, 250)),
            Action("Holster", "holster", new(-250, 250)), Action("DropWeapon", "drop", new(-400, 72)),
            Action("Use", "exit", new(-72, 400)));
        // The offset is the height of the menu button plus a small gap, which puts this button
        // directly below it.
        var respawn = Corner("restart", MenuSize + Look.Small, 84).Calls<RespawnButton>(static button => button.Respawn());
        respawn.Add(new RespawnButton());
        // Starts hidden like the action buttons; InGameButtons holds references to all of them.
        respawn.SetActive(false);
        return new("Actions")
        {
            Anchor = Anchor.Fill,
            Components = { new InGameButtons { Fire = fire, Point = point, Use = use, HolsterButton = holster, DropWeapon = drop,
                LeaveVehicle = leave, RespawnButton = respawn } },
            Children = { fire, point, use, holster, drop, leave, respawn },
        };
    }

    /// <summary>
    /// The name of the control goes to the TouchButton, while the icon names both the object and
    /// its texture. Two buttons can therefore trigger the same control with different pictures.
    /// </summary>
    static Picture Action(string control, string icon, Vector2 place)
    {
        const float Size = 120;
        var button = new Picture(icon)
        {
            Anchor = Anchor.BottomRight, Position = place, Size = new(Size), Radius = Size / 2, Color = Look.Inset, ReceivesPointer = true,
            Components = { new TouchButton { ButtonName = control }, new ScaleToPhysicalSize() },
            Children = { new Picture("Icon") { Anchor = Anchor.Center, Sprite = Assets.Texture("icons/" + icon), Size = new(60) } },
        };
        button.SetActive(false);
        return button;
    }

    /// <summary>
    /// A clear picture is used because it can receive the pointer without being seen. It gives up
    /// its aspect ratio to fill the given part of the screen.
    /// </summary>
    static Picture Area(string name, Anchor half, Component handler) => new(name)
    {
        Anchor = half, Color = Color.Clear, KeepAspect = false, ReceivesPointer = true, Components = { handler },
    };
}
