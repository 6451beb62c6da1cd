/*
 * Checks the patrol paths of an OculusGround by sampling their positions over time. AssertAt
 * compares the places at each quarter of a period, so the period and the shape of the path are
 * tested together.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class OculusGroundTest
{
    [Fact]
    public void Every_patrol_keeps_to_its_radius_and_comes_back_in_time()
    {
        var ground = new OculusGround(Speed: 10, Radius: 10);
        Assert.Equal((18, 28), (ground.Perception, ground.Roam));
        // From one end to the other and back; the way around is as long.
        AssertAt(ground.PatrolAt, 31_415, new(10, 0, 0), new(0, 0, 0), new(-10, 0, 0));
        // The circle is about 62.8 long and takes 31,415. Back and forth is 40 and takes 20,000,
        // which is the same pace.
        AssertAt(ground.Circle, 31_415, new(10, 0, 0), new(0, 0, 10), new(-10, 0, 0));
        AssertAt(ground.BackAndForward, 20_000, new(0, 0, -10), new(0, 0, 0), new(0, 0, 10));
        // The clock has run over.
        Assert.InRange(ground.PatrolAt(int.MinValue).Length(), 0, 10.001f);
    }

    static void AssertAt(Func<int, Vector3> patrol, int period, params Vector3[] places)
    {
        // Starting seven periods in shows that the path repeats. Place i is expected i quarters
        // later.
        for (int i = 0; i < places.Length; i++)
            Assert.True(Vector3.Distance(places[i], patrol(7 * period + i * period / 4)) < 0.01f,
                $"{patrol.Method.Name} {i}: {patrol(7 * period + i * period / 4)}");
    }
}
