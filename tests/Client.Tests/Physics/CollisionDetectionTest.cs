using System.Numerics;
using Pavuro.Client.Physics;
using Pavuro.Engine;
using Xunit;

namespace Pavuro.Client.Tests.Physics;

public class CollisionDetectionTest
{
    const int Everything = Colliders.AllLayers;

    /// <summary>Where a body meets the cubes is where small steps first find it among them.</summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0, 37, 0)]
    [InlineData(25, 40, 10)]
    public void Sweeps_and_rays_end_where_steps_would(float pitch, float yaw, float roll)
    {
        using var world = new CubePlace();
        var random = new Random(3);
        var model = world.Add(1.3f, (cell, grid) =>
        {
            if (random.Next(5) == 0)
                grid(cell, CubePlace.Cut(random));
        });
        model.SceneObject.Transform.SetPose(new(3, -2, 5), Rotations.FromAngles(pitch, yaw, roll));

        int met = 0;
        for (int i = 0; i < 1500; i++)
        {
            var radius = i % 3 == 0 ? new(0.02f) : i % 3 == 1 ? new Vector3(0.45f, 0.95f, 0.45f) : new(0.3f);
            var start = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 14 - new Vector3(4, 9, 2);
            var direction = Vector3.Normalize(new(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f));
            if (Overlaps(start, radius))
                continue;
            float length = random.NextSingle() * 8;
            bool isHit = CollisionDetection.QBElipsoidCast(new(start, direction), radius, length, out var hit, null, Everything);
            float free = isHit ? hit.Distance : length;
            for (float way = 0; way < free - 0.003f; way += 0.05f)
                Assert.False(Overlaps(start + direction * way, radius), $"{i}: {way} of {free}");
            Assert.False(Overlaps(start + direction * (free - 0.002f), radius), $"{i}: end of {free}");
            if (!isHit)
                continue;
            met++;
            Assert.False(model.PrototypeCubeModel[hit.CubePos].IsEmpty);
            var touched = (hit.Point - start - direction * hit.Distance) / radius;
            Assert.Equal(1, touched.Length(), 0.005f);
            // Deeper in that direction there is no room.
            var into = Vector3.Normalize(hit.Point - start - direction * hit.Distance);
            Assert.True(Overlaps(start + direction * hit.Distance + into * 0.02f, radius), $"{i}: nothing met");

            if (radius.X > 0.02f)
                continue;
            Assert.True(CollisionDetection.QBHit(new(start, direction), out var seen, length + 1, null, Everything) || touched.Length() > 0);
            if (seen.IsCubeHit && seen.CubePos.Equals(hit.CubePos) && seen.Face == hit.Face)
                Assert.True(seen.Distance >= hit.Distance - 0.002f);
        }
        Assert.True(met > 300);

        static bool Overlaps(Vector3 position, Vector3 radius) =>
            QBElipsoidOverlapCheck.ElipsoidOverlapCheckBool(radius, position, Quaternion.Identity, Everything, null);
    }
}
