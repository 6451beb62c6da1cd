/*
 * Runs iterators as coroutines on behalf of a component. Start runs the first step at once, and
 * each later Step call tests the conditions left by the last yielded value before Advance resumes
 * the innermost iterator. Advance turns the next yielded value into new conditions, and Wait
 * carries the timed ones. A finished, stopped or failed routine ends with IsDone set and its
 * iterators disposed.
 */
using System.Collections;

namespace Pavuro.Engine;

/// <summary>A coroutine, which spreads steps over several frames. It belongs to a component and ends with it.</summary>
public sealed class Routine
{
    readonly Component owner;
    /// <summary>
    /// Yielding an iterator pushes it, and the one below resumes when it ends.
    /// </summary>
    readonly Stack<IEnumerator> steps = new();
    double wakeTime;
    int firstFrame;
    bool realTime, advancing;

    Routine(Component owner, IEnumerator first)
    {
        this.owner = owner;
        steps.Push(first);
    }

    public bool IsDone { get; private set; }

    internal bool AtEndOfFrame { get; private set; }

    Routine? awaited;

    internal static Routine? Start(Component owner, IEnumerator steps)
    {
        if (owner.IsDestroyed || owner.doomed || owner.Object is not { IsActive: true })
            return null;
        var routine = new Routine(owner, steps);
        (owner.routines ??= []).Add(routine);
        // A routine that never has to wait is done here, so it isn't added to the loop.
        routine.Advance();
        if (!routine.IsDone)
            Loop.Routines.Add(routine);
        return routine;
    }

    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        owner.routines?.Remove(this);
        // If the iterator stops its own routine, Advance still needs the stack for its Pop, so its
        // finally block disposes the steps instead.
        if (!advancing)
            DisposeSteps();
    }

    internal void Step(bool endOfFrame)
    {
        if (IsDone || AtEndOfFrame != endOfFrame || Time.Frame < firstFrame)
            return;
        if (awaited is { IsDone: false })
            return;
        if ((realTime ? Time.Real : Time.NowExact) < wakeTime)
            return;
        Advance();
    }

    void Advance()
    {
        // Each yielded value sets only its own conditions, so the previous ones must be cleared.
        awaited = null;
        AtEndOfFrame = false;
        wakeTime = firstFrame = 0;
        realTime = false;
        advancing = true;
        try
        {
            while (!IsDone)
            {
                var current = steps.Peek();
                if (!current.MoveNext())
                {
                    (steps.Pop() as IDisposable)?.Dispose();
                    // The outer iterator resumes in the same call, without losing a frame.
                    if (steps.Count > 0)
                        continue;
                    Stop();
                    break;
                }
                if (IsDone)
                    break;
                switch (current.Current)
                {
                    case IEnumerator inner:
                        steps.Push(inner);
                        continue;
                    case Routine { IsDone: true }:
                        continue;
                    case Routine other:
                        awaited = other;
                        break;
                    // Compared by reference, because Seconds(0) has the same field values but must
                    // wait for the next frame.
                    case Wait wait when wait == Wait.EndOfFrame:
                        AtEndOfFrame = true;
                        break;
                    case Wait wait:
                        realTime = wait.Real;
                        // Seconds(2) yielded at time 10 in frame 50 wakes at 12, and not before
                        // frame 51.
                        wakeTime = (wait.Real ? Time.Real : Time.NowExact) + wait.Duration;
                        firstFrame = Time.Frame + 1;
                        break;
                    default:
                        firstFrame = Time.Frame + 1;
                        break;
                }
                break;
            }
        }
        catch (Exception exception)
        {
            // An exception ends the whole routine, outer iterators included, and doesn't reach the
            // caller.
            Log.Exception(exception, owner);
            Stop();
        }
        finally
        {
            advancing = false;
            if (IsDone)
                DisposeSteps();
        }
    }

    void DisposeSteps()
    {
        // Innermost first, so nested finally blocks run from the inside out.
        while (steps.TryPop(out var step))
            (step as IDisposable)?.Dispose();
    }
}

/// <summary>A value that a routine can yield, besides null (the next frame).</summary>
public sealed class Wait
{
    internal readonly float Duration;
    internal readonly bool Real;

    Wait(float duration, bool real = false)
    {
        Duration = duration;
        Real = real;
    }

    /// <summary>After all cameras have drawn, when pixels can be read back.</summary>
    public static readonly Wait EndOfFrame = new(0);

    /// <summary>In game time, which stops while the game is paused.</summary>
    public static Wait Seconds(float seconds) => new(seconds);

    public static Wait RealSeconds(float seconds) => new(seconds, true);
}
