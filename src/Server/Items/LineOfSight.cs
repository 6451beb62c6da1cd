using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Computes whether players can see each other. The terrain blocks the view, and so does everything built that never moves. Doors, lifts
/// and objects that can be hidden don't, because they may have been open at the moment that counts.
/// </summary>
/// <param name="time">The room's time, in ms.</param>
/// <param name="isBuilt">Whether players can build here while others shoot.</param>
sealed class LineOfSight(World world, Func<int> time, bool isBuilt)
{
    /// <summary>In meters, from a player's feet: the eyes, and the points that others can see.</summary>
    const float Eyes = 1.7f, Middle = 1.1f, Knees = 0.5f, Shoulder = 0.5f;

    /// <summary>
    /// In meters, from the feet of drivers, giants and players with a sword. Their camera follows them, and the crosshair's line passes at
    /// this height.
    /// </summary>
    const float Above = 4.2f;

    /// <summary>
    /// In meters. Thinner walls don't block the view, because a player who looks around an edge isn't exactly where the server assumes.
    /// </summary>
    const float MinThickness = 0.2f;

    /// <summary>In ms. How long walls are cached where they can change.</summary>
    const int CacheDuration = 5000;

    /// <summary>
    /// How many cells are checked for a shot, which takes a few milliseconds. Usually there are some hundred between two players. Where
    /// somebody has built more, nothing blocks the view.
    /// </summary>
    const int MaxCells = 100_000;

    readonly Dictionary<WorldObjectNode, Wall> walls = [];
    int? builtAt;

    /// <summary>Whether the shooter can see the target, from any of the positions where they may have been.</summary>
    /// <param name="shooter">The positions of the shooter's feet.</param>
    /// <param name="isAbove">Whether the shooter's camera is above them.</param>
    /// <param name="size">The size that the target may have, as a multiple of the usual one.</param>
    public bool IsFree(IReadOnlyList<Vector3> shooter, IReadOnlyList<Vector3> target, float range, bool isAbove = false, float size = 1)
    {
        FindWalls();
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var place in shooter.Concat(target))
            (low, high) = (Vector3.Min(low, place - new Vector3(Above)), Vector3.Max(high, place + new Vector3(Above)));
        var near = walls.Values.Where(wall => wall.IsWithin(low, high)).ToList();
        int left = MaxCells;
        foreach (var feet in shooter)
        {
            Vector3 eye = feet + new Vector3(0, Eyes, 0), above = feet + new Vector3(0, Above, 0);
            // Below a ceiling, the camera stays lower.
            bool seesMore = isAbove && IsClear(near, eye, above, ref left);
            foreach (var place in target)
                if (Vector3.Distance(feet, place) <= range
                    && (IsFree(near, eye, place, size, ref left) || seesMore && IsFree(near, above, place, size, ref left)))
                    return true;
        }
        return false;
    }

    /// <summary>Whether the terrain, or something built that never moves, leaves no room for a player to stand.</summary>
    /// <param name="feet">Their position. The body can be pushed out of anything below its middle.</param>
    public bool IsBlocked(Vector3 feet)
    {
        const float Center = 1, Height = 2;
        FindWalls();
        int left = MaxCells;
        return !IsClear([.. walls.Values], feet + new Vector3(0, Center, 0), feet + new Vector3(0, Height, 0), ref left);
    }

    /// <summary>Removes an object that no longer exists.</summary>
    public void Forget(WorldObjectNode gone) => walls.Remove(gone);

    static bool IsFree(List<Wall> walls, Vector3 eye, Vector3 target, float size, ref int left)
    {
        var way = target - eye + new Vector3(0.001f, 0, 0);
        var aside = Vector3.Cross(Vector3.Normalize(way with { Y = 0 }), Vector3.UnitY) * Shoulder;
        // The target may have its usual size again.
        foreach (float scale in size == 1 ? (ReadOnlySpan<float>)[1] : [1, size])
            foreach (float height in (ReadOnlySpan<float>)[Eyes, Middle, Knees])
                foreach (float side in (ReadOnlySpan<float>)[0, -1, 1])
                    if (IsClear(walls, eye, target + scale * (new Vector3(0, height, 0) + side * aside), ref left))
                        return true;
        return false;
    }

    static bool IsClear(List<Wall> walls, Vector3 from, Vector3 to, ref int left)
    {
        foreach (var wall in walls)
            if (!wall.LetsThrough(from, to, ref left))
                return false;
        return true;
    }

    void FindWalls()
    {
        if (builtAt is { } built && (!isBuilt || time() - built < CacheDuration))
            return;
        builtAt = time();
        walls.Clear();
        var hidden = world.ObjectLinks.Values.Select(link => link.ObjectWOID).ToHashSet();
        foreach (var model in world.Objects)
        {
            if (model.WorldObjectType is not (WorldObjectType.CubeModel or WorldObjectType.CubeModelPrototypeTerrain)
                || world.PrototypeOf(model) is not { CubeCount: > 0 } cubes)
                continue;
            if (world.SelfAndAncestors(model).All(part => part == model || part.WorldObjectType == WorldObjectType.Group)
                && !world.SelfAndAncestors(model).Any(part => hidden.Contains(part.Id)))
                walls.Add(model, new(cubes, Pose.Of(model, world),
                    model.WorldObjectType == WorldObjectType.CubeModelPrototypeTerrain ? world.Terrain : null));
        }
    }

    /// <summary>The cubes of an object that can block the view.</summary>
    sealed class Wall
    {
        readonly Prototype cubes;
        readonly Pose pose;
        readonly TerrainLog? terrain;

        /// <summary>The box around the cubes, in cells and in the world.</summary>
        readonly Vector3 low, high, lowest = new(float.MaxValue), highest = new(float.MinValue);

        /// <param name="terrain">The damage to it during play, if this is the terrain.</param>
        public Wall(Prototype cubes, Pose pose, TerrainLog? terrain)
        {
            (this.cubes, this.pose, this.terrain) = (cubes, pose, terrain);
            (low, high) = cubes.Bounds;
            for (int corner = 0; corner < 8; corner++)
            {
                var cell = new Vector3((corner & 1) == 0 ? low.X : high.X, (corner & 2) == 0 ? low.Y : high.Y,
                    (corner & 4) == 0 ? low.Z : high.Z);
                var place = pose.Position + Vector3.Transform(cell * pose.Scale, pose.Rotation);
                (lowest, highest) = (Vector3.Min(lowest, place), Vector3.Max(highest, place));
            }
        }

        /// <summary>Whether any part of it is inside a box.</summary>
        public bool IsWithin(Vector3 low, Vector3 high) => Vector3.Min(lowest, high) == lowest && Vector3.Max(highest, low) == highest;

        /// <summary>Whether a line passes through. Checks it cell by cell.</summary>
        /// <param name="left">How many cells may still be checked.</param>
        public bool LetsThrough(Vector3 from, Vector3 to, ref int left)
        {
            var (start, end) = (ToCells(from), ToCells(to));
            if (left-- <= 0 || !Meets(start, end, out float at, out float last))
                return true;
            var way = end - start;
            var first = start + way * at;
            int x = (int)MathF.Round(first.X), y = (int)MathF.Round(first.Y), z = (int)MathF.Round(first.Z);
            float length = Vector3.Distance(from, to), solid = 0;
            while (at < last && left-- > 0)
            {
                float beyondX = Leaves(x, start.X, way.X), beyondY = Leaves(y, start.Y, way.Y), beyondZ = Leaves(z, start.Z, way.Z);
                float next = MathF.Min(last, MathF.Min(beyondX, MathF.Min(beyondY, beyondZ)));
                solid = IsSolid(new(x, y, z)) ? solid + MathF.Max(0, next - at) * length : 0;
                if (solid > MinThickness)
                    return false;
                at = next;
                if (next == beyondX)
                    x += MathF.Sign(way.X);
                else if (next == beyondY)
                    y += MathF.Sign(way.Y);
                else
                    z += MathF.Sign(way.Z);
            }
            return true;

            // The fraction of the line at which it leaves a cell along an axis.
            static float Leaves(int cell, float start, float way) =>
                way == 0 ? float.PositiveInfinity : (cell + MathF.Sign(way) * 0.5f - start) / way;
        }

        bool IsSolid(IntVector cell) => cubes[cell] is { IsEmpty: false, IsFull: true } && terrain?.IsBroken(cell) != true;

        Vector3 ToCells(Vector3 place) => Vector3.Transform(place - pose.Position, Quaternion.Inverse(pose.Rotation)) / pose.Scale;

        /// <summary>Where a line enters and leaves the box around the cubes, as fractions of the line.</summary>
        bool Meets(Vector3 from, Vector3 to, out float first, out float last)
        {
            (first, last) = (0, 1);
            for (int axis = 0; axis < 3; axis++)
            {
                float way = to[axis] - from[axis], near = low[axis] - from[axis], far = high[axis] - from[axis];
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
