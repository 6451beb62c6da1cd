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
    public static void Create(World world, Prototype model, Vector3 bottom, float height, float speed)
    {
        var group = world.CreateWhole(ObjectKinds.Of(BlueprintType.MovingPlatformGroup), world.Root.Id, bottom, _ => model);
        world.PartOf(group, "2").Position = new(0, height, 0);
        Blueprints.Settings(world.PartOf(group, "Platform").Data)!["Velocity"] = string.Create(CultureInfo.InvariantCulture, $"0 {speed} 0");
    }
}
