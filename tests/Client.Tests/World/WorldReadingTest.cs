/*
 * Reads a serialized world of 40 groups through the asynchronous reader, once whole and once cut
 * short. The first test pumps frames itself until the completion callback delivers the root's id;
 * the second lets a running game do so until it quits. Reader and scenes are static state, so
 * Dispose resets both after each test.
 */
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.World;

/// <summary>Reading a world over several frames.</summary>
public sealed class WorldReadingTest : IDisposable
{
    const int First = 1_000_000;

    readonly byte[] package = Write(40);

    public void Dispose()
    {
        PavuroDataHandler.Reset();
        Scenes.Clear();
    }

    [Fact]
    public void AsyncRead_LargeWorld_TakesSeveralFramesAndRejectsSecondRead()
    {
        int read = 0, frames = 0, root = 0, refused = 0;
        PavuroDataHandler.GetPavuroDataAsync(new(package), Slowly, true, id => root = id, exception => throw exception);
        // Starts while the first read is still pending. Both callbacks count into the same
        // variable, which must stay 0: the second call is dropped without reporting success or
        // failure.
        PavuroDataHandler.GetPavuroDataAsync(new(package), Slowly, true, _ => refused++, _ => refused++);
        // Zero stands for "not finished", which works because the root's id is First.
        for (; root == 0; frames++)
            Loop.Frame(0.01f);
        Assert.Equal((First, 40, 0), (root, read, refused));
        // With 5 ms per record, a slice of 1/30 second contains at most seven records.
        Assert.InRange(frames, 6, 41);

        IEnumerable<object?>? Slowly(Dictionary<byte, object?> record, PavuroDataType kind)
        {
            PavuroDataHandler.SlowWorldCreation = true;
            read++;
            Thread.Sleep(5);
            return null;
        }
    }

    [Fact]
    public void AsyncRead_IncompleteWorld_QuitsAndAllowsNextRead()
    {
        using var run = new RunningGame();
        run.Join();
        // Without its last 30 bytes the package can't be read to the end, which must stop the game
        // with a single error.
        QBGameControllerBase.Game.World.CreateGameWorldFromQueryData(new(package[..^30]), 0);
        run.Until(() => Loop.Quitting);
        Assert.Contains("can't be built", Assert.Single(run.TakeErrors()));

        PavuroDataHandler.GetPavuroDataAsync(new(package), (_, _) => null, true, _ => { }, exception => throw exception);
        Assert.Empty(run.TakeErrors());
    }

    static byte[] Write(int count)
    {
        var package = new PavuroDataPackage { RootIdWo = First };
        var root = new WorldObjectNode { Id = First, GroupId = -1, WorldObjectType = WorldObjectType.Group, Data = [] };
        package.WorldObjects.Add(First, root);
        // The root counts too, so 40 gives 39 children with ids up to 1,000,039.
        for (int id = First + 1; id < First + count; id++)
        {
            var wo = new WorldObjectNode { Id = id, GroupId = First, WorldObjectType = WorldObjectType.Group, Data = [] };
            package.WorldObjects.Add(id, wo);
            root.Members.Add(wo);
        }
        return PavuroDataHandlerWrapper.GetBytePackerFromPavuroDataPackage(PavuroDataHandlerWrapper.Version, package, true)!.ToArray();
    }
}
