using System.Globalization;
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A cube model that goes there and back by itself.</summary>
public static class MovingPlatform
{
    /// <param name="start">Where its middle begins.</param>
    /// <param name="way">From there to where it turns round.</param>
    /// <param name="speed">Metres a second.</param>
    public static void Create(World world, Prototype model, Vector3 start, Vector3 way, float speed)
    {
        var group = world.CreateWhole(ObjectKinds.Of(BlueprintType.MovingPlatformGroup), world.Root.Id, start, _ => model);
        world.PartOf(group, "2").Position = way;
        Blueprints.Settings(world.PartOf(group, "Platform").Data)!["Velocity"] =
            string.Create(CultureInfo.InvariantCulture, $"0 {speed} 0");
    }
}
