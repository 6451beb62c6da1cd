using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>A server with a data folder of its own, which goes when the test ends.</summary>
sealed class TestServer : IDisposable
{
    public TestServer(Action<ServerOptions>? change = null)
    {
        Options = new ServerOptions
        {
            DataFolder = Directory.CreateTempSubdirectory("pavuro-").FullName,
            SampleWorld = SmallIsland.Create, Clock = Clock,
            // It has been running for 25 days: what begins with 0 and is compared with the clock waits for as long again.
            ClockStart = int.MinValue + 1000,
        };
        change?.Invoke(Options);
        Server = GameServer.Start(Options);
    }

    public ServerOptions Options { get; }

    public TestClock Clock { get; } = new();

    public GameServer Server { get; private set; }

    public void Restart()
    {
        Server.Dispose();
        Server = GameServer.Start(Options);
    }

    /// <summary>Begins a new round for those who play in the sample world.</summary>
    public void StartRound() => Ask(QBGameMode.Play, room =>
    {
        room.StartRound();
        return true;
    });

    /// <summary>Puts an item into somebody's hand in the sample world, wherever that comes from.</summary>
    public void Arm(SimulatedClient player, AvatarItemType item)
    {
        // What he has said of his hands before is heard before.
        player.Ask(new UpdateGold());
        Ask(QBGameMode.Play, room =>
        {
            if (Weapon.Of(item) is { } weapon)
                room.Get<PickupArea>().Load(room.Players.First(other => other.Actor == player.Actor), weapon);
            return SimulatedClient.Arm(room.World, player.Figure, item);
        });
    }

    /// <summary>Asks something in a room of the sample world.</summary>
    public T Ask<T>(QBGameMode mode, Func<Room, T> question) =>
        Server.Rooms.Ask(new(Server.Profiles.Guest(), Server.Worlds.Find("sample")!.Value.Id, mode, ""), question).GetAwaiter().GetResult();

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(Options.DataFolder, true);
    }
}
