using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// What players can see of each other: the ground is in their way, and whatever was built and never moves. Doors, lifts and what switches
/// hide may have been open in the moment that counts.
/// </summary>
sealed class Sight(World world, Func<int> time)
{
    // From somebody's feet: his eyes, and what can be seen of him.
    const float Eyes = 1.7f, Middle = 1.1f, Knees = 0.5f, Shoulder = 0.5f;

    /// <summary>Whoever looks past an edge isn't where the server thinks he is, but nearly.</summary>
    const float ThinnestWall = 0.2f;

    /// <summary>So finely ways through cubes are looked at: in units, or as a share of the cube.</summary>
    const float LongestStep = 0.5f, LargestShare = 0.25f;

    /// <summary>Builders may change walls while others shoot.</summary>
    const int WallsLast = 5000;

    readonly List<Wall> walls = [];
    int builtAt;

    /// <param name="shooter">Where his feet are.</param>
    public bool IsFree(Vector3 shooter, Vector3 target)
    {
        FindWalls();
        var eye = shooter + new Vector3(0, Eyes, 0);
        var aside = Vector3.Cross(Vector3.Normalize(target - shooter + new Vector3(0.001f, 0, 0)), Vector3.UnitY) * Shoulder;
        var between = walls.FindAll(wall => wall.IsNear(eye, target));
        foreach (float height in (ReadOnlySpan<float>)[Eyes, Middle, Knees])
            foreach (float side in (ReadOnlySpan<float>)[0, -1, 1])
            {
                var place = target + new Vector3(0, height, 0) + side * aside;
                if (between.TrueForAll(wall => wall.LetsThrough(eye, place)))
                    return true;
            }
        return false;
    }

    /// <summary>Something goes from the world.</summary>
    public void Forget(WorldObjectNode gone) => walls.RemoveAll(wall => wall.Model == gone);

    void FindWalls()
    {
        if (walls.Count > 0 && time() - builtAt < WallsLast)
            return;
        builtAt = time();
        walls.Clear();
        var hidden = world.ObjectLinks.Values.Select(link => link.ObjectWOID).ToHashSet();
        foreach (var model in world.Objects)
        {
            if (model.WorldObjectType is not (WorldObjectType.CubeModel or WorldObjectType.CubeModelPrototypeTerrain) || world.PrototypeOf(model) is not { CubeCount: > 0 } cubes)
                continue;
            if (world.WithGroups(model).All(part => part == model || part.WorldObjectType == WorldObjectType.Group) && !world.WithGroups(model).Any(part => hidden.Contains(part.Id)))
                walls.Add(new(model, cubes, Pose.Of(model, world), model.WorldObjectType == WorldObjectType.CubeModelPrototypeTerrain ? world.Terrain : null));
        }
    }

    /// <summary>Cubes that stand somewhere.</summary>
    sealed class Wall
    {
        readonly Prototype cubes;
        readonly Pose pose;
        readonly TerrainLog? terrain;
        readonly Vector3 low = new(float.MaxValue), high = new(float.MinValue);

        /// <param name="terrain">What has happened to it during play, if it is the ground.</param>
        public Wall(WorldObjectNode model, Prototype cubes, Pose pose, TerrainLog? terrain)
        {
            (Model, this.cubes, this.pose, this.terrain) = (model, cubes, pose, terrain);
            foreach (var row in new CubeRowReader(cubes.Rows))
            {
                var start = new Vector3(row.Start.X, row.Start.Y, row.Start.Z);
                low = Vector3.Min(low, start - new Vector3(0.5f));
                high = Vector3.Max(high, start + new Vector3(row.Length - 0.5f, 0.5f, 0.5f));
            }
        }

        public WorldObjectNode Model { get; }

        /// <summary>It may come between two players.</summary>
        public bool IsNear(Vector3 from, Vector3 to) => Meets(ToCells(from), ToCells(to), 2 * Eyes / pose.Scale.X, out _, out _);

        public bool LetsThrough(Vector3 from, Vector3 to)
        {
            var (start, end) = (ToCells(from), ToCells(to));
            if (!Meets(start, end, 0, out float first, out float last))
                return true;
            float length = MathF.Min(LongestStep, LargestShare * pose.Scale.X), step = length / Vector3.Distance(from, to), solid = 0;
            for (float at = first + step / 2; at < last; at += step)
            {
                var place = Vector3.Lerp(start, end, at);
                var cell = new IntVector(MathF.Round(place.X), MathF.Round(place.Y), MathF.Round(place.Z));
                solid = cubes[cell] is { IsEmpty: false, IsFull: true } && terrain?.IsBroken(cell) != true ? solid + length : 0;
                if (solid > ThinnestWall)
                    return false;
            }
            return true;
        }

        Vector3 ToCells(Vector3 place) => Vector3.Transform(place - pose.Position, Quaternion.Inverse(pose.Rotation)) / pose.Scale;

        /// <summary>Where a way enters the box around the cubes and where it leaves it, as shares of the way.</summary>
        bool Meets(Vector3 from, Vector3 to, float margin, out float first, out float last)
        {
            (first, last) = (0, 1);
            for (int axis = 0; axis < 3; axis++)
            {
                float way = to[axis] - from[axis], near = low[axis] - margin - from[axis], far = high[axis] + margin - from[axis];
                if (MathF.Abs(way) < 1e-6f)
                {
                    if (near > 0 || far < 0)
                        return false;
                    continue;
                }
                (near, far) = way > 0 ? (near / way, far / way) : (far / way, near / way);
                (first, last) = (MathF.Max(first, near), MathF.Min(last, far));
            }
            return first < last;
        }
    }
}
