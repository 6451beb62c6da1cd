/*
 * Checks that the clusters into which the camera's view is divided list the lights that reach
 * them. The first test scatters lamps, picks points within their range, finds each point's cell as
 * a reader of the grid would, and looks for the lamp there. The second moves one lamp in the
 * smallest possible steps across the borders between depth slices, where rounding could lose it.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public sealed class LightClustersTest : EngineTest
{
    [Fact]
    public void LightClusters_RandomLights_ContainEachLightInReach()
    {
        const int Lamps = 60;
        // The fixed seed gives the same lamps and points in each run, so a failure can be
        // repeated.
        var random = new Random(7);
        var camera = SceneObject.Create("Camera").Add(new Camera { FieldOfView = 70, Aspect = 1.6f });
        camera.Transform.SetPose(new(5, 3, -8), Rotations.FromAngles(20, 130, 0));
        var lamps = Enumerable.Range(0, Lamps).Select(_ =>
        {
            var lamp = SceneObject.Create("Lamp").Add(new Light { Range = 1 + 15 * random.NextSingle() });
            lamp.Transform.Position = camera.Transform.ToWorld(new(Around(30), Around(20), Around(45) + 40));
            return lamp;
        }).ToArray();
        var grid = new LightClusters();
        int found = 0;
        // Twice, because the clusters are reused.
        for (int i = 0; i < 2; i++)
            grid.Build(camera.View, camera.Projection, new(camera.View * camera.Projection), float.PositiveInfinity);
        for (int i = 0; i < 20_000; i++)
        {
            var lamp = lamps[i % Lamps];
            // A random direction times a part of the range below 1, so the lamp reaches the point.
            var point = lamp.Transform.Position
                + Vectors.Normalize(new(Around(1), Around(1), Around(1))) * lamp.Range * random.NextSingle();
            var seen = camera.WorldToViewport(point);
            // Points outside the view have no cell. For the rest, X and Y are below 1, which keeps
            // row and column within the grid.
            if (seen.Z < camera.Near || seen.X is < 0 or >= 1 || seen.Y is < 0 or >= 1)
                continue;
            // Slices grow with depth, as the index follows the logarithm of the distance.
            int slice = Math.Clamp((int)(MathF.Log(seen.Z) * LightClusters.DepthScale), 0, LightClusters.Slices - 1);
            int list = grid.Lists[(slice * LightClusters.Rows + (int)(seen.Y * LightClusters.Rows)) * LightClusters.Columns
                + (int)(seen.X * LightClusters.Columns)];
            // An entry holds the start of its list above the lowest 8 bits and the length in them:
            // 0x305 means 5 numbers from position 3. The lists follow the entries of all cells.
            var numbers = grid.Lists.AsSpan(LightClusters.Columns * LightClusters.Rows * LightClusters.Slices + (list >> 8), list & 255);
            Assert.Contains(numbers.ToArray(), number => grid.Lamps[number * 2].AsVector3() == lamp.Transform.Position);
            found++;
        }
        // Without this, the test would also pass if nearly all points were skipped.
        Assert.True(found > 5000);

        // The same lights reach an object at that position.
        var place = lamps[0].Transform.Position;
        // Each lamp takes two vectors. W of the first is the inverse square of the range, so a
        // product below 1 means within reach.
        int reaching = Enumerable.Range(0, grid.LampCount).Select(lamp => grid.Lamps[lamp * 2])
            .Count(lamp => Vector3.DistanceSquared(lamp.AsVector3(), place) * lamp.W < 1);
        Assert.Equal(Math.Min(reaching, LightSet.MaxCount + 1), Math.Min(grid.Reach(new(place, 0), default).Count, LightSet.MaxCount + 1));

        float Around(float size) => (random.NextSingle() * 2 - 1) * size;
    }

    /// <summary>The logarithm is rounded, which puts some ends slightly beyond the cell in which they are found.</summary>
    [Fact]
    public void LightClusters_LightEndsBetweenCells_KeepTheLight()
    {
        var camera = SceneObject.Create("Camera").Add(new Camera { FieldOfView = 70, Aspect = 1.6f });
        var lamp = SceneObject.Create("Lamp").Add(new Light { Range = 1 });
        var grid = new LightClusters();
        for (int slice = 3; slice < LightClusters.Slices; slice++)
            foreach (int side in (int[])[-1, 1])
            {
                // The inverse of the slice formula gives the border's depth. With a range of 1,
                // the light's near or far end then lies on it.
                float place = MathF.Exp(slice / LightClusters.DepthScale) + side;
                // Starts 10 float steps below the border, and the 20 steps of the next loop lead
                // across it.
                for (int i = 0; i < 10; i++)
                    place = MathF.BitDecrement(place);
                for (int i = 0; i < 20; i++, place = MathF.BitIncrement(place))
                {
                    lamp.Transform.Position = camera.Transform.ToWorld(new(0, 0, place));
                    grid.Build(camera.View, camera.Projection, new(camera.View * camera.Projection), float.PositiveInfinity);
                    Assert.Equal(1, grid.LampCount);
                }
            }
    }
}
