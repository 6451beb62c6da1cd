/*
 * Checks the patrol paths of an OculusTerritory through positions sampled at quarters of a period.
 * AssertAt takes the path as a function of time, so all three paths share the same comparison.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class OculusTerritoryTest
{
    [Fact]
    public void Patrol_FullPeriod_StaysInRadiusAndReturns()
    {
        var ground = new OculusTerritory(Speed: 10, Radius: 10);
        Assert.Equal((18, 28), (ground.Perception, ground.Roam));
        // Moving from one end to the other and back takes as long as a circle.
        AssertAt(ground.PatrolAt, 31_415, new(10, 0, 0), new(0, 0, 0), new(-10, 0, 0));
        // A quarter of the period leads from (10, 0, 0) to (0, 0, 10), which fixes the direction
        // of the circle as well as its radius.
        AssertAt(ground.Circle, 31_415, new(10, 0, 0), new(0, 0, 10), new(-10, 0, 0));
        AssertAt(ground.BackAndForward, 20_000, new(0, 0, -10), new(0, 0, 0), new(0, 0, 10));
        // The clock has wrapped around.
        Assert.InRange(ground.PatrolAt(int.MinValue).Length(), 0, 10.001f);
    }

    static void AssertAt(Func<int, Vector3> patrol, int period, params Vector3[] positions)
    {
        // Three positions cover the first half of a period. The seven full periods before them
        // would expose a path that drifts.
        for (int i = 0; i < positions.Length; i++)
            Assert.True(Vector3.Distance(positions[i], patrol(7 * period + i * period / 4)) < 0.01f,
                $"{patrol.Method.Name} {i}: {patrol(7 * period + i * period / 4)}");
    }
}
