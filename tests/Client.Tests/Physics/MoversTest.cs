/*
 * Checks how moving cube models carry, push and squeeze an avatar. Each test builds plates and
 * walls from cubes, and Move gives a model its motion and registers it in the movers that the
 * walker also receives. Ride then advances the loop in fixed steps, with the walker stepping
 * along, before positions are compared. Cubes are one unit wide and centred on whole numbers, so a
 * plate's surface is at height 0.5 and walkers start just above it at about 0.6.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.World;
using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Physics;

public sealed class MoversTest : IDisposable
{
    /// <summary>
    /// The test framework creates a new instance for each test case, so models and registered
    /// movers aren't shared between cases.
    /// </summary>
    readonly CubePlace place = new();
    readonly Movers movers = new();

    public void Dispose() => place.Dispose();

    [Theory]
    [InlineData(0, 8, 0, 0)]
    [InlineData(15, 0, 0, 0)]
    [InlineData(0, 0, 0, 70)]
    [InlineData(6, 4, 3, 40)]
    public void MovingPlatform_AvatarStandsOnIt_CarriesIt(float x, float y, float z, float turn)
    {
        var platform = Move(Plate(4, 1), Vector3.Zero, new() { Way = new(x, y, z), Seconds = 6, Turn = turn });
        using var walker = new Walker(new(2.2f, 0.6f, -1), new() { Movers = movers });
        // Lets the avatar drop onto the plate and settle before its spot is measured.
        Ride(walker, 0.5f);
        // In the platform's own space a carried avatar keeps its spot, however the platform moves
        // or turns.
        var spot = platform.Transform.ToLocal(walker.Feet);
        for (int i = 0; i < 12; i++)
        {
            Ride(walker, 1);
            Assert.True(Vector3.Distance(spot, platform.Transform.ToLocal(walker.Feet)) < 0.05f,
                $"{spot} became {platform.Transform.ToLocal(walker.Feet)}");
            Assert.True(walker.Motor.Grounded);
        }
    }

    [Theory]
    [InlineData(20, true)]
    [InlineData(32, false)]
    public void MovingPlatform_Tilted_CarriesOnlyUpToLimit(float degrees, bool carries)
    {
        var lean = SceneObject.Create("Lean");
        lean.Transform.Rotation = Rotations.FromAngles(degrees, 0, 0);
        var platform = Move(Plate(6, 1), Vector3.Zero, new() { Way = new(8, 0, 0), Seconds = 4 }, lean);
        using var walker = new Walker(new(0, 0.8f, 0), new() { Movers = movers });
        Ride(walker, 0.3f);
        var (spot, before) = (walker.Feet.X, platform.Transform.Position.X);
        Ride(walker, 1);
        float way = platform.Transform.Position.X - before;
        // The platform must have moved much further than the tolerance of 0.3, or being carried
        // and staying behind would look the same.
        Assert.True(MathF.Abs(way) > 2);
        Assert.Equal(carries ? way : 0, walker.Feet.X - spot, 0.3f);
    }

    [Fact]
    public void MovingPlatform_OnAnotherPlatform_CarriesAvatar()
    {
        var table = Move(Plate(8, 1), Vector3.Zero, new() { Turn = 50 });
        // The table's top is at 0.5 and the car's underside at 1.01 - 0.5 = 0.51, so the two don't
        // touch. The car moves within the turning table's space, so the avatar has to follow both
        // motions.
        var car = Move(Plate(2, 1), new(-3, 1.01f, 0), new() { Way = new(5, 0, 0), Seconds = 4 }, table);
        using var walker = new Walker(car.Transform.Position + new Vector3(0.5f, 0.6f, 0.5f), new() { Movers = movers });
        Ride(walker, 0.5f);
        var spot = car.Transform.ToLocal(walker.Feet);
        Ride(walker, 10);
        Assert.True(Vector3.Distance(spot, car.Transform.ToLocal(walker.Feet)) < 0.1f,
            $"{spot} became {car.Transform.ToLocal(walker.Feet)}");
    }

    [Fact]
    public void MovingWall_HitsAvatar_PushesOrCrushes()
    {
        place.Add(Plate(20, 1));
        Move(Wall(3, front: -3, back: 0), Vector3.Zero, new() { Way = new(0, 0, 10), Seconds = 10 });
        using var walker = new Walker(new(0, 0.6f, 2), new() { Movers = movers });
        Ride(walker, 5);
        // The wall's leading face starts at 0.5 and has moved 10 units after half of its 10
        // seconds, so it is at 10.5 with the avatar pushed along in front.
        Assert.InRange(walker.Feet.Z, 10.4f, 11.2f);
        Assert.False(walker.Motor.IsStuck());
        Assert.False(walker.Motor.Controller.CheckOverLap());

        // Now with a wall behind the avatar, and no room between the two walls for some seconds.
        Ride(walker, 2);
        // The fixed wall's near face is at 9.5, which puts the avatar between it and the moving
        // wall.
        walker.Feet = new(0, 0.6f, 8.8f);
        place.Add(Wall(6, front: 10, back: 10));
        bool wasStuck = false;
        // The moving wall comes out again about 15 seconds after the start and reaches 10.5,
        // beyond the fixed face at 9.5. Being stuck is temporary, so it is looked for after every
        // step instead of at the end.
        Ride(walker, 9.5f, () => wasStuck |= walker.Motor.IsStuck());
        Assert.True(wasStuck);
        // When the wall moves back, the avatar is free again.
        Ride(walker, 3);
        walker.Direction = Vector3.UnitX;
        float before = walker.Feet.X;
        Ride(walker, 1);
        Assert.True(walker.Feet.X > before + 5);
    }

    /// <summary>
    /// A thin wall that passes the avatar before crushing it leaves it on the other side, but never beyond the wall behind it.
    /// </summary>
    [Theory]
    [InlineData(1, 4)]
    [InlineData(1, 12)]
    [InlineData(2, 4)]
    public void ThinMovingWall_SqueezesAvatar_PassesOverIt(int thickness, float seconds)
    {
        place.Add(Plate(20, 1));
        Move(Wall(6, front: 0, back: thickness - 1), Vector3.Zero, new() { Way = new(0, 0, 12), Seconds = seconds });
        place.Add(Wall(6, front: 4, back: 4));
        using var walker = new Walker(new(0, 0.6f, 2), new() { Movers = movers });
        // Half of the time covers the whole way out, 12 units, which takes the moving wall past
        // both the avatar and the fixed wall.
        Ride(walker, seconds / 2, () => Assert.False(walker.Motor.IsStuck()));
        // The fixed wall's near face is at 3.5, so the upper limit keeps the avatar's centre at
        // least 0.44 in front of it.
        Assert.InRange(walker.Feet.Z, 2, 3.06f);
        Assert.False(walker.Motor.Controller.CheckOverLap());
    }

    /// <summary>Players on a lift that doesn't stop below the roof were pushed almost a meter into it.</summary>
    [Fact]
    public void Lift_PressesAvatarAgainstRoof_NeverPushesItIntoRoof()
    {
        const float Roof = 4;
        place.AddBlock(new(-9, Roof, -9), new(9, Roof + 2, 9));
        // The lift's surface rises from 0.5 to 4.5, above the roof's underside at 4, so the room
        // for the avatar shrinks to nothing.
        Move(Plate(8, 1), Vector3.Zero, new() { Way = new(0, 4, 0), Seconds = 8 });
        using var walker = new Walker(new(-4, 0.6f, 0.1f), new() { Movers = movers }) { Direction = Vector3.UnitX };
        float highest = 0;
        Ride(walker, 4, () => highest = MathF.Max(highest, walker.Feet.Y + AvatarMotor.Height));
        // Tests both directions: the head has to reach the roof, and may not go more than 0.1 into
        // it.
        Assert.Equal(Roof, highest, 0.1f);
    }

    [Fact]
    public void Jump_FromMovingPlatform_KeepsPlatformSpeed()
    {
        Move(Plate(6, 1), Vector3.Zero, new() { Way = new(30, 0, 0), Seconds = 10 });
        using var walker = new Walker(new(0, 0.6f, 0), new() { Movers = movers });
        Ride(walker, 2.5f);
        float before = walker.Feet.X;
        walker.Jump = true;
        Ride(walker, 0.1f);
        walker.Jump = false;
        Ride(walker, 0.3f);
        // The two rides after the jump begins last 0.4 seconds, so this range means 7.5 to 11.25
        // units per second along the platform's way.
        Assert.InRange(walker.Feet.X - before, 3, 4.5f);
    }

    /// <summary>Players who respawned or teleported away from a rotating platform started several meters beside the spawn point.</summary>
    [Fact]
    public void MovingPlatform_AvatarMovedElsewhere_StopsCarryingIt()
    {
        Move(Plate(4, 1), Vector3.Zero, new() { Turn = 60 });
        using var walker = new Walker(new(2, 0.6f, 0), new() { Movers = movers });
        Ride(walker, 0.5f);
        Assert.True(walker.Motor.Grounded);
        var start = new Vector3(0, 5, 100);
        walker.Feet = start;
        Ride(walker, Time.FixedDelta);
        // One step of falling fits within 0.05. At 100 units from the platform's axis, a turn of
        // only 0.1 degrees would already move the avatar by about 0.17.
        Assert.InRange(Vector3.Distance(start, walker.Feet), 0, 0.05f);
    }

    /// <summary>
    /// Runs whole fixed steps and calls eachStep after each one, for conditions that may hold only
    /// briefly. Rounding keeps a quotient slightly above a whole number from adding a step. The
    /// walker steps with the loop only during the ride.
    /// </summary>
    static void Ride(Walker walker, float seconds, Action? eachStep = null)
    {
        walker.StepsWithLoop = true;
        for (int i = 0; i < MathF.Round(seconds / Time.FixedDelta); i++)
        {
            Loop.Frame(Time.FixedDelta);
            eachStep?.Invoke();
        }
        walker.StepsWithLoop = false;
    }

    /// <summary>
    /// Makes a square of 2 * half + 1 cubes along each side, so a half of 0 gives the single cube
    /// that Wall starts from.
    /// </summary>
    RuntimePrototypeCubeModel Plate(int half, float scale)
    {
        var plate = place.Prototype(scale);
        for (int x = -half; x <= half; x++)
            for (int z = -half; z <= half; z++)
                plate.AddCube(new(x, 0, z), new(new CubeCell(21)));
        return plate;
    }

    /// <summary>Three cubes high, with its base in the ground.</summary>
    RuntimePrototypeCubeModel Wall(int half, int front, int back)
    {
        var wall = Plate(0, 1);
        for (int x = -half; x <= half; x++)
            for (int y = 1; y < 4; y++)
                for (int z = front; z <= back; z++)
                    wall.AddCube(new(x, y, z), new(new CubeCell(21)));
        return wall;
    }

    /// <summary>
    /// The parent is set before the local position, so that "at" counts from the parent.
    /// Registering the mover under the model's id links the moving object to the walkers that share
    /// these movers.
    /// </summary>
    SceneObject Move(RuntimePrototypeCubeModel prototype, Vector3 at, PlaygroundMover mover, SceneObject? parent = null)
    {
        var model = place.Add(prototype);
        if (parent != null)
            model.SceneObject.SetParent(parent, keepWorldPose: false);
        model.SceneObject.Transform.LocalPosition = at;
        movers.ByCubeModel.Add(model.Id, model.SceneObject.Add(mover));
        return model.SceneObject;
    }
}
