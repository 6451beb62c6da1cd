/*
 * Checks when an avatar turns toward the view of the camera. One controller serves the whole test,
 * so each assertion begins with the rotation left by the one before, and their order matters.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Tests.Cameras;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Avatars;

public sealed class FacingTest
{
    [Fact]
    public void StandingAvatar_ViewTurns_FollowsOnlyWhenMovingOrShooting()
    {
        using var set = new FilmSet();
        var facing = new AvatarInputController { Rotation = Rotations.FromAngles(0, 10, 0) };
        set.View.Rotation = Rotations.FromAngles(5, 100, 0);

        Assert.Equal(10, Turn(), 0.1f);
        Assert.Equal(10, Turn(aims: true), 0.1f);
        // Going backward in a view of 100 degrees means 100 + 180 = 280. Turn adds 360 before the
        // remainder, so -80 is also reported as 280.
        Assert.Equal(280, Turn(goes: -Vector3.UnitZ), 0.1f);
        Assert.Equal(100, Turn(shoots: true), 0.1f);
        set.View.Rotation = Rotations.FromAngles(5, 200, 0);
        Assert.Equal(100, Turn(), 0.1f);
        Assert.Equal(200, Turn(aims: true, speed: 4), 0.1f);

        float Turn(Vector3 goes = default, bool shoots = false, bool aims = false, float speed = 0)
        {
            for (int i = 0; i < 50; i++)
                facing.HandleInput(goes, jump: false, shoots, new(0, 0, speed), aims, forceRotateToCamDirection: false);
            return (Rotations.ToAngles(facing.Rotation).Y + 360) % 360;
        }
    }
}
