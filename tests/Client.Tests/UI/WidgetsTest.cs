/*
 * Checks the basic widgets one by one: window titles, counters, buttons, bars, texts, tool tips,
 * dragging and damage display. A test builds a widget as a template, copies it into the screen of
 * ScreenFixture, lets frames pass and compares the result. References taken before the copy belong
 * to the template, so the live components are fetched from the copy. Tests that change static
 * input or the safe area put them back, because those outlast the screen.
 */
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.UI;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.UI;

/// <summary>The basic elements of screens.</summary>
public sealed class WidgetsTest : ScreenFixture
{
    [Fact]
    public void Window_TitleIsItsWidestPart_DoesNotReachCloseButton()
    {
        var window = Pieces.Window("Almanac", "Almanac", new Label { Text = "Bees" }).Copy(Screen);
        Pass();
        var (title, cross) = (window.Find("Title")!.Get<Text>()!.Rect, window.Find("Close")!.Get<Button>()!.Rect);
        // The right edge of the title must lie left of the button, but at least 1 to the right of
        // its own left edge, so a title squeezed to nothing fails too.
        Assert.InRange(title.ToScreen(title.Max).X, title.ToScreen(title.Min).X + 1, cross.ToScreen(cross.Min).X);
    }

    [Fact]
    public void RollingCounter_NineToZero_RollsForward()
    {
        var strips = new Box[4];
        var counter = new RollingNumberCounterAndroid { Digits = new RollingNumberDigitAndroid[4] };
        var wheels = new Row("Wheels") { Components = { counter } };
        for (int i = 0; i < 4; i++)
        {
            // A strip shows digit n at the height n times DigitSize, so 0 to 90 here. The start of
            // -10 lies one step before zero.
            strips[i] = new($"Strip {i}") { Position = new(0, -10) };
            counter.Digits[i] = new() { RollingDigitTransform = strips[i].Rect, DigitSize = 10 };
            wheels.Children.Add(new Box("Wheel") { Components = { counter.Digits[i] }, Children = { strips[i] } });
        }
        counter = wheels.Copy(Screen).Get<RollingNumberCounterAndroid>()!;
        Pass();
        Assert.Equal("0042", Show(42));
        // Four wheels can show 9999 at most, and larger numbers stop there.
        Assert.Equal("9999", Show(12345));
        // The wheel stands at 90 for nine. To roll forward it must continue from -10 up to 0, so
        // after one frame it is between these, where rolling back would show a height between 0
        // and 90.
        counter.SetCounter(0);
        Pass();
        // It rolls forward to the adjacent zero, not back over all other digits.
        Assert.InRange(Height(0), -10, 0);
        Pass(20);
        Assert.Equal(0, Height(0), 0.01f);

        float Height(int wheel) => counter.Digits[wheel].RollingDigitTransform.Transform.LocalPosition.Y;

        string Show(int value)
        {
            counter.SetCounter(value);
            Pass(20);
            // Turns the heights back into digits from left to right. For 42 they are 0, 0, 40 and
            // 20, which gives "0042".
            return string.Concat(Enumerable.Range(0, 4).Select(wheel => (int)MathF.Round(Height(wheel) / 10)));
        }
    }

    [Fact]
    public void MenuButtons_AvailabilityChanges_KeepPositions()
    {
        var offers = new Offer[] { new(), new(), new() { IsExpected = true } };
        var menu = new Row("Menu") { Components = { new ConditionalButtons { KeepPlaces = true } } };
        foreach (var offer in offers)
            menu.Children.Add(new PushButton("Button") { Components = { offer } });
        var live = menu.Copy(Screen);
        var (first, second, expected) = (live.Children[0].Get<Offer>()!, live.Children[1].Get<Offer>()!, live.Children[2].Get<Offer>()!);
        first.IsAvailable = true;
        // An available button is shown and can be clicked. One that is not available is hidden,
        // unless it is expected, when it is shown but cannot be clicked.
        Assert.Equal("True True, False, True False", Show());
        (first.IsAvailable, second.IsAvailable, expected.IsAvailable) = (false, true, true);
        // While the menu is open, no button appears or disappears. The first stays although it is
        // no longer available, and the second stays hidden although it now is. Just the ability to
        // click follows at once.
        Assert.Equal("True False, False, True True", Show());
        // Opening the menu again decides anew which buttons have a place.
        live.SetActive(false);
        live.SetActive(true);
        Assert.Equal("False, True True, True True", Show());

        string Show()
        {
            Pass();
            return string.Join(", ", live.Children.Select(static button =>
                button.ActiveSelf ? $"True {button.Get<Button>()!.Interactable}" : "False"));
        }
    }

    /// <summary>Whenever players first opened the menu, all buttons flashed for one frame.</summary>
    [Fact]
    public void MenuButtons_KeyOpensMenu_AreNeverDrawnWhileUnavailable()
    {
        var menu = new Row("Menu") { Components = { new ConditionalButtons { KeepPlaces = true } },
            Children = { new PushButton("Button") { Components = { new Offer() } } } }.Copy(Screen);
        menu.SetActive(false);
        // The menu is activated by another component's update, in the middle of a frame. After
        // this single frame the button must already be hidden.
        new Box("Keys") { Components = { new Opener { Menu = menu } } }.Copy(Screen);
        Pass();
        Assert.Equal((true, false), (menu.IsActive, menu.Children[0].IsActive));
    }

    sealed class Opener : Component
    {
        public required SceneObject Menu { get; set; }

        protected internal override void Update() => Menu.SetActive(true);
    }

    /// <summary>
    /// Both answers are plain properties, so the tests can change the availability at any time.
    /// </summary>
    sealed class Offer : Component, IConditionalButton
    {
        public bool IsAvailable { get; set; }

        public bool IsExpected { get; set; }
    }

    [Fact]
    public void HealthBar_ValueChanges_DelaysOnlyLosses()
    {
        var (real, late) = (new Picture("Real") { Anchor = Anchor.Fill }, new Picture("Late") { Anchor = Anchor.Fill });
        var (target, lagging) = (new ProgressBar { Bar = real.Rect }, new ProgressBar { Bar = late.Rect });
        var meter = new Box("Meter") { Size = new(100),
            Components = { target, lagging, new HealthbarLerp { ProgressBar = lagging, TargetProgressBar = target, LerpDelay = 0 } },
            Children = { late, real } }.Copy(Screen);
        (target, lagging) = (meter.GetAll<ProgressBar>().First(), meter.GetAll<ProgressBar>().Last());
        // The value is limited to 1. The lagging bar follows a gain at once, which is why no frame
        // passes before the check.
        Set(1.7f);
        Assert.Equal((1, 1f), (target.Progress, lagging.Progress));
        Set(0.5f);
        // After 26 frames the lagging bar is still on its way from 1 to 0.5, and after 56 it must
        // have arrived exactly.
        Pass(26);
        Assert.InRange(lagging.Progress, 0.6f, 0.9f);
        Pass(30);
        Assert.Equal(0.5f, lagging.Progress);

        void Set(float value)
        {
            // The target must be set before the effect starts, because the lagging bar moves
            // toward it.
            target.Progress = value;
            meter.Get<HealthbarLerp>()!.ExecuteEffect();
        }
    }

    [Fact]
    public void ProgressBar_SetBeforeLayout_ShowsProgress()
    {
        var filling = new Picture("Filling") { Anchor = Anchor.Fill };
        var way = new Box("Way") { FlexibleWidth = 1, Height = 10, Components = { new ProgressBar { Bar = filling.Rect } },
            Children = { filling } };
        var screen = new Column("Column") { Width = 100, Children = { way } }.Copy(Screen);
        var bar = screen.GetBelow<ProgressBar>()!;
        // The bar has no width yet, since the column assigns it during the next frame. The share
        // must be kept until then: 0.2 of 100 gives 20.
        bar.Progress = 0.2f;
        Pass();
        Assert.Equal(20, bar.Bar.Width, 0.1f);
    }

    [Fact]
    public void SafeArea_ScreenEdgesHidden_InsetsAllButBackground()
    {
        // "Dark" is a child of the inset windows but must still cover the whole canvas, which its
        // ScaleToCanvasSize has to achieve.
        var (bars, dark) = (new Box("Bars"), new Box("Dark") { Components = { new ScaleToCanvasSize() } });
        bars.SetActive(false);
        var windows = new Box("Windows") { Anchor = Anchor.Fill, Components = { new SafeArea { BlackBars = bars } },
            Children = { bars, dark } }.Copy(Screen);
        var canvas = Screen.Get<Rect>()!;
        Pass(2);
        Assert.Equal((canvas.Size, false), (windows.Get<Rect>()!.Size, windows.Children[0].IsActive));
        // The area runs from 0.125 to 1 across and from 0 to 0.9375 in height, which leaves 0.875
        // and 0.9375 of the canvas.
        Engine.Screen.SafeArea = (new(0.125f, 0), new(1, 0.9375f));
        try
        {
            Pass(2);
            Assert.Equal((canvas.Size * new Vector2(0.875f, 0.9375f), true), (windows.Get<Rect>()!.Size, windows.Children[0].IsActive));
            var (covered, all) = (windows.Children[1].Get<Rect>()!, canvas);
            // The sum of the distances between both pairs of corners is 0 only if the two
            // rectangles coincide on the screen.
            Assert.Equal(0, Vector2.Distance(all.ToScreen(all.Min), covered.ToScreen(covered.Min))
                + Vector2.Distance(all.ToScreen(all.Max), covered.ToScreen(covered.Max)), 0.01f);
        }
        finally
        {
            // The safe area is static, so it is restored even after a failed check, or later tests
            // would run with inset screens.
            Engine.Screen.SafeArea = (Vector2.Zero, Vector2.One);
        }
    }

    [Fact]
    public void Text_ExceedsWidth_EndsInDots()
    {
        var label = new Label("Name") { Text = "Bartholomäus Wolkenschaufler", Wraps = false, Width = 200,
            Components = { new AddDotsToTruncatedText() } }.Copy(Screen);
        var text = label.Get<Text>()!;
        Pass(3);
        Assert.StartsWith("Barth", text.Value);
        Assert.EndsWith("...", text.Value);
        // The lower bound makes sure that no more is cut off than the width of 200 requires.
        Assert.InRange(text.PreferredWidth, 150, 200);
        text.Value = "Ann";
        Pass(3);
        Assert.Equal("Ann", text.Value);
        text.Value = "Bartholomäus Wolkenschaufler";
        // With the full name set again, the larger width must leave it without dots.
        label.Rect.Width = 900;
        Pass(3);
        Assert.Equal("Bartholomäus Wolkenschaufler", text.Value);
    }

    [Fact]
    public void NameInRow_LongNumberBeside_IsShortenedUntilThereIsRoom()
    {
        var (name, number) = (Pieces.Name(TextLook.Body, 280), Pieces.Number());
        var row = new Row("Row") { Width = 300, Children = { name, new Spacer(), number } }.Copy(Screen);
        var (shownName, shownNumber) = (row.Find("Name")!.Get<Text>()!, row.Find("Number")!.Get<Text>()!);
        (shownName.Value, shownNumber.Value) = ("Maximilian Hohenfels", "02:34:56");
        Pass(3);
        Assert.EndsWith("...", shownName.Value);
        // The number keeps the width it needs, and the name has to give way.
        Assert.Equal(shownNumber.PreferredWidth, shownNumber.Rect.Width, 0.1f);
        Assert.InRange(shownName.PreferredWidth + shownNumber.PreferredWidth, 250, 300.1f);
        // Just the number changes here. The full name must come back by itself, so it has to be
        // remembered while the shortened one is shown.
        shownNumber.Value = "7";
        Pass(3);
        Assert.Equal("Maximilian Hohenfels", shownName.Value);
    }

    [Fact]
    public void ToolTip_PointerRests_AppearsUntilItLeaves()
    {
        var text = new Label("Text");
        Screen.Add(new ToolTipController { ToolTipTemplate =
            new Panel("ToolTip") { Anchor = Anchor.Center, Components = { new ToolTipUI { ToolTipText = text } }, Children = { text } } });
        var button = new Picture("Button") { Anchor = Anchor.TopRight, Size = new(100), ReceivesPointer = true,
            Components = { new ToolTip { Text = "What it does" } } }.Copy(Screen);
        var place = button.Rect.ToScreen(-new Vector2(30));
        Input.FeedPointer(place);
        Pass(5);
        // The tip exists but waits: after 5 frames it is still hidden, and after 10 it is shown.
        Assert.False(Screen.Find("ToolTip")!.IsActive);
        Pass(5);
        var tip = Screen.Find("ToolTip")!;
        // The button is at the right edge of the screen, so a pivot of 1 makes the tip extend to
        // the left of the pointer. Its height comes from the button's edge, not from the pointer.
        Assert.Equal(("What it does", Vector2.One, place with { Y = button.Rect.ToScreen(button.Rect.Min).Y }),
            (tip.GetBelow<Text>()!.Value, tip.Rect.Pivot, tip.Rect.ScreenPosition));
        Input.FeedPointer(default);
        Pass(2);
        Assert.False(tip.IsActive);
    }

    [Fact]
    public void DraggedObject_DestroyedWhileDragging_ReleasesInput()
    {
        var group = new CanvasGroup();
        var item = new Picture("Item") { Anchor = Anchor.Center, Size = new(100), ReceivesPointer = true,
            Components = { group, new DragHandler { Group = group } } }.Copy(Screen);
        Input.FeedPointer(item.Rect.ScreenPosition);
        Pass();
        Press(Key.MouseLeft);
        // Moving while the mouse button is held starts the drag, so the pointer must have been
        // over the item before the press.
        Input.FeedPointer(item.Rect.ScreenPosition + new Vector2(50));
        Pass(2);
        Assert.True(DragHandler.Dragging && QBInputWrapper.IsAllInputSuppressed);
        // The mouse button is still down, so no release can end the drag. The handler must give up
        // the input when it is destroyed.
        item.Destroy();
        Pass(3);
        Assert.False(DragHandler.Dragging || QBInputWrapper.IsAllInputSuppressed);
        Release(Key.MouseLeft);
    }

    [Fact]
    public void ToggleButton_ResponsePending_KeepsPreviousState()
    {
        var (handler, image) = (new Hesitant(), new Image());
        var toggle = new PushButton("Sound") { Children = { new Box("Icon") { Components = { image } } },
            Components = { handler,
                new ToggleStateHandlerTransparent { ToggleHandler = handler, Image = image, NotToggled = 0.5f } } }.Copy(Screen);
        var (button, state) = (toggle.Get<Button>()!, toggle.Get<ToggleStateHandlerTransparent>()!);
        Pass();
        button.Click();
        button.Click();
        // The second click comes before an answer and must not ask again, so one callback is
        // stored. Until it is called, the image keeps the alpha for the state that is not toggled.
        Assert.Equal((false, 0.5f, 1), (state.ToggleState, state.Image.Color.A, toggle.Get<Hesitant>()!.Answers.Count));
        toggle.Get<Hesitant>()!.Answers[0](true);
        Assert.Equal((true, 1f), (state.ToggleState, state.Image.Color.A));
    }

    [Fact]
    public void DamageIndicator_StrongerDamage_IsVisibleLonger()
    {
        var (rim, picture) = (new Picture("Rim") { Color = Color.White.WithAlpha(0.8f) }, new Picture("Arrow"));
        var arrow = new DamageArrow { Image = picture };
        picture.Add(arrow);
        var indicator =
            new Overlay("Damage") { Components = { new DamageIndicator { DamageOverlay = rim, DirectionArrowBase = arrow,
                Fade = Curve.Linear((0, 0), (1, 1)) } }, Children = { rim, picture } }.Copy(Screen).Get<DamageIndicator>()!;
        indicator.ShowDamage(50, null, PlayerKilledByType.Environmental);
        // Environmental damage shows nothing, so the overlay stays off.
        Assert.False(indicator.DamageOverlay.Enabled);
        indicator.ShowDamage(50, null, PlayerKilledByType.Sword);
        // The weaker hit must neither dim nor shorten the display of the stronger one before it.
        indicator.ShowDamage(10, null, PlayerKilledByType.Sword);
        Pass();
        // Damage of 50 shows the rim at half of its own alpha of 0.8.
        Assert.Equal(0.4f, indicator.DamageOverlay.Color.A, 0.01f);
        // The overlay is still visible after 75 frames in all and gone after 78.
        Pass(74);
        Assert.True(indicator.DamageOverlay.Enabled);
        Pass(3);
        Assert.False(indicator.DamageOverlay.Enabled);
        // The player has fallen off the world.
        indicator.ShowDamage(1000, null, PlayerKilledByType.FallOffWorld);
        // Damage of 50 lasted more than 75 frames, so in proportion 1000 would last over 1500. It
        // must be over after 155.
        Pass(155);
        Assert.False(indicator.DamageOverlay.Enabled);
    }

    /// <summary>Responds when the test calls the stored callback.</summary>
    sealed class Hesitant : ToggleHandler
    {
        internal List<Action<bool>> Answers { get; } = [];

        /// <summary>
        /// Stores the callback without calling it, which leaves the toggle waiting until the test
        /// answers.
        /// </summary>
        public override void ExecuteToggleState(bool wanted, Action<bool> answer) => Answers.Add(answer);
    }
}
