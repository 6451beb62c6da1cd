/*
 * Follows an NPC with two lives through hits, deaths, respawning and reset, passing the time in by
 * hand.
 */
namespace Pavuro.Model.Tests;

public class NpcHealthTest
{
    [Fact]
    public void Npc_NoLivesLeft_StaysDeadUntilReset()
    {
        var kind = ObjectKinds.Of(WorldObjectType.AdvancedGhost);
        var oculus = new QBWorldObject { WorldObjectType = kind.Type, Data = new() { ["Lives"] = 2 } };
        var health = new NpcHealth(oculus);
        Assert.False(health.Take(79, 1000));
        // 79 + 1 = 80 uses up the health. Take returns true for the hit that kills.
        Assert.True(health.Take(1, 1000));
        Assert.True(health.IsDead(1000 + kind.RespawnInterval - 1));
        Assert.False(health.IsDead(1000 + kind.RespawnInterval));
        Assert.True(health.Take(80, 50_000));
        // Players who join later read the state from the object.
        Assert.True(new NpcHealth(oculus).IsDead(1_000_000));
        // Returns one life, so the death at 50,000 is no longer final. The NPC stays dead until
        // the respawn interval, counted from that death, is over.
        health.GiveBack();
        Assert.Equal((true, false), (health.IsDead(50_001), health.IsDead(50_000 + kind.RespawnInterval)));
        health.Take(80, 100_000);
        health.Take(80, 200_000);
        Assert.True(health.IsDead(1_000_000));
        health.Reset();
        Assert.False(health.IsDead(1_000_000));
    }
}
