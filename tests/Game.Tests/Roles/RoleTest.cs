using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.Roles;

public sealed class RoleTest : StageFixture
{
    /// <summary>
    /// A player changes class during a round, dies, and changes again. The other player always sees only the current avatar.
    /// </summary>
    [Fact]
    public async Task Class_ChangedDuringRound_LeavesNoOldAvatar()
    {
        var (code, output) = await Play("""
            join arena play as One
            until playing
            await changed
            role SuperSpeed
            until 0.5 s
            print health
            role EndlessAmmo
            until 0.5 s
            hurt 500
            until dead
            until 0.5 s
            role 3
            until alive
            print health
            until 1 s
            print figures
            print modifiers
            role 1
            until 1 s
            print figures
            print role
            leave
            """, """
            join arena play as Two
            until playing
            role CanWallJumpAnySurface
            shot changed
            until accompanied
            until alone
            print figures
            leave
            """);
        Assert.True(code == 0, output);
        Assert.Equal(["70", "160"], Regex.Matches(output, @"health (\d+)").Select(told => told.Groups[1].Value));
        // All players keep their avatar without a class.
        Assert.Equal(["4", "3", "2"], Regex.Matches(output, @"figures (\d+)").Select(told => told.Groups[1].Value));
        Assert.Contains("role 1: as everybody", output);
    }
}
