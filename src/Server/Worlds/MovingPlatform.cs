using System.Globalization;
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A cube model that goes up and down by itself.</summary>
public static class MovingPlatform
{
    /// <param name="bottom">Where its middle begins.</param>
    /// <param name="height">How far it rises.</param>
    /// <param name="speed">Metres a second.</param>
    public static void Create(World world, QBPrototype model, Vector3 bottom, float height, float speed)
    {
        var group = world.Create(WorldObjectType.Blueprint, world.Root.Id, bottom);
        var platform = world.Create(WorldObjectType.Blueprint, group.Id, Vector3.Zero);
        var cubes = world.CreateModel(WorldObjectType.CubeModel, platform.Id, Vector3.Zero, model);
        var lower = world.Create(WorldObjectType.MovingPlatformNode, group.Id, Vector3.Zero);
        var upper = world.Create(WorldObjectType.MovingPlatformNode, group.Id, new(0, height, 0));
        platform.Data = Blueprints.Data(BlueprintType.MovingPlatform, new() { { "movable", cubes.Id } },
            ("Velocity", string.Create(CultureInfo.InvariantCulture, $"0 {speed} 0")));
        group.Data = Blueprints.Data(BlueprintType.MovingPlatformGroup, new() { { "Platform", platform.Id }, { "1", lower.Id }, { "2", upper.Id } });
    }
}
