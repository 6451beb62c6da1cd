/*
 * Checks casts against cube models by comparing them with a second way to get the same answer: an
 * overlap check moved along the path in small steps. The random tests build one rotated model of
 * scattered cubes, skip starts that already overlap, then demand free space before the reported
 * hit and contact at it. A fixed row of cubes covers a ray that starts inside a cube. The random
 * seeds are constant, so the index in a failure message leads back to the same cast.
 */
using System.Numerics;
using Pavuro.Client.Physics;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Physics;

public class CollisionDetectionTest
{
    const int Everything = Colliders.AllLayers;

    /// <summary>Checks that a cast hits cubes where small steps first find an overlap.</summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0, 37, 0)]
    [InlineData(25, 40, 10)]
    public void EllipsoidCast_RandomCubes_MatchesSmallSteps(float pitch, float yaw, float roll)
    {
        using var place = new CubePlace();
        var random = new Random(3);
        var model = Rubble(place, random, Rotations.FromAngles(pitch, yaw, roll));
        int met = 0;
        for (int i = 0; i < 1500; i++)
        {
            var radius = i % 3 == 0 ? new(0.02f) : i % 3 == 1 ? new Vector3(0.45f, 0.95f, 0.45f) : new(0.3f);
            var (start, direction) = (Somewhere(random), Towards(random));
            // A start inside a cube has no free way to compare.
            if (Overlaps(start, radius))
                continue;
            float length = random.NextSingle() * 8;
            bool isHit = CollisionDetection.QBElipsoidCast(new(start, direction), radius, length, out var hit, null, Everything);
            float free = isHit ? hit.Distance : length;
            // Stops 0.003 short of the hit, because at the hit itself the shape touches the cube
            // and rounding could decide either way.
            for (float way = 0; way < free - 0.003f; way += 0.05f)
                Assert.False(Overlaps(start + direction * way, radius), $"{i}: {way} of {free}");
            // The steps of 0.05 can end well before the hit, so the end of the free way is checked
            // separately.
            Assert.False(Overlaps(start + direction * (free - 0.002f), radius), $"{i}: end of {free}");
            if (!isHit)
                continue;
            met++;
            Assert.False(model.PrototypeCubeModel[hit.CubePos].IsEmpty);
            // Dividing the offset from the shape's centre by its radii turns the ellipsoid into a
            // unit sphere, so a contact point on its surface has length 1.
            var touched = (hit.Point - start - direction * hit.Distance) / radius;
            Assert.Equal(1, touched.Length(), 0.005f);
            // There is no room any further in that direction.
            var into = Vector3.Normalize(hit.Point - start - direction * hit.Distance);
            Assert.True(Overlaps(start + direction * hit.Distance + into * 0.02f, radius), $"{i}: nothing met");
        }
        // Without a minimum, casts that miss everything would skip the contact checks and still
        // pass.
        Assert.True(met > 300);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(25, 40, 10)]
    public void RayCast_RandomCubes_FindsFirstCube(float pitch, float yaw, float roll)
    {
        using var place = new CubePlace();
        var random = new Random(4);
        var model = Rubble(place, random, Rotations.FromAngles(pitch, yaw, roll));
        // With uneven scale on top of the rotation, a normal from the model's space needs more
        // than rotating to have length 1 in the world.
        model.SceneObject.Transform.LocalScale = new(1.3f, 0.8f, 1.1f);
        var point = new Vector3(0.0003f);
        int seen = 0;
        for (int i = 0; i < 1500; i++)
        {
            var (start, direction) = (Somewhere(random), Towards(random));
            if (Overlaps(start, point))
                continue;
            bool isHit = CollisionDetection.QBHit(new(start, direction), out var hit, 12, null, Everything);
            float free = isHit ? hit.Distance : 12;
            // Small steps that find a cube earlier may only have touched an edge.
            for (float way = 0; way < free - 0.03f; way += 0.05f)
                Assert.False(Overlaps(start + direction * way, point) && Overlaps(start + direction * (way + 0.02f), point),
                    $"{i}: {way} of {free}");
            if (!isHit)
                continue;
            seen++;
            Assert.True(Overlaps(hit.Point, point));
            Assert.True(Vector3.Dot(hit.Normal, direction) < 0);
            Assert.Equal(1, hit.Normal.Length(), 0.001f);
            // The place holds one model, so collecting all hits gives one entry, however many of
            // its cubes lie along the ray.
            Assert.Equal(hit.Point, Assert.Single(CollisionDetection.QBHitAll(new(start, direction), 12, null, Everything)).Point);
            Assert.False(CollisionDetection.QBHit(new(start, direction), out _, 12, [model.Id], Everything));
            Assert.False(CollisionDetection.QBHit(new(start, direction), out _, hit.Distance - 0.01f, null, Everything));
        }
        Assert.True(seen > 300);
    }

    [Fact]
    public void RayCast_StartsInsideCube_IgnoresItAndHiddenFaces()
    {
        using var place = new CubePlace();
        var row = place.Prototype(1);
        for (int x = 0; x < 6; x++)
            if (x != 3)
                row.AddCube(new(x, 0, 0), new(new CubeCell(21)));
        place.Add(row);
        // The cubes are centred on whole numbers, so the row is solid up to 2.5 and begins again
        // at 3.5. The first exposed face ahead is the left one of cube 4, at 3.5 - 0.1 = 3.4.
        Assert.True(CollisionDetection.QBHit(new(new(0.1f, 0, 0), Vector3.UnitX), out var hit, float.PositiveInfinity, null, Everything));
        Assert.Equal(new IntVector(4, 0, 0), hit.CubePos);
        Assert.Equal(Face.Left, hit.Face);
        Assert.Equal(3.4f, hit.Distance, 0.0001f);
    }

    static OfflineCubeModel Rubble(CubePlace place, Random random, Quaternion rotation)
    {
        var model = place.Add(1.3f, (cell, grid) =>
        {
            if (random.Next(5) == 0)
                grid(cell, CubePlace.Cut(random));
        });
        model.SceneObject.Transform.SetPose(new(3, -2, 5), rotation);
        return model;
    }

    /// <summary>
    /// The box of 14 units is centred on (3, -2, 5), where Rubble puts its model, so starts lie in
    /// and around the cubes.
    /// </summary>
    static Vector3 Somewhere(Random random) =>
        new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 14 - new Vector3(4, 9, 2);

    static Vector3 Towards(Random random) =>
        Vector3.Normalize(new(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f));

    static bool Overlaps(Vector3 position, Vector3 radius) =>
        QBElipsoidOverlapCheck.ElipsoidOverlapCheckBool(radius, position, Quaternion.Identity, Everything, null);
}
