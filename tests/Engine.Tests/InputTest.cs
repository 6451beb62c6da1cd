/*
 * Feeds raw input events and checks what the game sees of them in the following frames. Events fed
 * through the Feed methods wait until Loop.Frame handles them, and a click followed by distant
 * movement or another click is spread over several frames. Most tests feed events and then call
 * Next, which runs a frame and describes the state of one key as text. Input is static, so Dispose
 * resets it and removes the host before the next test.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public class InputTest : EngineTest
{
    public override void Dispose()
    {
        // The host is static too and would otherwise receive the calls of later tests.
        Input.Reset();
        Input.Host = null;
        base.Dispose();
    }

    [Fact]
    public void Key_PressedAndReleased_IsDownThenHeldThenUp()
    {
        Input.FeedKey(Key.W, true);
        // The event is only queued so far. Its effect starts with the next frame.
        Assert.False(Input.IsHeld(Key.W));
        Assert.Equal("down held", Next(Key.W));
        // A repeated event from a key that is held down must not count as a new press.
        Input.FeedKey(Key.W, true, repeat: true);
        Assert.Equal("held", Next(Key.W));
        Input.FeedKey(Key.W, false);
        Assert.Equal("up", Next(Key.W));
        Assert.Equal("", Next(Key.W));
    }

    [Fact]
    public void Key_PressedTwiceBetweenFrames_CountsBoth()
    {
        for (int i = 0; i < 2; i++)
        {
            Input.FeedKey(Key.MouseLeft, true);
            Input.FeedKey(Key.MouseLeft, false);
        }
        // The key is already released, but a press between two frames must not get lost, so it
        // counts as held for this one frame.
        Assert.Equal("down held up", Next(Key.MouseLeft));
        Assert.Equal(2, Input.PressCount(Key.MouseLeft));
        Assert.Equal("", Next(Key.MouseLeft));
    }

    /// <summary>Some systems reuse the id of a lifted finger.</summary>
    [Theory]
    [InlineData(7)]
    [InlineData(8)]
    public void Touch_TappedTwiceBetweenFrames_CountsBothAndEnds(int secondId)
    {
        // A touch acts as the left mouse button here. With the same id twice, the second tap must
        // not be taken for a continuation of the first.
        foreach (int id in (int[])[7, secondId])
        {
            Input.FeedTouch(id, new(5, 5), TouchPhase.Began);
            Input.FeedTouch(id, new(5, 5), TouchPhase.Ended);
        }
        Assert.Equal("down held up", Next(Key.MouseLeft));
        Assert.Equal(2, Input.PressCount(Key.MouseLeft));
        Loop.Frame(0.01f);
        Assert.Empty(Input.Touches);
    }

    [Fact]
    public void Input_FocusLost_ReleasesKeysTouchesAndCursorLock()
    {
        var locks = new List<bool>();
        // The event is static, so the handler has to be removed at the end of the test.
        Action<bool> note = locks.Add;
        Input.CursorLockChanged += note;
        Input.CursorLocked = true;
        // These two calls change the lock without an event, so the list has only the first entry
        // until the focus is lost.
        Input.SetCursorLocked(false, notify: false);
        Input.SetCursorLocked(true, notify: false);
        Input.FeedKey(Key.W, true);
        Input.FeedTouch(7, new(5, 5), TouchPhase.Began);
        Loop.Frame(0.01f);
        // This press is still waiting when the focus is lost and must not leave the key held. W
        // was already held and gets a regular release.
        Input.FeedKey(Key.A, true);
        Input.FeedFocus(false);
        Assert.False(Input.CursorLocked);
        Assert.Equal("up", Next(Key.W));
        Assert.Equal("", Next(Key.A));
        Assert.Equal([true, false], locks);
        Assert.Empty(Input.Touches);
        Input.CursorLockChanged -= note;
    }

    [Fact]
    public void Pointer_HiddenThenLocked_MovesOnlyWhileHidden()
    {
        Input.FeedPointer(new(100, 100));
        Loop.Frame(0.01f);
        Input.CursorVisible = false;
        Input.FeedMotion(new(10, -5));
        Loop.Frame(0.01f);
        // The hidden pointer follows the motion: 100 + 10 and 100 - 5.
        Assert.Equal(new Vector2(110, 95), Input.PointerPosition);
        Input.CursorLocked = true;
        Input.FeedMotion(new(50, 0));
        Loop.Frame(0.01f);
        Assert.Equal(new Vector2(110, 95), Input.PointerPosition);
        // A motion of 50 gives 10 on the axis, a factor of 0.2.
        Assert.Equal(10, Input.GetAxisRaw("Mouse X"), 4);

        // Movement before a click that locks the cursor is ignored.
        Input.CursorLocked = false;
        Input.FeedMotion(new(50, 0));
        Loop.Frame(0.01f);
        Input.FeedMotion(new(50, 0));
        // Locking takes effect at once and also drops the motion that is still waiting, including
        // what the smoothed axis had left.
        Input.CursorLocked = true;
        Assert.Equal(0, Input.GetAxisRaw("Mouse X"));
        Loop.Frame(0.01f);
        Assert.Equal((0, 0), (Input.GetAxisRaw("Mouse X"), Input.GetAxis("Mouse X")));
    }

    /// <summary>At low frame rates, the mouse is already far away when the click is processed.</summary>
    [Fact]
    public void Pointer_MovedAfterClick_StaysForOneFrame()
    {
        Screen.Width = 1280;
        Input.FeedPointer(new(100, 100));
        Input.FeedKey(Key.MouseLeft, true);
        Input.FeedPointer(new(200, 100));
        Input.FeedKey(Key.MouseLeft, false);
        Input.FeedPointer(new(300, 100));
        // The frame ends before the movement to 200, so the click is handled where it happened.
        // The motion of 100 is the way from the origin.
        Assert.Equal("down held", Next(Key.MouseLeft));
        Assert.Equal((100, 100), (Input.PointerPosition.X, Input.PointerMotion.X));
        // The release happens at 200, and the last movement again waits for another frame.
        Assert.Equal("up", Next(Key.MouseLeft));
        Assert.Equal((200, 100), (Input.PointerPosition.X, Input.PointerMotion.X));
        Input.FeedPointer(new(300, 200));
        Assert.Equal("", Next(Key.MouseLeft));
        Assert.Equal((300, 100), (Input.PointerPosition.X, Input.PointerMotion.X));
        // The path lists both positions handled in this frame, not just the last one.
        Assert.Equal([new(300, 100), new(300, 200)], Input.PointerPath);

        // While hidden, the pointer follows relative movements.
        Input.CursorVisible = false;
        Input.FeedMotion(new(-50, 0));
        Input.FeedKey(Key.MouseRight, true);
        Input.FeedMotion(new(-30, 0));
        Loop.Frame(0.01f);
        // The button went down after the first motion, so the position is 300 - 50 = 250. The
        // other -30 follows in the next frame.
        Assert.Equal((250, -50), (Input.PointerPosition.X, Input.PointerMotion.X));
        Loop.Frame(0.01f);
        Assert.Equal((220, -30), (Input.PointerPosition.X, Input.PointerMotion.X));

        // The mouse rotates something until the button is released.
        Input.CursorHeld = true;
        Input.FeedMotion(new(10, 0));
        Input.FeedKey(Key.MouseRight, false);
        Input.FeedMotion(new(40, 0));
        Loop.Frame(0.01f);
        // While the cursor is held, its position stays the same and only the motion counts. The 40
        // after the release isn't part of this frame.
        Assert.Equal((220, 10), (Input.PointerPosition.X, Input.PointerMotion.X));
    }

    /// <summary>Small movements during a click don't delay its release, and later keys aren't handled before it.</summary>
    [Fact]
    public void Click_ElsewhereInSameFrame_WaitsForNext()
    {
        foreach (int x in (int[])[100, 200])
        {
            Input.FeedPointer(new(x, 100));
            Input.FeedKey(Key.MouseLeft, true);
            // A movement of 5 is small enough for press and release to share a frame.
            Input.FeedPointer(new(x + 5, 100));
            Input.FeedKey(Key.MouseLeft, false);
        }
        Input.FeedKey(Key.W, true);
        Assert.Equal("down held up", Next(Key.MouseLeft));
        // W was pressed after the second click, so it has to wait along with it.
        Assert.Equal((100, false), (Input.PointerPosition.X, Input.IsHeld(Key.W)));
        // The window loses the focus before the second click takes effect.
        Input.FeedFocus(false);
        // The second click was fed before the focus was lost, so it still takes effect, at its own
        // position.
        Assert.Equal("down held up", Next(Key.MouseLeft));
        Assert.Equal(200, Input.PointerPosition.X);
        Assert.Equal("", Next(Key.W));
    }

    [Fact]
    public void CursorHeld_NoLongerSet_ReleasesCursorWhereItWas()
    {
        var host = new Host();
        Input.Host = host;
        Input.FeedPointer(new(100, 100));
        Loop.Frame(0.01f);
        for (int i = 0; i < 3; i++)
        {
            // The request lasts for one frame and has to be repeated. The first frame without it
            // releases the pointer, which continues at (100, 100).
            Input.CursorHeld = true;
            Input.FeedMotion(new(50, 0));
            Loop.Frame(0.01f);
            Assert.Equal((10, new Vector2(100, 100)), (Input.GetAxisRaw("Mouse X"), Input.PointerPosition));
        }
        Assert.True(host.IsCaptured);
        Loop.Frame(0.01f);
        Assert.False(host.IsCaptured);
        Input.FeedPointer(new(103, 100));
        Loop.Frame(0.01f);
        Assert.Equal(new Vector2(103, 100), Input.PointerPosition);
    }

    [Fact]
    public void CursorLock_PlayerTypesInBackgroundWindow_CapturesPointerAgainOnReturn()
    {
        var host = new Host();
        Input.Host = host;
        Input.CursorLocked = Input.TextInput = true;
        Assert.True(host.IsCaptured);
        Input.FeedFocus(false);
        // During text input the lock outlasts the loss of focus, and just the host lets go of the
        // pointer. Without text input, the lock itself would end.
        Assert.Equal((true, false), (Input.CursorLocked, host.IsCaptured));
        Input.FeedFocus(true);
        Assert.True(host.IsCaptured);
    }

    /// <summary>
    /// Smoothing spreads a motion over several frames but must not change its sum, 50 * 0.2 = 10.
    /// The 60 frames give it almost a second to fade out.
    /// </summary>
    [Fact]
    public void MouseAxis_Smoothed_KeepsTotalMovement()
    {
        Input.FeedMotion(new(50, 0));
        float sum = 0;
        for (int i = 0; i < 60; i++)
        {
            Loop.Frame(0.016f);
            sum += Input.GetAxis("Mouse X");
        }
        Assert.Equal(10, sum, 3);
    }

    [Fact]
    public void DirectionAxis_KeyOrStickUsed_HasExpectedValue()
    {
        Input.FeedKey(Key.A, true);
        Loop.Frame(0.1f);
        Assert.Equal(-1, Input.GetAxisRaw("Horizontal"));
        // The smoothed axis moves by 3 per second towards its goal, so it reaches -0.3 after 0.1
        // seconds, while the raw one jumps to -1.
        Assert.Equal(-0.3f, Input.GetAxis("Horizontal"), 4);
        Input.FeedKey(Key.A, false);
        // A gamepad that lies on the desk.
        Input.FeedGamepad(GamepadAxis.LeftX, 0.24f);
        Loop.Frame(0.1f);
        Assert.Equal((0f, false), (Input.GetAxisRaw("Horizontal"), Input.IsUsed));
        Input.FeedGamepad(GamepadAxis.LeftX, 0.5f);
        Loop.Frame(0.1f);
        // A deflection of 0.24 counts as none, but 0.5 is passed on as it is, not scaled to the
        // remaining range.
        Assert.Equal(0.5f, Input.GetAxisRaw("Horizontal"));
        Assert.True(Input.GetAxis("Horizontal") > 0);
    }

    [Fact]
    public void Typed_TextEntered_LastsOneFrame()
    {
        Input.FeedText("é");
        Input.FeedKey(Key.Return, true);
        Loop.Frame(0.01f);
        // Return adds a line break, in the order in which text and key were fed.
        Assert.Equal("é\n", Input.Typed);
        Loop.Frame(0.01f);
        Assert.Equal("", Input.Typed);
    }

    /// <summary>
    /// Stands in for the window and remembers only what the tests ask for, mainly whether the
    /// pointer is captured.
    /// </summary>
    internal sealed class Host : IInputHost
    {
        public bool IsCaptured { get; private set; }

        public Vector2 Caret { get; private set; }

        public string Clipboard { get; set; } = "";

        public void CapturePointer(bool captured, Vector2 position) => IsCaptured = captured;

        public string? PrintedOn(Key key) => null;

        public void ShowCursor(bool visible)
        {
        }

        public void SetTextInput(bool on, Vector2 caret) => Caret = caret;
    }

    /// <summary>
    /// Runs a frame and lists the states that apply to the key, such as "down held". Two calls in a
    /// row look at two consecutive frames, even if they ask for different keys.
    /// </summary>
    static string Next(Key key)
    {
        Loop.Frame(0.01f);
        return string.Join(' ',
            new[] { Input.WentDown(key) ? "down" : null, Input.IsHeld(key) ? "held" : null,
                Input.WentUp(key) ? "up" : null }.OfType<string>());
    }
}
