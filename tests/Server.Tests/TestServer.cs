using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>A server with its own data folder, which is deleted when the test ends.</summary>
sealed class TestServer : IDisposable
{
    public TestServer(Action<ServerOptions>? change = null)
    {
        Options = new ServerOptions
        {
            DataFolder = Directory.CreateTempSubdirectory("pavuro-").FullName,
            SampleWorld = SmallIsland.Create, Clock = Clock,
            // As after 25 days of running. Code that compares the clock with an initial 0 would wait for another 25 days.
            ClockStart = int.MinValue + 1000,
        };
        change?.Invoke(Options);
        Faults = new(Options);
        Server = GameServer.Start(Options);
    }

    public ServerOptions Options { get; }

    public TestClock Clock { get; } = new();

    public GameServer Server { get; private set; }

    public ServerFaults Faults { get; }

    public void Restart()
    {
        Server.Dispose();
        Server = GameServer.Start(Options);
    }

    /// <summary>Starts a new round for the players in the sample world.</summary>
    public void StartRound() => Ask(QBGameMode.Play, room =>
    {
        room.StartRound();
        return true;
    });

    /// <summary>Puts an item into a player's hand in the sample world, without any checks.</summary>
    public void Arm(SimulatedClient player, AvatarItemType item)
    {
        // Wait until earlier reports about the hand are handled.
        player.Ask(new UpdateGold());
        Ask(QBGameMode.Play, room =>
        {
            if (Weapon.Of(item) is { } weapon)
                room.Get<PickupModule>().Load(room.Players.First(other => other.Actor == player.Actor), weapon);
            return SimulatedClient.Arm(room.World, player.AvatarId, item);
        });
    }

    /// <summary>Runs a query in a room of the sample world.</summary>
    public T Ask<T>(QBGameMode mode, Func<Room, T> question) =>
        Server.Rooms.Ask(new(Server.Profiles.Guest(), Server.Worlds.Find("sample")!.Value.Id, mode, ""), question).GetAwaiter().GetResult();

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(Options.DataFolder, true);
        Faults.AssertNone();
    }
}
