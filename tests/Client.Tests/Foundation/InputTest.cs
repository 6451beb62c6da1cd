using Pavuro.Client.Avatar;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class InputTest : InputFixture
{
    [Fact]
    public void A_control_is_held_until_the_last_of_its_keys_is_let_go()
    {
        Press(Key.W, Key.Up);
        Assert.True(QBInputWrapper.GetBooleanControlDown(PavuroControls.MoveForward));
        Release(Key.W);
        Assert.False(QBInputWrapper.GetBooleanControlUp(PavuroControls.MoveForward));
        Assert.True(QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward));
        Release(Key.Up);
        Assert.True(QBInputWrapper.GetBooleanControlUp(PavuroControls.MoveForward));
        Pass();
        Assert.False(QBInputWrapper.GetBooleanControlUp(PavuroControls.MoveForward));
        Assert.False(QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward));
    }

    [Fact]
    public void Nothing_stays_held_when_the_window_goes_to_the_background()
    {
        Press(Key.W);
        Assert.True(QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward));
        Input.FeedFocus(false);
        Pass(2);
        Input.FeedFocus(true);
        Pass();
        Assert.False(QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward));
    }

    [Fact]
    public void Silence_lasts_for_the_frame_and_the_next()
    {
        Press(Key.Space, Key.MouseLeft);
        QBInputWrapper.SuppressAllInput();
        for (int i = 0; i < 2; i++)
        {
            Assert.False(QBInputWrapper.GetBooleanControl(PavuroControls.Jump));
            Assert.True(QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelect));
            Assert.True(QBInputWrapper.IsInGameInputSuppressed && QBInputWrapper.IsShortcutKeysSuppressed);
            Pass();
        }
        Press(Key.Keypad0);
        Assert.True(QBInputWrapper.GetBooleanControl(PavuroControls.Jump));
    }

    [Fact]
    public void Letters_in_the_frame_of_the_chats_key_are_written_and_do_nothing_else()
    {
        Press(Key.W);
        Press(Key.T, Key.O, Key.K, Key.MouseLeft);
        Assert.True(QBInputWrapper.GetBooleanControlDown(PavuroControls.ShowChat));
        Assert.False(QBInputWrapper.GetBooleanControlDown(PavuroControls.Respawn));
        Assert.True(QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward) && QBInputWrapper.GetBooleanControl(PavuroControls.Fire));
        Release(Key.K);
        Press(Key.K);
        Assert.True(QBInputWrapper.GetBooleanControlDown(PavuroControls.Respawn));
    }

    [Fact]
    public void Axes_follow_the_mouse_and_the_players_sensitivity()
    {
        QBInputWrapper.MouseSensitivityModifier = 2;
        Input.FeedMotion(new(10, 0));
        Pass();
        Assert.Equal(10 * Input.UnitsPerPixel * 2, QBInputWrapper.GetAxisRaw("Mouse X"), 4);
        Assert.Equal(10 * Input.UnitsPerPixel, QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse X"), 4);
        QBInputWrapper.SuppressInGameInput();
        Assert.Equal(0, QBInputWrapper.GetAxisRaw("Mouse X"));
    }

    [Fact]
    public void Shortcuts_click_the_latest_button()
    {
        var clicks = new List<string>();
        var screen = new SceneObject("Screen") { Components = { new ShortcutManager() } }.Copy();
        SceneObject Add(string name) => new PushButton(name)
        {
            OnClick = _ => clicks.Add(name), Components = { new ShortcutHandler { Control = PavuroControls.OpenInventory } },
        }.Copy(screen);
        Add("first");
        var second = Add("second");

        Press(Key.I);
        second.Destroy();
        Release(Key.I);
        Press(Key.I);
        Assert.Equal(["second", "first"], clicks);

        Release(Key.I);
        QBInputWrapper.SuppressShortcutKeys();
        Press(Key.I);
        Assert.True(QBInputWrapper.GetBooleanControlDown(PavuroControls.OpenInventory));
        Assert.Equal(2, clicks.Count);
    }

    [Fact]
    public void The_cursor_lock_is_told_once()
    {
        var manager = SceneObject.Create("Cursor").Add<LockCursorManager3DMode>();
        var told = new List<bool>();
        manager.OnCursorLockChanged += told.Add;
        manager.CursorLock = true;
        manager.CursorLock = true;
        Input.FeedFocus(false);
        Assert.False(manager.CursorLock);
        Input.FeedFocus(true);
        manager.CursorLockWithoutCallback = true;
        manager.CursorLockWithoutCallback = false;
        Assert.Equal([true, false], told);
    }

    [Fact]
    public void Slider_and_field_set_the_mouse_speed()
    {
        var slider = new SliderBar("Slider") { Max = 100 };
        var field = new TextField("Field");
        var settings = new MouseSensitivitySettings { Slider = slider, InputField = field, MinModifier = 4, MaxModifier = 3 };
        var menu = new Overlay("Menu") { Components = { settings }, Children = { slider, field } }.Copy();
        settings = menu.Get<MouseSensitivitySettings>()!;
        Pass();
        Assert.Equal("50", settings.InputField.Value);

        foreach (var (text, shown, factor) in new[] { ("100", 100f, 3f), ("75.4", 75, 2), ("75,4", 75, 2), ("0", 0, 0.25f),
            ("fast", 0, 0.25f), ("NaN", 0, 0.25f), ("500", 100, 3) })
        {
            settings.InputField.SetQuietly(text);
            settings.InputFieldValueChanged();
            Assert.Equal((shown, factor), (settings.Slider.Value, QBInputWrapper.MouseSensitivityModifier));
            Assert.Equal(shown, settings.CalculateSliderValueFromMouseSensitivityValue(factor), 3);
        }

        // Moving the slider only shows: the speed changes when it is let go.
        settings.Slider.Value = 50;
        Assert.Equal(("50", 3f), (settings.InputField.Value, QBInputWrapper.MouseSensitivityModifier));
        settings.SyncMouseSensitivity();
        Assert.Equal(1, QBInputWrapper.MouseSensitivityModifier);
    }

    [Fact]
    public void Reading_controls_allocates_nothing()
    {
        var movement = new InputToPlayerMovement();
        var actions = new InputToInGameAction();
        void Read()
        {
            movement.HandleInputState(true);
            movement.HandleInputState(false);
            actions.HandleInputState();
            QBInputWrapper.GetAxis("Mouse X");
        }
        Press(Key.W, Key.Space);
        Read();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            Read();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}
