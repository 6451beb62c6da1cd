using System.Numerics;

namespace Pavuro.Spare;

/// <summary>
/// Computes the position of a mover on its path at a given time. The mover's data has the pattern ("pattern"), the speed in units per
/// second ("speed"), and whether it stops at the end ("once").
/// </summary>
public static class PathHelper
{
    /// <param name="position">Current position of the mover.</param>
    /// <param name="pathTime">Seconds on the path. Set back when the mover stops.</param>
    /// <param name="oldWayPoint">The previous waypoint: on entry that of the last call, on return that of this one.</param>
    /// <param name="newWayPoint">The next waypoint.</param>
    /// <param name="shouldStop">Whether a mover with "once" has arrived.</param>
    public static Vector3 GetPositionByTime(Vector3 position, Vector3[] waypoints, DataDictionary data,
        ref float pathTime, ref int oldWayPoint, ref int newWayPoint, ref bool shouldStop) => (MoverPattern)data["pattern"]! switch
    {
        MoverPattern.Loop => GetPositionByTimeLoop(position, waypoints, data, ref pathTime, ref oldWayPoint,
            ref newWayPoint, ref shouldStop),
        MoverPattern.PingPong => GetPositionByTimePingPong(position, waypoints, data, ref pathTime, ref oldWayPoint,
            ref newWayPoint, ref shouldStop),
        _ => Vector3.Zero,
    };

    /// <inheritdoc cref="GetPositionByTime"/>
    public static Vector3 GetPositionByTimeLoop(Vector3 position, Vector3[] waypoints, DataDictionary data,
        ref float pathTime, ref int oldWayPoint, ref int newWayPoint, ref bool shouldStop)
    {
        float speed = (float)data["speed"]!;
        bool once = (bool)data["once"]!;
        int previous = oldWayPoint, last = waypoints.Length - 1;
        float target = speed * pathTime, sum = 0;

        if (!FindForward(waypoints, target, ref sum, out oldWayPoint, out newWayPoint))
        {
            (oldWayPoint, newWayPoint) = (last, 0);
            sum += Vector3.Distance(waypoints[0], waypoints[last]);
            shouldStop = false;
        }
        else
        {
            shouldStop = once && oldWayPoint == 0 && previous == last;
        }
        return Place(position, waypoints, speed, sum - target, oldWayPoint, newWayPoint, shouldStop ? 0 : -1, ref pathTime);
    }

    /// <inheritdoc cref="GetPositionByTime"/>
    public static Vector3 GetPositionByTimePingPong(Vector3 position, Vector3[] waypoints, DataDictionary data,
        ref float pathTime, ref int oldWayPoint, ref int newWayPoint, ref bool shouldStop)
    {
        float speed = (float)data["speed"]!;
        bool once = (bool)data["once"]!;
        int previous = oldWayPoint, last = waypoints.Length - 1, stop = -1;
        float target = speed * pathTime, sum = 0;

        if (FindForward(waypoints, target, ref sum, out oldWayPoint, out newWayPoint))
        {
            if (once && previous == 1 && oldWayPoint == 0)
                stop = 0;
        }
        else
        {
            // After the way back, the mover is at the start.
            (oldWayPoint, newWayPoint) = (1, 0);
            for (int i = last; i > 0; i--)
            {
                sum += Vector3.Distance(waypoints[i - 1], waypoints[i]);
                if (sum > target)
                {
                    (oldWayPoint, newWayPoint) = (i, i - 1);
                    break;
                }
            }
        }
        if (once && oldWayPoint == last && previous == last - 1)
            stop = last;
        shouldStop = stop >= 0;
        return Place(position, waypoints, speed, sum - target, oldWayPoint, newWayPoint, stop, ref pathTime);
    }

    /// <summary>Seconds until the path repeats.</summary>
    public static float CalcRoundTripTime(Vector3[] waypoints, MoverPattern pattern, float moveSpeed)
    {
        float length = 0;
        for (int i = 1; i < waypoints.Length; i++)
            length += Vector3.Distance(waypoints[i], waypoints[i - 1]);
        return pattern switch
        {
            MoverPattern.Loop => (length + Vector3.Distance(waypoints[0], waypoints[^1])) / moveSpeed,
            MoverPattern.PingPong => 2 * length / moveSpeed,
            _ => 0,
        };
    }

    /// <summary>
    /// Finds the segment that contains the target distance. <paramref name="sum"/> is the distance to the end of that segment.
    /// </summary>
    static bool FindForward(Vector3[] waypoints, float target, ref float sum, out int from, out int to)
    {
        for (int i = 1; i < waypoints.Length; i++)
        {
            sum += Vector3.Distance(waypoints[i], waypoints[i - 1]);
            if (sum > target)
            {
                (from, to) = (i - 1, i);
                return true;
            }
        }
        from = to = -1;
        return false;
    }

    /// <summary>Returns the point at the given distance before the end of a segment, or the waypoint to stop at.</summary>
    static Vector3 Place(Vector3 position, Vector3[] waypoints, float speed, float left, int from, int to, int stop, ref float pathTime)
    {
        float length = Vector3.Distance(waypoints[from], waypoints[to]);
        // Two waypoints can have the same position.
        float fraction = length > 0 ? Math.Clamp((length - left) / length, 0, 1) : 1;
        var point = Vector3.Lerp(waypoints[from], waypoints[to], fraction);
        if (stop < 0)
            return point;
        pathTime -= (Vector3.Distance(position, point) - Vector3.Distance(position, waypoints[stop])) / speed;
        return waypoints[stop];
    }
}

/// <summary>How a path repeats.</summary>
public enum MoverPattern
{
    Loop = 0,
    PingPong = 1,
}
