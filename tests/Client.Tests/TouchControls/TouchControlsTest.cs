/*
 * Simulates fingers on a screen and checks what the joysticks, buttons and layouts report through
 * QBInputWrapper. The constructor creates an empty overlay, to which the tests add copies of
 * controls: a single stick from AddStick, or the two layouts from CreateLayouts. Touch and Pass
 * come from the fixture and drive the input, and Axis reads the result. Layouts are switched by
 * pushing and popping control types on QBGameControllerTouch, as happens when a player enters or
 * leaves a vehicle.
 */
using System.Numerics;
using Pavuro.Client.Tests.Foundation;
using Pavuro.Client.TouchControls;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.TouchControls;

public sealed class TouchControlsTest : InputFixture
{
    readonly SceneObject screen;

    public TouchControlsTest()
    {
        // One unit is one pixel.
        screen = new Overlay("Screen").Copy();
        var canvas = screen.Get<Canvas>()!;
        // Touch positions can therefore be compared directly with the positions of controls.
        canvas.ReferenceResolution = new(Screen.Width, Screen.Height);
        ResolutionManager.Init(canvas);
    }

    [Fact]
    public void Joystick_DraggedBeyondRim_StopsThereAndResets()
    {
        var area = AddStick(new Joystick { UseSupressAxis = false, DeltaMovementModifier = Curve.Linear((0, 0), (1, 0.8f)) });
        // AddStick puts a copy on the screen, so the knob has to be looked up there instead of
        // using the joystick passed in.
        var knob = screen.GetBelow<Joystick>()!.Transform;
        Touch(new(200, 200), TouchPhase.Began);
        Touch(new(205, 200), TouchPhase.Moved);
        // Five pixels are within the dead zone.
        Assert.Equal(0, Axis("Horizontal"));
        // Leaves the dead zone, so this becomes the joystick's center.
        Touch(new(220, 200), TouchPhase.Moved);
        Touch(new(320, 300), TouchPhase.Moved);
        // The finger is 141 pixels from the center, far beyond the rim. The curve turns full
        // deflection into 0.8, and a diagonal must not exceed that: each axis gets about 0.57.
        Assert.Equal(0.8f, new Vector2(Axis("Horizontal"), Axis("Vertical")).Length(), 3);
        Assert.Equal(Axis("Horizontal"), Axis("Vertical"), 3);
        // The knob stays on the rim, 40 pixels from the center, although the finger went further.
        Assert.Equal(40, Vector3.Distance(knob.Position, new(220, 200, 0)), 2);

        Touch(new(320, 300), TouchPhase.Ended);
        Assert.Equal((0, 0), (Axis("Horizontal"), Axis("Vertical")));
        // The knob returns to the center that this touch had set, not to where the finger first
        // landed.
        Assert.Equal(new(220, 200, 0), knob.Position);

        // Without the joystick, keys work again.
        area.Destroy();
        Press(Key.D);
        Pass(30);
        Assert.Equal(1, Axis("Horizontal"), 3);
    }

    /// <summary>Walking players stopped when the other hand touched the same half of the screen.</summary>
    [Fact]
    public void Joystick_SecondFingerTaps_FollowsFirst()
    {
        const int Other = 1;
        AddStick(new Joystick { UseSupressAxis = false });
        Touch(new(200, 200), TouchPhase.Began);
        Touch(new(220, 200), TouchPhase.Moved);
        // The center is at 220, so 260 is exactly on the rim and gives the full value.
        Touch(new(260, 200), TouchPhase.Moved);
        Assert.Equal(1, Axis("Horizontal"), 3);

        Touch(new(500, 300), TouchPhase.Began, Other);
        // This goes 30 pixels to the left, enough to leave the dead zone. If the stick followed
        // this finger, the axis would change.
        Touch(new(470, 300), TouchPhase.Moved, Other);
        Assert.Equal(1, Axis("Horizontal"), 3);
        Touch(new(470, 300), TouchPhase.Ended, Other);
        Assert.Equal(1, Axis("Horizontal"), 3);

        // The other finger takes over when the first one is lifted.
        Touch(new(500, 300), TouchPhase.Began, Other);
        Touch(new(260, 200), TouchPhase.Ended);
        // The second finger is down but hasn't moved yet, so it has no direction.
        Assert.Equal(0, Axis("Horizontal"));
        // As with the first finger, the move by 20 pixels sets the center, here at 480. The last
        // position is 60 to the left of it, beyond the rim, so the axis ends at -1.
        foreach (int x in (ReadOnlySpan<int>)[480, 460, 420])
            Touch(new(x, 300), TouchPhase.Moved, Other);
        Assert.Equal(-1, Axis("Horizontal"), 3);
    }

    [Theory]
    [InlineData(3, 1, true, false)]
    [InlineData(1, 3, false, true)]
    [InlineData(2, 2, true, true)]
    public void Swipe_AlongAxis_StaysOnAxis(float x, float y, bool horizontal, bool vertical)
    {
        AddStick(new Joystick());
        var place = new Vector2(200, 200);
        Touch(place, TouchPhase.Began);
        // The first move is horizontal in every case, but it doesn't settle the axis: with (1, 3)
        // the swipe still ends up vertical.
        Touch(place += new Vector2(10, 0), TouchPhase.Moved);
        // The six moves add up to (18, 6), (6, 18) or (12, 12). The smaller direction is
        // suppressed unless both are alike.
        for (int i = 0; i < 6; i++)
            Touch(place += new Vector2(x, y), TouchPhase.Moved);
        Assert.Equal((horizontal, vertical), (Axis("Horizontal") != 0, Axis("Vertical") != 0));
    }

    [Fact]
    public void JumpButton_Dragged_RotatesView()
    {
        var pad = new TouchPadAbsolute();
        var button = new Picture("Jump")
        {
            Size = new(100), ReceivesPointer = true,
            Components = { pad, new TouchButton { ButtonName = "Jump" }, new JumpTouchForwardingButton { TouchPadAbsolute = pad } },
        };
        button.Copy(screen);
        QBInputWrapper.SetInputMap(new MobileInputMap());
        Pass();
        var middle = new Vector2(Screen.Width, Screen.Height) / 2;

        Touch(middle, TouchPhase.Began);
        Assert.True(QBInputWrapper.GetBooleanControlDown(PavuroControls.Jump));
        Touch(middle + new Vector2(9, 0), TouchPhase.Moved);
        Touch(middle + new Vector2(20, 0), TouchPhase.Moved);
        // The first 20 pixels don't turn the view, so a thumb that slips while jumping has no
        // effect.
        Assert.Equal(0, Axis("Mouse X"));
        Touch(middle + new Vector2(27, 4), TouchPhase.Moved);
        // Just the step since the last position counts, from (20, 0) to (27, 4), and the vertical
        // axis is reversed.
        Assert.Equal((7, -4), (Axis("Mouse X"), Axis("Mouse Y")));
        Pass();
        // The value belongs to a single frame. A finger that rests must not keep turning the view.
        Assert.Equal(0, Axis("Mouse X"));
        Assert.True(QBInputWrapper.GetBooleanControl(PavuroControls.Jump));
        Touch(middle + new Vector2(40, 0), TouchPhase.Ended);
        // Lifting the finger 13 pixels further on ends the touch without a last turn.
        Assert.Equal(0, Axis("Mouse X"));
        Assert.True(QBInputWrapper.GetBooleanControlUp(PavuroControls.Jump));
    }

    [Theory]
    // A phone, a small tablet, a laptop and a monitor, and a monitor where the mouse simulates touch input.
    [InlineData(1920, 1080, 4.6f, true, 1)]
    [InlineData(1280, 800, 1.6f, true, 1)]
    [InlineData(2880, 1800, 2.5f, true, 1.287f)]
    [InlineData(1920, 1080, 1, true, 2.086f)]
    [InlineData(1920, 1080, 1, false, 1)]
    public void TouchControls_DifferentScreens_KeepPhysicalSize(int width, int height, float density, bool takesFingers, float smaller)
    {
        // Screen is shared by all tests, so its size and scale are put back in the finally block,
        // even if an assertion fails.
        var before = (Screen.Width, Screen.Height, Screen.Scale);
        (Screen.Width, Screen.Height, Screen.Scale, Screen.HasTouch) = (width, height, density, takesFingers);
        try
        {
            var control = new Picture("Jump") { Anchor = Anchor.BottomRight, Position = new(-72, 72), Size = new(148),
                Components = { new ScaleToPhysicalSize() } }.Copy(screen);
            Pass();
            // Size and distance from the corner shrink together. With 2.086 the scale is 0.48 and
            // the offset about -34.5 instead of -72.
            Assert.Equal(1 / smaller, control.Transform.LocalScale.X, 2);
            Assert.Equal(-72 / smaller, control.Rect.AnchoredPosition.X, 0);
            // The player leaves full screen.
            (Screen.Width, Screen.Height) = (width / 3, height / 3);
            Pass();
            // In a window a third as wide and high, the controls get their full size again.
            Assert.Equal(1, control.Transform.LocalScale.X, 2);
            Assert.Equal(-72, control.Rect.AnchoredPosition.X, 1);
        }
        finally
        {
            ((Screen.Width, Screen.Height, Screen.Scale), Screen.HasTouch) = (before, false);
        }
    }

    [Fact]
    public void TouchControls_VehicleEntered_ShowItsLayout()
    {
        var stack = CreateLayouts();
        // The name of the active layout, or several names if more than one were visible.
        string Shown() => string.Join(' ', stack.Children.Where(child => child.IsActive).Select(child => child.Name));
        Assert.Equal("Walking", Shown());
        QBGameControllerTouch.PushJoystick(ControlType.BasicVehicle);
        Assert.Equal("Driving", Shown());
        QBGameControllerTouch.PushJoystick(ControlType.Jetpack);
        // There is no layout for the jetpack, so the one for walking is used.
        Assert.Equal("Walking", Shown());
        QBGameControllerTouch.PopJoystick();
        Assert.Equal("Driving", Shown());
        QBGameControllerTouch.PopJoystick();
        QBGameControllerTouch.PushJoystick(ControlType.None);
        Assert.Equal("Walking", Shown());
    }

    /// <summary>Players had to lift their thumb before they could drive, and again before they could walk.</summary>
    [Fact]
    public void Joystick_HeldWhileVehicleIsEnteredAndLeft_KeepsDirection()
    {
        CreateLayouts();
        Touch(new(200, 200), TouchPhase.Began);
        Touch(new(220, 200), TouchPhase.Moved);
        Touch(new(260, 200), TouchPhase.Moved);
        QBGameControllerTouch.PushJoystick(ControlType.BasicVehicle);
        Pass();
        Assert.Equal(1, Axis("Horizontal"), 3);
        // This is 40 pixels to the left of 220, so the full value to the left shows that the new
        // layout's stick has taken over the center of the touch.
        Touch(new(180, 200), TouchPhase.Moved);
        Assert.Equal(-1, Axis("Horizontal"), 3);
        QBGameControllerTouch.PopJoystick();
        Pass();
        // The finger moved while the walking layout was hidden, and its stick still has to report
        // the latest direction.
        Assert.Equal(-1, Axis("Horizontal"), 3);
        Touch(new(180, 200), TouchPhase.Ended);
        Assert.Equal(0, Axis("Horizontal"));
    }

    /// <summary>The button only changed on the visible layout, so it was missing or left over after leaving a vehicle.</summary>
    [Fact]
    public void UseButton_VehicleEnteredAndLeft_KeepsState()
    {
        var stack = CreateLayouts();
        var layouts = stack.Get<JoystickControllerStack>()!;
        // Searches again with each call, because the buttons of another layout may be shown by
        // then. Single fails unless exactly one set is found.
        bool IsUsable() => stack.GetAllBelow<InGameButtons>().Single().Use!.IsActive;
        layouts.ShowEUseIcon(ShowUseOption.Normal);
        QBGameControllerTouch.PushJoystick(ControlType.BasicVehicle);
        Assert.True(IsUsable());
        // The button is hidden while driving, and the layout for walking must know about it when
        // it returns. Below, the same is checked for showing it.
        layouts.HideEUseIcon();
        QBGameControllerTouch.PopJoystick();
        Assert.False(IsUsable());
        QBGameControllerTouch.PushJoystick(ControlType.BasicVehicle);
        layouts.ShowEUseIcon(ShowUseOption.Normal);
        QBGameControllerTouch.PopJoystick();
        Assert.True(IsUsable());
    }

    [Fact]
    public void Swipe_NearlyVertical_BecomesVertical()
    {
        // For (3, 4) the vertical share of the length is 4 / 5 = 0.8, where the curve is still 0,
        // so the vector stays as it is. For (1, -10) it is about 0.995, where the curve is 1.
        var bias = new AxisBias { HorizontalBias = Curve.Linear((0, 0), (0.9f, 0), (0.95f, 1), (1, 1)) };
        Assert.Equal(new(3, 4, 0), bias.GetBiasedVector(new(3, 4, 0)));
        Assert.Equal(new(5, 0, 0), bias.GetBiasedVector(new(5, 0, 0)));
        var bent = bias.GetBiasedVector(new(1, -10, 0));
        Assert.Equal(0, bent.X, 4);
        // The vector is turned and not cut off: it keeps its length of about 10.05 and still
        // points down.
        Assert.Equal(-MathF.Sqrt(101), bent.Y, 3);
    }

    static float Axis(string name) => QBInputWrapper.GetAxisRawWithoutSensitivity(name);

    /// <summary>
    /// Builds a stack with layouts for walking and driving and puts a copy on the screen. Other
    /// control types have no layout of their own.
    /// </summary>
    SceneObject CreateLayouts()
    {
        return new Box("Controls")
        {
            Anchor = Anchor.Fill,
            Components = { new JoystickControllerStack { Avatar = Layout("Walking"), BasicVehicle = Layout("Driving") } },
        }.Copy(screen);

        static InGameControls Layout(string name)
        {
            var (use, controls) = (new SceneObject("Use"),
                new InGameControls { AvatarJoystickTemplate = Area(new Joystick { UseSupressAxis = false }) });
            // The button starts hidden, so it is visible only after ShowEUseIcon.
            use.SetActive(false);
            var buttons = new SceneObject("Buttons") { Components = { new InGameButtons { Use = use } }, Children = { use } };
            controls.InGameButtonsTemplate = buttons.Get<InGameButtons>();
            // The box isn't needed as a variable, because the controls remain attached to it. Its
            // name is what identifies the layout on the screen.
            _ = new Box(name) { Anchor = Anchor.Fill, Components = { controls } };
            return controls;
        }
    }

    /// <summary>
    /// Returns the copy, which a test can destroy to remove the stick. The frame that passes lets
    /// its components start before the first touch.
    /// </summary>
    SceneObject AddStick(Joystick stick)
    {
        var area = Area(stick).Copy(screen);
        Pass();
        return area;
    }

    /// <summary>
    /// An invisible area that fills the screen receives the touches and forwards them to the
    /// joystick, which sits on the knob. A finger can therefore land anywhere.
    /// </summary>
    static Picture Area(Joystick stick) => new("Area")
    {
        Anchor = Anchor.Fill, ReceivesPointer = true, Color = Color.Clear,
        Components = { new JoystickForwardingButton { JoystickBase = stick } },
        Children = { new Picture("Knob") { Size = new(40), Components = { stick } } },
    };
}
