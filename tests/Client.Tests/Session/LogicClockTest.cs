/*
 * Drives the client's logic clock with a machine clock set by hand and checks which logic time
 * comes out. The constructor replaces the static LocalClock with the field now and listens to the
 * log; Dispose undoes both, as they outlive a test. Each test creates a logic manager with its
 * wrapper, grants time through Step or FastForward, and spends it through Pass, which advances
 * now, runs a frame and updates the wrapper. Logic time moves in frames of 100 ms, up to what has
 * been granted.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Session;

/// <summary>The logic's pace on one machine. That several machines keep step is tested where they play together.</summary>
public sealed class LogicClockTest : IDisposable
{
    readonly List<string> errors = [], happened = [];
    /// <summary>
    /// Starts 1000 ms below the largest int, so that the clock overflows to negative values in
    /// tests that let more time pass.
    /// </summary>
    int now = int.MaxValue - 1000;

    public LogicClockTest()
    {
        QBNetworkGame.LocalClock = () => now;
        Log.Received += Collect;
        Loop.Frame(0.01f);
    }

    public void Dispose()
    {
        Log.Received -= Collect;
        QBNetworkGame.LocalClock = QBNetworkGame.ReadLocalClock;
    }

    [Fact]
    public void TheServersStepIsSpentEvenlyAndWhatWasLeftOfItAtOnce()
    {
        var (logic, clock) = Create(1000);
        Pass(clock, 5000);
        Assert.Equal(1000, logic.TimeStamp);

        // Grants the time from 1000 to 2000. 99 ms are too few for a frame; with 251 more, 350 ms
        // make three.
        clock.Step();
        Pass(clock, 99);
        Assert.Equal(1000, logic.TimeStamp);
        // 50 ms are left over, and count for the next frame.
        Pass(clock, 251);
        Assert.Equal(1300, logic.TimeStamp);
        Pass(clock, 50);
        Assert.Equal(1400, logic.TimeStamp);

        // 600 ms of the first step are unspent. The next step runs them at once, and allows time
        // up to 3000.
        clock.Step();
        Assert.Equal((2000, 3000), (logic.TimeStamp, clock.StepTimeStamp));
        Pass(clock, 10_000);
        Assert.Equal(3000, logic.TimeStamp);
    }

    [Fact]
    public void FastForwardRunsTenTimesAsFastOrAtOnce()
    {
        var (logic, clock) = Create(0);
        clock.FastForward(2000);
        Pass(clock, 50);
        Assert.Equal(500, logic.TimeStamp);
        Pass(clock, 500);
        Assert.Equal(2000, logic.TimeStamp);
        clock.FastForward(1000);
        Pass(clock, 500);
        Assert.Equal(2000, logic.TimeStamp);
        clock.FastForwardImmediately(2500);
        Assert.Equal(2500, logic.TimeStamp);
    }

    [Fact]
    public void WhatIsMeantForAFrameHappensRightBeforeItInItsOrder()
    {
        var (logic, clock) = Create(0);
        foreach (int time in (int[])[200, 100, 200])
            clock.EnqueueLogicEvent(time, () => happened.Add($"{time} at {logic.TimeStamp}, {happened.Count}"));
        // Its exception is logged, and doesn't keep the events at 200 from happening.
        clock.EnqueueLogicEvent(100, () => throw new InvalidOperationException("Gone"));
        clock.Step();
        Pass(clock, 1000);
        Assert.Equal(["100 at 100, 0", "200 at 200, 1", "200 at 200, 2"], happened);
        Assert.Contains("Gone", Assert.Single(errors));
    }

    [Fact]
    public void ANewRoundEndsTheOldOneAtItsLastFrameAndForgetsIt()
    {
        var (logic, clock) = Create(4000);
        clock.EnqueueLogicEvent(4900, () => happened.Add("in time"));
        // This lies before the start at 4000, so the old round doesn't run it. Reset drops it with
        // an error, and it doesn't happen when the new round passes 500 either.
        clock.EnqueueLogicEvent(500, () => happened.Add("too late"));
        clock.Reset();
        Assert.Equal((0, 0), (logic.TimeStamp, clock.StepTimeStamp));
        Assert.Contains("logic event queue not cleared on reset", Assert.Single(errors));
        Pass(clock, 1000);
        Assert.Equal(0, logic.TimeStamp);
        clock.Step();
        Pass(clock, 1000);
        Assert.Equal((1000, "in time"), (logic.TimeStamp, Assert.Single(happened)));
    }

    static (LogicObjectManager Logic, LogicObjectManagerClientWrapper Clock) Create(int start)
    {
        var logic = new LogicObjectManagerClient(start);
        return (logic, new(logic, start));
    }

    void Pass(LogicObjectManagerClientWrapper clock, int milliseconds)
    {
        now = unchecked(now + milliseconds);
        Loop.Frame(0.01f);
        clock.Update();
    }

    void Collect(LogType type, string message, string stack)
    {
        if (type is LogType.Error or LogType.Exception)
            errors.Add(message);
    }
}
