using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>An object's position, rotation and scale in the world, including the groups around it.</summary>
public readonly record struct Pose(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    public static readonly Pose Identity = new(Vector3.Zero, Quaternion.Identity, Vector3.One);

    public static Pose Of(QBWorldObject worldObject, World world) =>
        new Pose(worldObject.Position, worldObject.Rotation, worldObject.Scale).OutOf(worldObject.GroupId, world);

    /// <summary>The pose in the world of something that has this pose inside a group.</summary>
    public Pose OutOf(int groupId, World world)
    {
        var pose = this;
        for (var group = world.Find(groupId); group != null; group = world.Find(group.GroupId))
        {
            pose = new(group.Position + Vector3.Transform(pose.Position * group.Scale, group.Rotation),
                Quaternion.Normalize(group.Rotation * pose.Rotation), pose.Scale * group.Scale);
        }
        return pose;
    }

    /// <summary>The same pose, relative to a group.</summary>
    public Pose Inside(Pose group)
    {
        var back = Quaternion.Inverse(group.Rotation);
        var position = Vector3.Transform(Position - group.Position, back) / group.Scale;
        return new(position, Quaternion.Normalize(back * Rotation), Scale / group.Scale);
    }
}
