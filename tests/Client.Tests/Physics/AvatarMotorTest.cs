using System.Numerics;
using Pavuro.Client.Cubes;
using Pavuro.Client.Physics;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;
using Xunit;

namespace Pavuro.Client.Tests.Physics;

public class AvatarMotorTest
{
    /// <summary>Runs, jumps and falls all over a hilly land with caves, towers, ice and cut cubes.</summary>
    [Fact]
    public void Nobody_falls_through_the_world_or_ends_within_it()
    {
        using var place = new CubePlace();
        var terrain = new RollingTerrain(size: 96);
        const float Scale = 4;
        place.Add(place.Prototype(Scale, terrain.Data()));
        var random = new Random(5);
        using var walker = new Walker(default);
        int minutes = int.Parse(Environment.GetEnvironmentVariable("WALK_MINUTES") ?? "10");
        for (int minute = 0; minute < minutes; minute++)
        {
            float x = random.Next(-160, 160), z = random.Next(-160, 160);
            walker.Feet = new(x, terrain.HeightAt(x / Scale, z / Scale) * Scale + 25, z);
            for (int i = 0; i < 60 * 50; i++)
            {
                if (random.Next(40) == 0)
                {
                    float angle = random.NextSingle() * MathF.Tau;
                    walker.Direction = random.Next(8) == 0 ? default : new(MathF.Sin(angle), 0, MathF.Cos(angle));
                }
                walker.Jump = random.Next(30) == 0 || walker.Jump && random.Next(10) != 0;
                var before = walker.Feet;
                walker.Step();
                var feet = walker.Feet;
                if (MathF.Max(MathF.Abs(feet.X), MathF.Abs(feet.Z)) > 185)
                {
                    walker.Feet = new(0, terrain.HeightAt(0, 0) * Scale + 25, 0);
                    continue;
                }
                Assert.True(feet.Y > 5, $"{minute}:{i} fell through at {before}");
                Assert.False(walker.Motor.Controller.CheckOverLap(), $"{minute}:{i} is in the ground at {feet}, before at {before}");
            }
        }
    }
}
