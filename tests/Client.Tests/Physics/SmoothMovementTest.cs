/*
 * Runs the engine loop at several frame rates and checks that walking speed and jump height don't
 * depend on them. The Walker follows the fixed steps of the loop, while the tests compare the
 * position of its feet with that of the visible avatar.
 */
using System.Numerics;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Physics;

public class SmoothMovementTest
{
    [Theory]
    [InlineData(4)]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Movement_AnyFrameRate_LooksSmoothAtSameSpeed(int framesPerSecond)
    {
        using var place = new CubePlace();
        place.AddFloor();
        using var walker = new Walker(new(-20, 0.01f, 0.2f)) { StepsWithLoop = true, Direction = Vector3.UnitX };
        float seconds = 1f / framesPerSecond;
        // The first second brings the walker up to speed, so that the measurement starts in steady
        // motion.
        Run(1);
        var (seen, feet) = (walker.Seen, walker.Feet);
        Run(2, () =>
        {
            // Measured per frame, so a frame without movement or with a double step fails even if
            // the average is right.
            Assert.Equal(7.87f, (walker.Seen.X - seen.X) / seconds, 0.05f);
            seen = walker.Seen;
        });
        // The time may contain one step more or less.
        Assert.Equal(15.74f, walker.Feet.X - feet.X, 0.2f);
        // The visible avatar may trail the feet, but must not run ahead of them.
        Assert.InRange(walker.Feet.X - walker.Seen.X, 0, 0.33f);

        void Run(int time, Action? eachFrame = null)
        {
            for (int i = 0; i < time * framesPerSecond; i++)
            {
                Loop.Frame(seconds);
                walker.Motor.UpdateFunction();
                eachFrame?.Invoke();
            }
        }
    }

    /// <param name="days">How long the program has been running, for example at an exhibition.</param>
    [Theory]
    [InlineData(4)]
    [InlineData(7)]
    [InlineData(60)]
    [InlineData(60, 30)]
    public void Jump_AnyFrameRate_ReachesSameHeight(int framesPerSecond, int days = 0)
    {
        using var place = new CubePlace();
        place.AddFloor();
        using var walker = new Walker(new(0, 0.01f, 0.2f)) { StepsWithLoop = true };
        double before = Time.frameClock;
        // For 30 days this adds 2,592,000 seconds, where a clock of low precision would lose small
        // time steps.
        Time.frameClock += days * 24 * 60 * 60;
        Loop.Frame(0.1f);
        walker.Jump = true;
        for (int i = 0; i < 2 * framesPerSecond; i++)
            Loop.Frame(1f / framesPerSecond);
        // The clock is static, so it is set back before the assertion, which may throw.
        Time.frameClock = before;
        Assert.Equal(5.11f, walker.Highest, 0.05f);
    }
}
