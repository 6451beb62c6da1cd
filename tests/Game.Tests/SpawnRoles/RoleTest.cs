using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests.SpawnRoles;

public sealed class RoleTest : StageFixture
{
    /// <summary>
    /// Changes in the middle of a round, dies, and changes again: who stands beside him sees the one that he is, and no other.
    /// </summary>
    [Fact]
    public async Task Players_change_what_they_are_and_leave_nothing_behind()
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
        // Everybody keeps the one that he is without a role.
        Assert.Equal(["4", "3", "2"], Regex.Matches(output, @"figures (\d+)").Select(told => told.Groups[1].Value));
        Assert.Contains("role 1: as everybody", output);
    }
}
