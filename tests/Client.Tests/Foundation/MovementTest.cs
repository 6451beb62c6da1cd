/*
 * Feeds simulated keys and touch buttons to the classes that turn input into movement, jumps and
 * item actions, and checks what they report. A test changes the input, lets time pass with Pass,
 * calls HandleInputState or FrameUpdate, and then reads the properties. Movement is handled both
 * per frame (true) and per fixed step (false), and several tests check that nothing gets lost
 * between the two. Input, the input map and the current UI are static, so the order of steps
 * within a test matters.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class MovementTest : InputFixture
{
    [Fact]
    public void Movement_SeveralKeys_AddsDirections()
    {
        var movement = new InputToPlayerMovement();
        // W adds 1 to Z and D adds 1 to X. Later S takes the place of D and cancels W, which
        // leaves zero.
        Press(Key.W, Key.D);
        movement.HandleInputState(false);
        Assert.Equal(new(1, 0, 1), movement.Direction);
        Release(Key.D);
        Press(Key.S);
        movement.HandleInputState(false);
        Assert.Equal(Vector3.Zero, movement.Direction);
    }

    [Fact]
    public void Jump_PressedBetweenFixedSteps_IsNotLost()
    {
        var touch = new InputToPlayerMovementAndroid();
        // The touch variant comes last, because the input map that it needs stays set for the rest
        // of the loop.
        foreach (var movement in (IInputToPlayerMovement[])[new InputToPlayerMovement(), new InputToPlayerMovementAvatarEdit(), touch])
        {
            if (movement == touch)
                QBInputWrapper.SetInputMap(new MobileInputMap());
            Press(Key.Space);
            VirtualInput.SetButton("Jump", true);
            // This call sees the button down. It is up again before the next one, so the press has
            // to be remembered until a fixed step reads it.
            movement.HandleInputState(true);
            VirtualInput.SetButton("Jump", false);
            Release(Key.Space);
            Pass();
            movement.HandleInputState(true);
            movement.HandleInputState(false);
            Assert.True(movement.Jump);
            // The first fixed step has used up the jump, so one press must not cause a second.
            movement.HandleInputState(false);
            Assert.False(movement.Jump);
        }
    }

    [Fact]
    public void Movement_MenuOpens_Stops()
    {
        var lobby = new Lobby { InLobbyState = false };
        QBGameControllerBase.PlayModeUI = lobby;
        foreach (var movement in (IInputToPlayerMovement[])[new InputToPlayerMovement(), new InputToPlayerMovementAndroid()])
        {
            // W stays held until the end of the round, so a zero direction can only come from the
            // lobby or the suppression.
            Press(Key.W);
            Pass(30);
            movement.HandleInputState(false);
            Assert.Equal(Vector3.UnitZ, movement.Direction);

            lobby.InLobbyState = true;
            movement.HandleInputState(false);
            Assert.Equal(Vector3.Zero, movement.Direction);
            lobby.InLobbyState = false;

            // The lobby is closed again, so this checks the suppression alone.
            QBInputWrapper.SuppressInGameInput();
            movement.HandleInputState(false);
            Assert.Equal(Vector3.Zero, movement.Direction);
            Pass(2);
            Release(Key.W);
        }
    }

    [Fact]
    public void ItemKeys_HeldAndReleased_FireWhileHeldAndUseOnRelease()
    {
        var actions = new InputToInGameAction();
        (bool Use, bool Drop, bool Holster, bool Fire) Read()
        {
            actions.HandleInputState();
            return (actions.Use, actions.Drop, actions.Holster, actions.Fire);
        }
        Read();
        Press(Key.E, Key.V, Key.Q, Key.MouseLeft);
        // Only Fire reacts to holding. The other three wait for the release.
        Assert.Equal((false, false, false, true), Read());
        Pass();
        Assert.Equal((false, false, false, true), Read());
        Release(Key.E, Key.V, Key.Q, Key.MouseLeft);
        var released = Read();
        // Fire is left out here, so the test does not settle its value in the moment of release.
        Assert.Equal((true, true, true), (released.Use, released.Drop, released.Holster));
        Pass();
        // The released actions last for one reading and are gone after the next pass.
        Assert.Equal((false, false, false, false), Read());

        Press(Key.MouseLeft);
        // The mouse button is held, so it is the lobby that keeps Fire off.
        QBGameControllerBase.PlayModeUI = new Lobby();
        Assert.False(Read().Fire);
    }

    [Fact]
    public void Buttons_ClickedFasterThanFrames_AreReleasedEachTime()
    {
        const float Slow = 0.2f;
        var touch = new InputToPlayerMovementAndroid();
        foreach (var movement in (IInputToPlayerMovement[])[new InputToPlayerMovement(), touch])
        {
            if (movement == touch)
                QBInputWrapper.SetInputMap(new MobileInputMap());
            var actions = new InputToInGameAction();
            string fire = "", jump = "";
            // Pressed, three times released and pressed again within a frame, and released.
            for (int frame = 0; frame < 7; frame++)
            {
                // Release comes before press, so in frames 1 to 3 both happen between two passes
                // and the button ends up down. A look at the current state alone would miss the
                // release.
                if (frame is > 0 and < 5)
                    Hold(false);
                if (frame < 4)
                    Hold(true);
                Pass(1, Slow);
                // Touch buttons change after the pass and keys before it. Both follow the same
                // schedule and must give the same two results.
                if (movement == touch)
                {
                    if (frame is > 0 and < 5)
                        HoldTouch(false);
                    if (frame < 4)
                        HoldTouch(true);
                }
                // Three fixed steps run before the frame's own call, as happens when frames are
                // slower than steps.
                for (int step = 0; step < 3; step++)
                {
                    movement.HandleInputState(false);
                    jump += movement.Jump ? 1 : 0;
                }
                movement.HandleInputState(true);
                actions.HandleInputState();
                fire += actions.Fire ? 1 : 0;
                jump += ' ';
            }
            // One digit per frame: the value changes at most once a frame, so the clicks show up
            // as alternating ones and zeros, and frame 4 still fires although the button is
            // already up.
            Assert.Equal("1010100", fire);
            // One group per frame, one digit per step. In frames 1 to 3 the leading 0 is the
            // release and the ones are the new press. In frame 4 the first step still jumps before
            // the release shows.
            Assert.Equal("111 011 011 011 100 000 000 ", jump);
        }

        static void Hold(bool isDown)
        {
            Input.FeedKey(Key.MouseLeft, isDown);
            Input.FeedKey(Key.Space, isDown);
        }

        static void HoldTouch(bool isDown)
        {
            VirtualInput.SetButton("Fire", isDown);
            VirtualInput.SetButton("Jump", isDown);
        }
    }

    [Theory]
    [InlineData(0.29f, true)]
    [InlineData(0.31f, false)]
    public void DoubleTap_PressedTwice_IsDetectedIfQuick(float between, bool expected)
    {
        // The parameter is the time between the two updates that see W go down: (between - 0.1) +
        // 0.1. The values 0.29 and 0.31 enclose the limit.
        var checker = new DoubleTapMovementChecker();
        void Step(float seconds)
        {
            Pass(1, seconds);
            checker.FrameUpdate();
        }
        Input.FeedKey(Key.W, true);
        Step(0.01f);
        Assert.False(checker.DoubleTap);
        Input.FeedKey(Key.W, false);
        Step(between - 0.1f);
        Input.FeedKey(Key.W, true);
        Step(0.1f);
        Assert.Equal(expected, checker.DoubleTap);
        if (!expected)
            return;

        // The double tap continues with another direction that is held, and ends with the last one.
        Input.FeedKey(Key.A, true);
        // Half a second is longer than the tap limit, so what counts from here on is that a
        // direction is held. W can go up because A is still down.
        Step(0.5f);
        Input.FeedKey(Key.W, false);
        Step(0.1f);
        Step(0.1f);
        Assert.True(checker.DoubleTap);
        Input.FeedKey(Key.A, false);
        Step(0.1f);
        Step(0.1f);
        Assert.False(checker.DoubleTap);
    }
}
