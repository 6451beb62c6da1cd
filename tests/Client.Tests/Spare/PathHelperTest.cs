/*
 * Checks how a mover travels along waypoints, both its round trip time and its place at a given
 * time. The path is a triangle with sides 3, 4 and 5, and the speed is 1, so seconds equal
 * distance. Move wraps the ref parameters of PathHelper.GetPositionByTime and returns their final
 * values as a tuple.
 */
using System.Numerics;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public class PathHelperTest
{
    static readonly Vector3[] corner = [Vector3.Zero, new(3, 0, 0), new(3, 4, 0)];

    /// <summary>
    /// A loop includes the closing side, 3 + 4 + 5 = 12, while ping-pong walks the open path twice,
    /// 2 * (3 + 4) = 14. An unknown pattern yields 0 instead of throwing.
    /// </summary>
    [Theory]
    [InlineData(MoverPattern.Loop, 12)]
    [InlineData(MoverPattern.PingPong, 14)]
    [InlineData((MoverPattern)7, 0)]
    public void RoundTripTime_AnyPattern_MatchesPathLength(MoverPattern pattern, float seconds) =>
        Assert.Equal(seconds, PathHelper.CalcRoundTripTime(corner, pattern, 1));

    /// <summary>
    /// At 10 seconds the loop is 3 into the closing side, which leaves 2/5 of (3, 4), or (1.2,
    /// 1.6). Times beyond the round trip are not wrapped: 20 gives the start point for both
    /// patterns.
    /// </summary>
    [Theory]
    [InlineData(MoverPattern.Loop, 0, 0, 0, 0, 1)]
    [InlineData(MoverPattern.Loop, 3, 3, 0, 1, 2)]
    [InlineData(MoverPattern.Loop, 10, 1.2f, 1.6f, 2, 0)]
    [InlineData(MoverPattern.Loop, 20, 0, 0, 2, 0)]
    [InlineData(MoverPattern.PingPong, 5, 3, 2, 1, 2)]
    [InlineData(MoverPattern.PingPong, 7.5f, 3, 3.5f, 2, 1)]
    [InlineData(MoverPattern.PingPong, 13, 1, 0, 1, 0)]
    [InlineData(MoverPattern.PingPong, 20, 0, 0, 1, 0)]
    public void Mover_TimeOnPath_DeterminesPositionAndWaypoints(MoverPattern pattern, float time, float x, float y, int from, int to)
    {
        var (point, oldWayPoint, newWayPoint, stopped, _) = Move(pattern, false, time, -1, default);
        Assert.True((point - new Vector3(x, y, 0)).Length() < 1e-5f, $"{point}");
        Assert.Equal((from, to, false), (oldWayPoint, newWayPoint, stopped));
    }

    [Fact]
    public void Mover_MovesOnce_StopsAtEnd()
    {
        // The mover was on the closing side, 0.5 before the start, and time 1 already lies on the
        // next round, so it is held at the start.
        var (point, _, _, stopped, time) = Move(MoverPattern.Loop, true, 1, 2, new(0.3f, 0.4f, 0));
        Assert.True(stopped);
        Assert.Equal(Vector3.Zero, point);
        Assert.Equal(0.694f, time, 0.001f);

        (point, _, _, stopped, _) = Move(MoverPattern.PingPong, true, 7.5f, 1, new(3, 4, 0));
        Assert.True(stopped);
        Assert.Equal(corner[2], point);
        (point, _, _, stopped, _) = Move(MoverPattern.PingPong, true, 0.5f, 1, new(0.1f, 0, 0));
        Assert.True(stopped);
        Assert.Equal(corner[0], point);
    }

    static (Vector3 Point, int From, int To, bool Stopped, float Time) Move(MoverPattern pattern, bool once, float time,
        int previous, Vector3 position)
    {
        var data = new DataDictionary { ["pattern"] = (int)pattern, ["speed"] = 1f, ["once"] = once };
        int next = -1;
        // Starts as true so that a mover that keeps going shows the helper really clears it.
        bool stopped = true;
        var point = PathHelper.GetPositionByTime(position, corner, data, ref time, ref previous, ref next, ref stopped);
        return (point, previous, next, stopped, time);
    }
}
