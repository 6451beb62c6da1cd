/*
 * Checks timers, frame callbacks, tweens and synced intervals with time under the test's control.
 * The constructor replaces the static ServerTime.Clock with one that reads "now", and Dispose puts
 * the previous one back. SetServerTime moves the server's time and runs a frame of length zero,
 * while the tests of tweens and the timeout map pass seconds to Loop.Frame.
 */
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class TimingTest : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor's body, so this still gets the previous clock.
    /// </summary>
    readonly Func<int> clock = ServerTime.Clock;
    int now;

    public TimingTest() => ServerTime.Clock = () => now;

    public void Dispose()
    {
        ServerTime.Clock = clock;
        Scenes.Clear();
    }

    [Fact]
    public void ServerTimeout_ClockWrapsAround_ElapsesOnTime()
    {
        // The timer starts 40 ms before the largest int and ends 60 ms after it, where the clock
        // has become negative. At +59 only 99 ms have passed.
        SetServerTime(int.MaxValue - 40);
        var timer = new WaitForTicks(100);
        SetServerTime(unchecked(int.MaxValue + 59));
        Assert.False(timer.TimeIsUp);
        SetServerTime(unchecked(int.MaxValue + 60));
        Assert.True(timer.TimeIsUp);
        Assert.Equal(7, WaitForTicks.Diff(unchecked(now - 7)));
    }

    [Fact]
    public void FrameCallback_ZeroOrMoreFrames_IsCalledOnTime()
    {
        int calls = 0;
        // With zero frames the callback runs inside Start, before any frame.
        RoutineHost.Start(WaitForFrames.Frames(0, () => calls++));
        Assert.Equal(1, calls);
        RoutineHost.Start(WaitForFrames.Frames(2, () => calls++));
        Loop.Frame(0.01f);
        Assert.Equal(1, calls);
        Loop.Frame(0.01f);
        Assert.Equal(2, calls);
    }

    [Fact]
    public void Tween_Finished_EndsAtExactValue()
    {
        var values = new List<float>();
        pTween.WorkerTo(0.5f, 0, 10, values.Add);
        for (int i = 0; i < 8; i++)
            Loop.Frame(0.1f);

        Assert.Equal(0, values[0]);
        Assert.Equal(10, values[^1]);
        // Five frames of 0.1 s fill the 0.5 s and the starting value makes six; rounding may add
        // one more.
        Assert.InRange(values.Count, 6, 7);
        Assert.Equal(values.Order(), values);
        Assert.Null(Scenes.FindFirst<Worker>());
    }

    [Theory]
    [InlineData(17, 1000)]
    [InlineData(123456, 1000)]
    [InlineData(-5, 333)]
    [InlineData(17, 1000, int.MaxValue - 200)]
    public void SyncedInterval_SameId_ElapsesAtSameTime(int id, int range, int start = 10_000)
    {
        SetServerTime(start);
        var early = new DeterministicSyncedInterval(id, range);
        // For a range of 1000 the second interval starts 428 ms later, yet has to fire together
        // with the first.
        SetServerTime(unchecked(start + 3 * range / 7));
        var late = new DeterministicSyncedInterval(id, range);
        // Uses up a firing that came due before the second interval existed and that it couldn't
        // report.
        early.Update();

        int fired = 0;
        for (int i = 0; i < 3 * range; i++)
        {
            SetServerTime(unchecked(now + 1));
            bool due = early.Update();
            Assert.Equal(due, late.Update());
            if (!due)
                continue;
            fired++;
            // As uint the time keeps counting up past the largest int, so the remainder stays
            // continuous when "now" turns negative.
            Assert.Equal((uint)DeterministicSyncedInterval.GetIntWithinRange(id, range), unchecked((uint)now) % (uint)range);
        }
        Assert.Equal(3, fired);

        // Several missed periods count as one, and the offset stays the same.
        SetServerTime(now + 5 * range + 1);
        Assert.True(early.Update());
        do
            SetServerTime(now + 1);
        while (!early.Update());
        Assert.Equal((uint)DeterministicSyncedInterval.GetIntWithinRange(id, range), unchecked((uint)now) % (uint)range);
    }

    [Fact]
    public void TimeoutMap_IdExpired_IsRemoved()
    {
        var map = new TimeoutMap(0.5f);
        map.Add(1);
        map.Add(2);
        Loop.Frame(0.3f);
        map.Add(1);
        Loop.Frame(0.3f);
        map.Update();
        // After 0.6 s, id 1 is only 0.3 s old because it was added again, while id 2 has passed
        // the limit of 0.5 s.
        Assert.True(map.Contains(1));
        Assert.False(map.Contains(2));
    }

    void SetServerTime(int milliseconds)
    {
        now = milliseconds;
        Loop.Frame(0);
    }
}
