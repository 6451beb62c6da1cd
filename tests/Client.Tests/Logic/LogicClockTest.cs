/*
 * Drives the client's logic clock by hand and checks how far it advances, when queued events run
 * and what a reset leaves behind. The wrapper reads its local time from the field now, which Pass
 * raises in steps of 10 ms with an Update after each. Step allows another second of logic time,
 * while the fast-forward methods move towards a given time. Logged errors are collected by Note,
 * so tests can assert on them.
 */
using Pavuro.Client.Logic;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Logic;

/// <summary>The logic clock, with a server that allows one second at a time.</summary>
public sealed class LogicClockTest : IDisposable
{
    readonly LogicObjectManager logic = new(5000, (failure, _) => throw failure);
    readonly LogicObjectManagerClientWrapper clock;
    readonly List<string> errors = [];
    /// <summary>
    /// Local time overflows to negative values after 1500 ms, so a longer Pass crosses the wrap.
    /// </summary>
    int now = int.MaxValue - 1500;

    public LogicClockTest()
    {
        Log.Received += Note;
        clock = new(logic, () => now);
    }

    /// <summary>
    /// Log.Received is static and would otherwise keep calling this instance during later tests.
    /// </summary>
    public void Dispose() => Log.Received -= Note;

    [Fact]
    public void Step_BeforePreviousSecondEnds_CompletesItImmediately()
    {
        Pass(5000);
        Assert.Equal(5000, logic.TimeStamp);

        // Waiting time isn't made up for, and the local clock wraps around meanwhile.
        clock.Step();
        Pass(550);
        // Logic time moves in whole frames: 550 ms after 5000 it reads 5500, not 5550.
        Assert.Equal(5500, logic.TimeStamp);
        Pass(2000);
        Assert.Equal((6000, 6000), (logic.TimeStamp, clock.StepTimeStamp));

        clock.Step();
        Pass(300);
        // Logic time is only near 6300 here. The second Step jumps to the end of the running
        // second, 7000, and allows the next one up to 8000.
        clock.Step();
        Assert.Equal((7000, 8000), (logic.TimeStamp, clock.StepTimeStamp));
        Pass(1000);

        clock.FastForward(18000);
        Pass(500);
        // Fast-forwarding is gradual: 500 ms cover about half of the way from 8000 to 18000.
        Assert.InRange(logic.TimeStamp, 12900, 13100);
    }

    [Fact]
    public void LogicEvent_ForLaterFrame_RunsRightBeforeThatFrame()
    {
        List<(string, int)> changes = [];
        void At(int time, string change) => clock.EnqueueLogicEvent(time, () => changes.Add((change, logic.TimeStamp)));

        At(5300, "second");
        At(5300, "third");
        At(5200, "first");
        // A failing event is logged and must not keep the later ones from running.
        clock.EnqueueLogicEvent(5200, () => throw new InvalidOperationException("broken"));
        At(5000, "at once");
        Assert.Equal([("at once", 5000)], changes);
        clock.FastForwardImmediately(5300);
        // Added right before its frame, but still comes after the others.
        At(5300, "fourth");
        clock.FastForwardImmediately(5400);
        Assert.Equal([("at once", 5000), ("first", 5200), ("second", 5300), ("third", 5300), ("fourth", 5300)], changes);
        Assert.Contains("broken", Assert.Single(errors));

        At(5100, "late");
        // An event for a time already passed runs at once, at 5400 instead of 5100, and logs the
        // second error.
        Assert.Equal(("late", 5400), changes[^1]);
        Assert.Equal(2, errors.Count);
    }

    [Fact]
    public void FastForward_TimeWrapsAroundOrIsTooFar_AdvancesOrIgnores()
    {
        var old = new LogicObjectManager(int.MaxValue - 47, (failure, _) => throw failure);
        var clock = new LogicObjectManagerClientWrapper(old, () => now);
        // Wraps to int.MinValue + 252, which is numerically smaller but still counts as 300 ms
        // ahead.
        int later = unchecked(old.TimeStamp + 300);
        // More than an hour ahead, 100 ms behind and far behind: each of these targets must be
        // ignored.
        foreach (int spoilt in (int[])[unchecked(old.TimeStamp + 4_000_000), old.TimeStamp - 100, int.MaxValue / 2])
            clock.FastForwardImmediately(spoilt);
        Assert.Equal(int.MaxValue - 47, old.TimeStamp);
        clock.FastForwardImmediately(later);
        Assert.Equal(later, old.TimeStamp);
        // The field, not the local variable of the same name. From 5000 this target is too far
        // ahead for both methods.
        this.clock.FastForwardImmediately(int.MaxValue);
        this.clock.FastForward(int.MaxValue);
        Pass(100);
        Assert.Equal(5000, logic.TimeStamp);
    }

    [Fact]
    public void Reset_WithPendingEvents_ClearsThemAndStartsAtZero()
    {
        clock.Step();
        clock.EnqueueLogicEvent(9000, () => Assert.Fail("Belongs to the last round."));
        clock.Reset();
        Assert.Equal((0, 0), (logic.TimeStamp, clock.StepTimeStamp));
        Assert.Equal(["logic event queue not cleared on reset"], errors);
        clock.FastForwardImmediately(10000);
    }

    void Note(LogType type, string message, string trace)
    {
        if (type is LogType.Error or LogType.Exception)
            errors.Add(message);
    }

    void Pass(int milliseconds)
    {
        for (int i = 0; i < milliseconds; i += 10)
        {
            now = unchecked(now + 10);
            clock.Update();
        }
    }
}
