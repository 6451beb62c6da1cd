/*
 * Checks how copies of a particle effect are taken from pools, given back and destroyed. Make
 * builds an EnumPoolManager with the given pools inside a template and returns the manager of its
 * copy, from which the tests get their pools. Effects either go back by ReturnObject or finish by
 * themselves while Loop.Frame moves time on.
 */
using System.Numerics;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;

namespace Pavuro.Client.Tests.Foundation;

public sealed class PoolTest : IDisposable
{
    /// <summary>
    /// Sparks start for 0.2 seconds and live for 0.1, so the effect is over after about 0.3
    /// seconds.
    /// </summary>
    static readonly ParticleSystem spark = new() { Duration = 0.2f, Loops = false, Lifetime = 0.1f };

    // Shared by all tests, because templates never run.
    static readonly SceneObject sparkTemplate = new("Spark") { Components = { spark, new OneShotPooledParticleSystem() } };

    public void Dispose() => Scenes.Clear();

    [Fact]
    public void Pool_MoreTakenThanPooled_DestroysExtraCopiesOnReturn()
    {
        var pool = Make(new Pool { Template = spark, PoolType = PoolEnums.XP, PoolSize = 3 }).GetPool(PoolEnums.XP)!;
        // These three use up the pool. The fourth call still gets a new copy instead of null.
        Component[] taken = [pool.Next(), pool.Next(), pool.Next()];
        var extra = pool.Next();
        Assert.Equal(4, taken.Append(extra).Distinct().Count());
        Assert.All(taken, copy => Assert.True(copy.Object.IsActive));

        // The extra copy is destroyed although the pool has free places at this moment. Returning
        // the same pooled copy twice must count once, or two callers could get it.
        pool.ReturnObject(extra);
        pool.ReturnObject(taken[1]);
        pool.ReturnObject(taken[1]);
        Loop.Frame(0.01f);
        Assert.True(extra.IsDestroyed);
        Assert.False(taken[1].Object.IsActive);
        Assert.Equal(1, pool.ObjectsAvailable);
        Assert.Same(taken[1], pool.Next());

        pool.ReturnObject(taken[0]);
        // The effect has no Camera, so the result is null, but the copy has been taken from the
        // pool all the same: the number available falls from 1 to 0.
        Assert.Null(pool.Instantiate<Camera>());
        Assert.Equal(0, pool.ObjectsAvailable);
    }

    [Fact]
    public void PoolManager_TwoPoolsOfOneKind_UsesTheFirst()
    {
        var errors = new List<string>();
        void Collect(LogType type, string message, string stack) => errors.Add(message);
        // Collecting covers only Make, because the duplicate is reported while the manager is set
        // up.
        Log.Received += Collect;
        var manager = Make(new Pool { Template = spark, PoolType = PoolEnums.XP, PoolSize = 1 },
            new Pool { Template = spark, PoolType = PoolEnums.XP, PoolSize = 2 });
        Log.Received -= Collect;

        Assert.Equal(["A pool of type XP does already exist!"], errors);
        Assert.Equal(1, manager.GetPool(PoolEnums.XP)!.PoolSize);
        Assert.Null(manager.GetPool(PoolEnums.FrozenModifier));
    }

    [Fact]
    public void PooledEffect_Finished_ReturnsToPool()
    {
        var pool = Make(new Pool { Template = spark, PoolType = PoolEnums.XP, PoolSize = 1 }).GetPool(PoolEnums.XP)!;
        // The second round shows that a returned effect can run and return once more.
        for (int round = 0; round < 2; round++)
        {
            // The pool has one place, so the first effect is the pooled one and the second is
            // extra.
            var pooled = OneShotPooledParticleSystem.Instantiate(PoolEnums.XP, new(1, 2, 3), Quaternion.Identity)!;
            var extra = OneShotPooledParticleSystem.Instantiate(PoolEnums.XP)!;
            Assert.Equal(new(1, 2, 3), pooled.Transform.Position);
            // After 3 × 0.05 = 0.15 seconds the effect still runs. Four more frames make 0.35,
            // which is past its end.
            for (int i = 0; i < 3; i++)
                Loop.Frame(0.05f);
            Assert.Equal(0, pool.ObjectsAvailable);
            for (int i = 0; i < 4; i++)
                Loop.Frame(0.05f);
            Assert.Equal(1, pool.ObjectsAvailable);
            Assert.False(pooled.IsDestroyed);
            Assert.True(extra.IsDestroyed);
        }
    }

    /// <summary>
    /// The result belongs to the copy, not to the manager built here, so pools must be fetched from
    /// the returned manager.
    /// </summary>
    static EnumPoolManager Make(params List<Pool> pools)
    {
        // As in the game, the pools are part of a template.
        var manager = new EnumPoolManager { Pools = pools };
        return new SceneObject("Templates") { Components = { manager, new TemplatePool { EnumPoolManager = manager } } }.Copy()
            .Get<EnumPoolManager>()!;
    }
}
