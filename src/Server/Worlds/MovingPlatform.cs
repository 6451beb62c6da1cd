using System.Globalization;
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A cube model that moves back and forth by itself.</summary>
public static class MovingPlatform
{
    /// <param name="start">Initial position of its center.</param>
    /// <param name="way">Path from there to the turning point.</param>
    /// <param name="speed">In meters per second.</param>
    public static void Create(World world, Prototype model, Vector3 start, Vector3 way, float speed)
    {
        var group = world.CreateWithParts(ObjectKinds.Of(BlueprintType.MovingPlatformGroup), world.Root.Id, start, _ => model);
        world.PartOf(group, "2").Position = way;
        Blueprints.Settings(world.PartOf(group, "Platform").Data)!["Velocity"] =
            string.Create(CultureInfo.InvariantCulture, $"0 {speed} 0");
    }
}
