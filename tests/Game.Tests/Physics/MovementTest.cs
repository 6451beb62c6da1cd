/*
 * Drives one player across the playground with held keys and timed waits, and judges each kind of
 * ground by the positions printed on the way. Positions returns them in the order of printing, so
 * a new print in the script shifts the indexes below.
 */
namespace Pavuro.Game.Tests.Physics;

public sealed class MovementTest : StageFixture
{
    /// <summary>
    /// In the playground: up with a lift, up the stairs, over the ice, off the springs, into the pool and off the edge of the world.
    /// </summary>
    [Fact]
    public async Task Movement_AllKindsOfGround_ReachesGoals()
    {
        var (code, output) = await Play("""
            scene Playground
            down W                    # the lift waits for nobody
            press 7
            until 0.8 s
            up W
            until 1 s
            print position
            press 3
            hold W 2
            print position
            press 4
            hold W 1.2
            print position
            until 0.6 s
            print position
            stand 20 0.1 -24 180
            down W+Space
            until 0.8 s
            print position            # once of these times in the air
            until 0.2 s
            print position
            until 0.2 s
            print position
            up W+Space
            stand 36 0.1 -16 180
            hold W 1.1
            until 0.4 s
            print position
            stand 0 0.1 47 0
            hold W 0.9
            haste 4
            until standing            # where he began
            print position
            leave
            """);
        Assert.True(code == 0, output);
        var places = Positions(output);
        // Indexes 4 to 6 are the three moments on the springs, of which one above height 1 is
        // enough.
        var (lift, stairs, ice, further, pool, anew) = (places[0], places[1], places[2], places[3], places[7], places[8]);
        Assert.True(lift.Y > 1, output);
        Assert.Equal(3, stairs.Y, 0.1f);
        // W is released between these two prints, so more than 3 units within 0.6 s can only come
        // from sliding.
        Assert.True(further.Z < ice.Z - 3, output);
        Assert.True(places[4..7].Max(place => place.Y) > 1, output);
        Assert.True(pool.Y < -1, output);
        // After the fall he must stand at his starting point again, not at the edge where he was
        // put.
        Assert.Equal(-6, anew.Z, 0.1f);
    }
}
