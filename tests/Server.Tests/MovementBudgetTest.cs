/*
 * Feeds a MovementBudget with elapsed time, throws and moves, and checks how much of each move it
 * grants. Pass takes an absolute time in ms and precedes the moves made at that time, while
 * MayFly, Push and Keep raise what later moves may use. Move returns a share, where 1 grants the
 * whole way. Each test case creates its own budget, so no case depends on another.
 */
using System.Numerics;

namespace Pavuro.Server.Tests;

/// <summary>Players who have been standing for a while move at 10 m/s at most, and report their position every 200 ms.</summary>
public class MovementBudgetTest
{
    const int Interval = 200;

    [Theory]
    [InlineData("runs", 600, 60_000, 600)]
    [InlineData("runs twice as fast as possible", 1200, 60_000, 630)]
    [InlineData("runs while nothing arrives for a moment", 30, 0, 30)]
    [InlineData("appears far away", 500, 0, 5)]
    [InlineData("runs while the connection is interrupted", 150, 15_000, 150, "interrupted")]
    [InlineData("appears far away after an interruption", 500, 15_000, 5, "interrupted")]
    [InlineData("runs while hidden", 100, 10_000, 30, "hidden")]
    [InlineData("is thrown at 45 m/s", 70, 2000, 70, "", 45)]
    [InlineData("claims to be thrown much farther", 700, 2000, 171, "", 45)]
    [InlineData("slides on ice at 40 m/s", 800, 20_000, 800, "", 45, 1000)]
    [InlineData("slides on ice at 17 m/s", 1020, 60_000, 1020, "on a slow connection", 8, 2000)]
    [InlineData("claims to slide at 100 m/s", 2000, 20_000, 520, "", 45, 2000)]
    public void Player_Moves_ArrivesUnlessImpossible(string how, float meters, int duration, float arrives, string state = "",
        float throws = 0, float nearUntil = 10)
    {
        var speed = new MaxSpeed(10, 10);
        var budget = new MovementBudget(0);
        budget.Pass(60_000);
        float place = 0;
        // An interruption is a single step as long as the whole duration, so 500 m in 15,000 ms
        // are claimed at once. Its duration must be above 0, or the loop would never advance.
        int interval = state switch { "interrupted" => duration, "on a slow connection" => 1000, _ => Interval };
        for (int time = Math.Min(interval, duration); time <= duration; time += interval)
        {
            budget.Pass(60_000 + time, isCounted: state != "hidden", isInterrupted: state == "interrupted");
            // Throws are only offered near the start. At 70 m in 2000 ms, the goals are 7 m and 14
            // m, so the third step is already beyond 10 m and gets no new one.
            if (place < nearUntil)
                budget.MayFly(new(throws, (int)(2000 * throws / 30)));
            // The goal counts from the start, not from the last place, so a way that was refused
            // is requested again in the next step. A duration of 0 claims all meters in one step,
            // without dividing by it.
            float goal = duration == 0 ? meters : meters * time / duration;
            place += (goal - place) * budget.Move(new(goal - place, 0, 0), speed);
        }
        Assert.True(MathF.Abs(place - arrives) < 3, $"A player who {how} arrives at {place} m");
    }

    [Theory]
    [InlineData(-500, 1)]
    [InlineData(20, 1)]
    [InlineData(50, 0.1f)]
    public void Player_ChangesHeight_OnlyRisingTakesTime(float height, float part) =>
        Assert.Equal(part, new MovementBudget(0).Move(new Vector3(5, height, 0), new(10, 10)), 0.01f);

    /// <summary>Hits throw players even during a flight, but objects near them don't before they have landed.</summary>
    [Theory]
    [InlineData(true, 140)]
    [InlineData(false, 75)]
    public void Player_ThrownTwice_FliesTwiceAsFarIfHit(bool isHit, float arrives)
    {
        // No time passes between the two moves of 70 m. A second hit allows all of it again, 140 m
        // in total, while a second MayFly leaves 5 m of the second move.
        var budget = new MovementBudget(0);
        float place = 0;
        for (int i = 0; i < 2; i++)
        {
            if (isHit)
                budget.Push(new(30, 2000));
            else
                budget.MayFly(new(30, 2000));
            place += 70 * budget.Move(new(70, 0, 0), new(10, 10));
        }
        Assert.Equal(arrives, place, 0.1f);
    }

    /// <summary>Players who jump whenever they land stay as fast as several pushes have made them.</summary>
    /// <param name="pause">In ms, between the pushes and the fast movement.</param>
    [Theory]
    [InlineData(1, 0, true)]
    [InlineData(4, 0, true)]
    [InlineData(4, 20_000, false)]
    public void Player_PushedAndJumpsOn_IsFastUntilSlow(int pushes, int pause, bool isFast)
    {
        var budget = new MovementBudget(0);
        for (int i = 0; i < pushes; i++)
            budget.Push(new(40, 2700));
        // Keeps the smallest share of all steps, so a single shortened move is enough to count as
        // slow.
        float least = 1;
        for (int time = Interval; time <= pause + 20_000; time += Interval)
        {
            budget.Pass(time);
            least = MathF.Min(least, budget.Move(new Vector3(time <= pause ? 8 : 8 + 40 * pushes, 0, 0) * Interval / 1000, new(10, 10)));
        }
        Assert.Equal(isFast, least == 1);
    }

    /// <summary>Players who jump on keep the speed of an effect that ended while nothing arrived from them.</summary>
    [Theory]
    [InlineData(Interval)]
    [InlineData(8000)]
    public void Player_EffectEndsDuringInterruption_IsNotLeftBehind(int interruption)
    {
        const int Fast = 50, Usual = 10;
        var budget = new MovementBudget(0);
        budget.Pass(interruption, isInterrupted: true);
        // The first step covers the whole interruption, 400 m for 8000 ms, and the later ones 10 m
        // each, because the loop sets passed to Interval after the first.
        budget.Keep(Fast - Usual);
        for (int time = interruption, passed = interruption; time <= interruption + 10_000; time += passed = Interval)
        {
            budget.Pass(time);
            Assert.Equal(1, budget.Move(new(Fast * passed / 1000f, 0, 0), new(Usual, Usual)));
        }
    }
}
