using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>What stands in the server's files.</summary>
public sealed class StorageTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void A_removed_link_is_gone_from_disk_while_both_its_ends_stand()
    {
        using var stored = new StoredWorld(Path.Combine(folder, "1.db"));
        stored.Write(new World());
        var world = stored.Open();
        int[] ends = [.. Enumerable.Range(0, 2).Select(_ => world.Create(WorldObjectType.Negate, world.Root.Id, Vector3.Zero).Id)];
        var (kept, gone) = (world.AddLink(ends[0], ends[1]), world.AddLink(ends[1], ends[0]));
        var (keptObject, goneObject) = (world.AddObjectLink(ends[0], ends[1]), world.AddObjectLink(ends[1], ends[0]));
        stored.Commit();
        world.Remove(gone);
        world.Remove(goneObject);
        stored.Commit();
        Assert.Equal([kept.Id], stored.Read().Links.Keys);
        Assert.Equal([keptObject.Id], stored.Read().ObjectLinks.Keys);
    }
}
