using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>An object's position, rotation and scale in the world, including the groups around it.</summary>
public readonly record struct Pose(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    public static readonly Pose Identity = new(Vector3.Zero, Quaternion.Identity, Vector3.One);

    public static Pose Of(QBWorldObject worldObject, World world)
    {
        var pose = new Pose(worldObject.Position, worldObject.Rotation, worldObject.Scale);
        for (var group = world.Find(worldObject.GroupId); group != null; group = world.Find(group.GroupId))
            pose = pose.Outside(new(group.Position, group.Rotation, group.Scale));
        return pose;
    }

    /// <summary>The reverse of <see cref="Inside"/>, for a pose that is relative to a group.</summary>
    public Pose Outside(Pose group) => new(group.Position + Vector3.Transform(Position * group.Scale, group.Rotation),
        Quaternion.Normalize(group.Rotation * Rotation), Scale * group.Scale);

    /// <summary>The same pose, relative to a group.</summary>
    public Pose Inside(Pose group)
    {
        var back = Quaternion.Inverse(group.Rotation);
        var position = Vector3.Transform(Position - group.Position, back) / group.Scale;
        return new(position, Quaternion.Normalize(back * Rotation), Scale / group.Scale);
    }
}
