/*
 * Checks how keys, mouse motion and window focus become game controls, and how shortcuts, the
 * cursor lock and the sensitivity settings build on them. The base class sets the desktop key map
 * and runs a frame with each press or release. The down and up states of a control last for one
 * frame, so they have to be checked before the next one passes.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class InputTest : InputFixture
{
    [Fact]
    public void Control_SeveralKeysHeld_IsReleasedWithTheLast()
    {
        // Both keys move forward. The control counts as one, so it goes up only when neither key
        // is held.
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
    public void HeldKey_WindowLosesFocus_IsReleased()
    {
        Press(Key.W);
        Assert.True(QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward));
        // W is never released here. A window without focus doesn't get the release, so the key
        // would otherwise stay held after the return.
        Input.FeedFocus(false);
        Pass(2);
        Input.FeedFocus(true);
        Pass();
        Assert.False(QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward));
    }

    [Fact]
    public void SuppressedInput_NotRenewed_ReturnsAfterTwoFrames()
    {
        Press(Key.Space, Key.MouseLeft);
        QBInputWrapper.SuppressAllInput();
        // Suppression covers the frame that asks for it and the next one, so whoever needs it
        // longer must renew it every frame. The pointer still works meanwhile.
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

    [Theory]
    [InlineData(Key.T)]
    [InlineData(Key.Return)]
    public void ShortcutKey_PressedWithChatKey_IsIgnored(Key chat)
    {
        Press(Key.W);
        // The chat key wins over shortcuts pressed in the same frame, so K doesn't respawn. Moving
        // and firing aren't shortcuts and go on.
        Press(chat, Key.O, Key.K, Key.MouseLeft);
        Assert.True(QBInputWrapper.GetBooleanControlDown(PavuroControls.ShowChat));
        Assert.False(QBInputWrapper.GetBooleanControlDown(PavuroControls.Respawn));
        Assert.True(QBInputWrapper.GetBooleanControl(PavuroControls.MoveForward) && QBInputWrapper.GetBooleanControl(PavuroControls.Fire));
        Release(Key.K);
        // The chat key is still held, but it went down in an earlier frame, so it no longer blocks
        // a new press of K.
        Press(Key.K);
        Assert.True(QBInputWrapper.GetBooleanControlDown(PavuroControls.Respawn));
    }

    [Fact]
    public void MouseAxis_SensitivityChanged_IsScaled()
    {
        QBInputWrapper.MouseSensitivityModifier = 2;
        Input.FeedMotion(new(10, 0));
        Pass();
        Assert.Equal(10 * Input.UnitsPerPixel * 2, QBInputWrapper.GetAxisRaw("Mouse X"), 4);
        Assert.Equal(10 * Input.UnitsPerPixel, QBInputWrapper.GetAxisRawWithoutSensitivity("Mouse X"), 4);
        // This takes effect at once, even for motion already received in this frame.
        QBInputWrapper.SuppressInGameInput();
        Assert.Equal(0, QBInputWrapper.GetAxisRaw("Mouse X"));
    }

    [Fact]
    public void Shortcut_SeveralButtons_ClicksTheLatest()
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
        // The newest button got the first press. It must leave the list when destroyed, or the
        // next press would not reach the older one.
        second.Destroy();
        Release(Key.I);
        Press(Key.I);
        Assert.Equal(["second", "first"], clicks);

        Release(Key.I);
        QBInputWrapper.SuppressShortcutKeys();
        Press(Key.I);
        // Only the click is held back. The control itself still reads as pressed, so the count of
        // clicks is what shows the suppression.
        Assert.True(QBInputWrapper.GetBooleanControlDown(PavuroControls.OpenInventory));
        Assert.Equal(2, clicks.Count);
    }

    [Fact]
    public void CursorLock_SetTwice_NotifiesOnce()
    {
        var manager = SceneObject.Create("Cursor").Add<LockCursorManager3DMode>();
        var told = new List<bool>();
        manager.OnCursorLockChanged += told.Add;
        manager.CursorLock = true;
        manager.CursorLock = true;
        // Losing the focus unlocks the cursor and is the source of the single false in the list.
        // The repeated value and both changes without callback add nothing.
        Input.FeedFocus(false);
        Assert.False(manager.CursorLock);
        Input.FeedFocus(true);
        manager.CursorLockWithoutCallback = true;
        manager.CursorLockWithoutCallback = false;
        Assert.Equal([true, false], told);
    }

    [Fact]
    public void MouseSensitivity_SliderOrFieldChanged_IsApplied()
    {
        var slider = new SliderBar("Slider") { Max = 100 };
        var field = new TextField("Field");
        // The slider's middle stands for a factor of 1. MaxModifier is the factor at the upper
        // end, while MinModifier is a divisor, so the lower end gives 1 / 4 = 0.25.
        var settings = new MouseSensitivitySettings { Slider = slider, InputField = field, MinModifier = 4, MaxModifier = 3 };
        var menu = new Overlay("Menu") { Components = { settings }, Children = { slider, field } }.Copy();
        settings = menu.Get<MouseSensitivitySettings>()!;
        Pass();
        Assert.Equal("50", settings.InputField.Value);

        // Above the middle, the factor grows evenly: 75 is halfway from 1 to 3 and gives 2. Point
        // and comma both work as decimal separator, the slider shows whole numbers, and 500 is
        // limited to 100.
        foreach (var (text, shown, factor) in new[] { ("100", 100f, 3f), ("75.4", 75, 2), ("75,4", 75, 2), ("0", 0, 0.25f),
            ("fast", 0, 0.25f), ("NaN", 0, 0.25f), ("500", 100, 3) })
        {
            settings.InputField.SetQuietly(text);
            settings.InputFieldValueChanged();
            Assert.Equal((shown, factor), (settings.Slider.Value, QBInputWrapper.MouseSensitivityModifier));
            // The way back from factor to slider must match, or the menu would open with another
            // value than the one that was set.
            Assert.Equal(shown, settings.CalculateSliderValueFromMouseSensitivityValue(factor), 3);
        }

        // While the slider moves, the value is only shown. It takes effect when the slider is released.
        settings.Slider.Value = 50;
        // The factor is still 3 from the last case of the loop.
        Assert.Equal(("50", 3f), (settings.InputField.Value, QBInputWrapper.MouseSensitivityModifier));
        settings.SyncMouseSensitivity();
        Assert.Equal(1, QBInputWrapper.MouseSensitivityModifier);
    }

    [Fact]
    public void Controls_ReadEveryFrame_AllocateNothing()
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
        // Held keys make the reads go through active controls and not just idle ones.
        Press(Key.W, Key.Space);
        // The first call may allocate for one-time setup, so it runs before the measurement.
        Read();
        // This counter only grows and covers just this thread, so an equal value afterwards means
        // that 100 rounds allocated nothing.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            Read();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}
