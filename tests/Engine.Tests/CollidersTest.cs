/*
 * Compares the engine's ray, sphere and box queries with slower checks on individual colliders.
 * RandomScene builds the shapes, and Gap, the distance from a point to a collider, serves as the
 * reference for overlaps and casts. The scene queries write into the shared buffers hits and found
 * and return a count, so only that many entries are valid, and only until the next query. Further
 * tests cover single shapes, changes between queries and allocations.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public class CollidersTest : EngineTest
{
    /// <summary>
    /// The fixed seed gives each test the same scene on every run, so a failure can be repeated.
    /// Adding or reordering random calls changes everything that follows.
    /// </summary>
    readonly Random random = new(7);
    /// <summary>
    /// Larger than the biggest scene of 300 colliders, so no result is cut off.
    /// </summary>
    readonly RayHit[] hits = new RayHit[512];
    readonly Collider[] found = new Collider[512];

    /// <summary>
    /// A point in the cube from -size to size on each axis, not in a sphere.
    /// </summary>
    Vector3 Within(float size) => new(Spread(size), Spread(size), Spread(size));

    float Spread(float size) => (random.NextSingle() * 2 - 1) * size;

    float Between(float least, float most) => least + random.NextSingle() * (most - least);

    Quaternion Turn() => Rotations.FromAngles(Spread(180), Spread(180), Spread(180));

    // All shapes, rotated and unevenly scaled. Some are skewed, because a rotated child has a stretched parent.
    List<Collider> RandomScene(int count, float size)
    {
        var all = new List<Collider>();
        for (int i = 0; i < count; i++)
        {
            var thing = SceneObject.Create("Thing " + i);
            thing.Transform.LocalScale = new(Between(0.3f, 3), Between(0.3f, 3), Between(0.3f, 3));
            thing.Transform.SetPose(Within(size), Turn());
            // Layer, shape and nesting follow from the index, with all combinations within 45
            // objects. For i = 14 the layer is 14 % 3 = 2, the shape 14 / 3 % 3 = 1, a sphere, and
            // 14 % 5 = 4 puts it on a child.
            thing.Layer = i % 3;
            if (i % 5 == 4)
            {
                var child = SceneObject.Create("Child", thing);
                child.Transform.LocalRotation = Turn();
                // The collider goes on the child, so the child needs the layer. The one set on the
                // parent doesn't count for it.
                child.Layer = i % 3;
                thing = child;
            }
            all.Add((i / 3 % 3) switch
            {
                0 => thing.Add(new BoxCollider { Center = Within(1), Size = new(Between(0.5f, 2), Between(0.5f, 2), Between(0.5f, 2)) }),
                1 => thing.Add(new SphereCollider { Center = Within(1), Radius = Between(0.2f, 1) }),
                _ => thing.Add(new CapsuleCollider { Center = Within(1), Radius = Between(0.2f, 0.6f), Height = Between(0.5f, 3) }),
            });
        }
        return all;
    }

    /// <summary>
    /// Zero if the point is inside the shape, as the closest point is then the point itself.
    /// </summary>
    static float Gap(Collider collider, Vector3 point) => Vector3.Distance(collider.ClosestPoint(point), point);

    [Fact]
    public void Queries_RandomScene_MatchTestingEachCollider()
    {
        var all = RandomScene(300, 15);
        for (int round = 0; round < 300; round++)
        {
            // Between the queries, objects move, grow, change their layer, disappear and reappear.
            for (int i = 0; i < 5; i++)
            {
                var some = all[random.Next(all.Count)];
                // Switches the root, since the collider may be on a child. It is active in three
                // of four cases.
                some.Object.Root.SetActive(random.Next(4) > 0);
                // Every tenth round has long jumps, the others small steps, so both kinds of
                // movement are covered.
                some.Transform.Position += Within(round % 10 == 0 ? 30 : 1);
                some.Object.Layer = random.Next(3);
                if (some is BoxCollider box)
                    box.Size *= Between(0.8f, 1.25f);
            }
            var ray = new Ray(Within(20), Vector3.Normalize(Within(1)));
            float radius = Between(0.05f, 2), length = round % 7 == 0 ? float.PositiveInfinity : Between(1, 40);
            // One to seven are all the masks of layers 0 to 2 that aren't empty.
            int layers = random.Next(1, 8);
            // The shift comes before the bit test. A mask of 5, binary 101, asks for layers 0 and
            // 2.
            var asked = all.Where(c => c.IsActiveAndEnabled && (layers >> c.Object.Layer & 1) != 0).ToArray();

            // The query fills the buffer before Same runs, and the expected colliders are only
            // worked out inside Same. Each result must be compared before the next query
            // overwrites found.
            Same(asked.Where(c => Colliders.RayCast(c, ray, length, out _)), Colliders.RayCast(ray, length, layers, hits), true);
            Same(asked.Where(c => Gap(c, ray.Origin) <= radius), Colliders.OverlapSphere(ray.Origin, radius, layers, found), false);
            // Radius 0 asks which colliders contain the point.
            Same(asked.Where(c => Gap(c, ray.Origin) == 0), Colliders.OverlapSphere(ray.Origin, 0, layers, found), false);
        }
        Assert.Empty(Errors);

        // Results have no promised order, so the sorted ids are compared.
        void Same(IEnumerable<Collider> expected, int count, bool cast) =>
            Assert.Equal(expected.Select(c => c.Id).Order(), Enumerable.Range(0,
                count).Select(i => cast ? hits[i].Collider.Id : found[i].Id).Order());
    }

    [Fact]
    public void Casts_RandomScene_ReportFirstContact()
    {
        var all = RandomScene(60, 6);
        for (int round = 0; round < 400; round++)
        {
            var ray = new Ray(Within(9), Vector3.Normalize(Within(1)));
            // Every fourth round casts a ray instead of a sphere. The checks below treat it as a
            // sphere of radius 0.
            float radius = round % 4 == 0 ? 0 : Between(0.02f, 1.5f);
            const float Length = 12;
            int count = radius == 0 ? Colliders.RayCast(ray, Length, -1, hits) : Colliders.SphereCast(ray, radius, Length, -1, hits);
            foreach (var collider in all)
            {
                // Searches only the valid entries, because those after count may be left over from
                // earlier rounds.
                int place = Array.FindIndex(hits, 0, count, hit => ReferenceEquals(hit.Collider, collider));
                float start = Gap(collider, ray.Origin);
                // A collider that wasn't reported must stay out of reach along the full length.
                float met = place < 0 ? Length : hits[place].Distance;
                if (start <= radius)
                {
                    // A sphere that already touches the collider at the start reports it at
                    // distance 0. A ray that starts inside doesn't report it.
                    Assert.Equal(radius > 0, place >= 0);
                    Assert.True(place < 0 || met == 0);
                    continue;
                }
                // Walks along the path in steps of 0.1 and stops just before the reported contact.
                // Any earlier contact means the reported distance is too long.
                for (float way = 0; way < met - 0.01f; way += 0.1f)
                    Assert.True(Gap(collider, ray.At(way)) > radius - 1e-3f, $"{collider} is met before {met}, at {way}.");
                if (place < 0)
                    continue;
                var hit = hits[place];
                // At the contact, the sphere's center is exactly one radius from the surface, and
                // the reported point is on that surface.
                Assert.InRange(Gap(collider, ray.At(met)), radius - 2e-3f, radius + 2e-3f);
                Assert.InRange(Gap(collider, hit.Point), 0, 2e-3f);
                Assert.InRange(Vector3.Distance(ray.At(met), hit.Point), radius - 2e-3f, radius + 2e-3f);
                Assert.Equal(1, hit.Normal.Length(), 1e-3f);
                // The normal points against the movement, or at most at a right angle to it.
                Assert.True(Vector3.Dot(hit.Normal, ray.Direction) < 1e-3f);
            }
        }
    }

    [Fact]
    public void ClosestPoint_RandomShapes_IsClosest()
    {
        foreach (var collider in RandomScene(40, 3))
        {
            for (int i = 0; i < 20; i++)
            {
                var point = Within(6);
                float gap = Gap(collider, point);
                // Other points of the shape, found from all directions, are never closer.
                for (int j = 0; j < 20; j++)
                    Assert.True(Vector3.Distance(collider.ClosestPoint(Within(6)), point) >= gap - 1e-3f);
                // A closest point belongs to the shape, so its own gap is zero.
                Assert.InRange(Gap(collider, collider.ClosestPoint(point)), 0, 1e-3f);
                // The gap must be exactly zero for the same points which a cast of no length or
                // Touches finds in the shape.
                Assert.Equal(gap == 0, Colliders.RayCast(collider, new(point, Vector3.UnitX), 0, out _) || collider.Touches(point, 0));
            }
        }
    }

    [Fact]
    public void Queries_ColliderChanged_UseNewStateImmediately()
    {
        var parent = SceneObject.Create("Mover");
        var box = SceneObject.Create("Part", parent).Add(new BoxCollider());
        // The ray starts 5 before the center of a box of size 1, so it meets the front side after
        // 4.5.
        int Seen() => Colliders.RayCast(new(new(0, 0, -5), Vector3.UnitZ), 10, -1, hits);

        Assert.Equal(1, Seen());
        Assert.Equal(4.5f, hits[0].Distance);
        Assert.Equal(-Vector3.UnitZ, hits[0].Normal);
        // Repeated, since a stale position might only show up after the collider was moved and
        // queried before.
        for (int i = 0; i < 3; i++)
        {
            parent.Transform.Position = new(3, 0, 0);
            Assert.Equal(0, Seen());
            parent.Transform.Position = default;
            Assert.Equal(1, Seen());
        }
        // The box now covers heights from 1.5 to 2.5, and the ray passes below at 0.
        box.Center = new(0, 2, 0);
        Assert.Equal(0, Seen());
        box.Center = default;
        parent.SetActive(false);
        Assert.Equal(0, Seen());
        // An inactive collider isn't found, but still knows its bounds.
        Assert.Equal(new Bounds(default, Vector3.One), box.Bounds);
        parent.SetActive(true);
        // An invalid position must hide the collider without spoiling later queries, so a valid
        // one brings it back.
        parent.Transform.Position = new(float.NaN, 0, 0);
        Assert.Equal(0, Seen());
        parent.Transform.Position = default;
        Assert.Equal(1, Seen());
        // Both boxes reach 0.5 from their centers, so they overlap at a distance of 0.9 but not at
        // 1.1.
        Assert.Equal(1, Colliders.OverlapBox(new(new(0.9f, 0, 0), Vector3.One), -1, found));
        Assert.Equal(0, Colliders.OverlapBox(new(new(1.1f, 0, 0), Vector3.One), -1, found));
    }

    [Fact]
    public void Queries_Repeated_AllocateNothing()
    {
        var all = RandomScene(200, 8);
        void Ask()
        {
            // Moves a collider each time, so the cost of updating the scene is measured too.
            all[3].Transform.Position += new Vector3(0.5f, 0, 0);
            Colliders.RayCast(new(default, Vector3.UnitX), 20, -1, hits);
            Colliders.SphereCast(new(default, Vector3.UnitX), 1, 20, -1, hits);
            Colliders.OverlapSphere(default, 3, -1, found);
            Colliders.OverlapBox(new(default, new(4)), -1, found);
        }
        // The first rounds may allocate, for example while buffers grow. Only the second hundred
        // is measured.
        for (int i = 0; i < 100; i++)
            Ask();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            Ask();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
