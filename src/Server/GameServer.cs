using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Text;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// The local game server. One thread does everything that concerns the game, some hundred rounds a second: hear the
/// clients, run the rooms, write down what has changed, and only then answer.
/// </summary>
public sealed class GameServer : IDisposable
{
    const string ApplicationName = "QBGameServer";
    const int RoundMilliseconds = 10;

    readonly ServerOptions options;
    readonly FileStream folderLock;
    readonly Database database;
    readonly NetworkHost host;
    readonly RoomDirectory rooms;
    readonly WebFront web;
    readonly Thread thread;
    readonly ConcurrentQueue<Action> work = new();
    volatile bool stopping;

    GameServer(ServerOptions options)
    {
        this.options = options;
        Directory.CreateDirectory(options.DataFolder);
        // Two servers on the same data would undo each other's work.
        folderLock = new FileStream(Path.Combine(options.DataFolder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        database = new Database(Path.Combine(options.DataFolder, "server.db"));
        Profiles = new ProfileStore(database);
        Worlds = new WorldStore(database);
        Sessions = new SessionDirectory(options.TokenLifetime);
        CreateSampleWorld();
        rooms = new RoomDirectory(this);
        host = new NetworkHost(new HostOptions { Address = options.Address, Port = options.GamePort, ApplicationName = ApplicationName },
            new Lobby(this, rooms));
        web = new WebFront(this, options);
        thread = new Thread(Run) { Name = "Game server", IsBackground = true };
        thread.Start();
    }

    /// <summary>"host:port" of the game connection.</summary>
    public string GameAddress => $"{PublicHost}:{host.Port}";

    /// <summary>The base of all HTTP services, with a slash at its end.</summary>
    public string WebAddress => $"http://{PublicHost}:{web.Port}/";

    /// <summary>The clock that all clients share, in ms. It wraps around.</summary>
    public int Time => host.ServerTimeInMilliSeconds;

    public ProfileStore Profiles { get; }

    public WorldStore Worlds { get; }

    public SessionDirectory Sessions { get; }

    internal MessageWriter Writer => host.Writer;

    string PublicHost => options.PublicHost
        ?? (options.Address.Equals(IPAddress.Any) || options.Address.Equals(IPAddress.IPv6Any) ? Dns.GetHostName() : options.Address.ToString());

    public static GameServer Start(ServerOptions options) => new(options);

    /// <summary>What a client is started with: the argument from which it learns where, as whom and how it plays.</summary>
    public string CreateSessionPackage(SessionRequest request) => Ask(() =>
    {
        var world = FindWorld(request.World) ?? throw new ArgumentException($"There is no world \"{request.World}\"");
        var profile = request.Player == null ? ProfileStore.Guest(Random.Shared.Next(1, 10000)) : Profiles.FindOrCreate(request.Player);
        var session = Sessions.Open(profile, world.Id, request.Mode, request.Language);
        return "pavuroPackage:" + Convert.ToBase64String(Encoding.UTF8.GetBytes(WebAddress + "session/" + session.Key));
    }).GetAwaiter().GetResult();

    /// <summary>Runs something on the game thread, where all of the game's data lives.</summary>
    public Task<T> Ask<T>(Func<T> question)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        work.Enqueue(() =>
        {
            try
            {
                answer.SetResult(question());
            }
            catch (Exception exception)
            {
                answer.SetException(exception);
            }
        });
        return answer.Task;
    }

    public void Log(string message) => options.Log(message);

    public void Dispose()
    {
        stopping = true;
        thread.Join();
        web.Dispose();
        host.Dispose();
        database.Dispose();
        folderLock.Dispose();
    }

    void Run()
    {
        var watch = Stopwatch.StartNew();
        long next = 0;
        try
        {
            while (!stopping)
            {
                host.Receive();
                while (work.TryDequeue(out var action))
                    action();
                rooms.Update();
                // Nothing is said to be done before it is written down.
                rooms.Save();
                database.Commit();
                host.Send();
                next = Math.Max(next + RoundMilliseconds, watch.ElapsedMilliseconds);
                Thread.Sleep((int)(next - watch.ElapsedMilliseconds) is > 0 and var rest ? rest : 1);
            }
        }
        catch (Exception exception)
        {
            // A server that can't keep its word any more had better be gone: its clients notice, and nothing is lost silently.
            Log($"The server has to stop. {exception}");
            host.Dispose();
        }
    }

    WorldRecord? FindWorld(string? world) =>
        int.TryParse(world, out int id) ? Worlds.Find(id) : Worlds.Find(world ?? options.SampleWorld.Name);

    void CreateSampleWorld()
    {
        if (Worlds.Find(options.SampleWorld.Name) != null)
            return;
        var contents = new World();
        options.SampleWorld.Build(contents);
        Worlds.Create(new WorldRecord { Name = options.SampleWorld.Name, OpenToBuilders = true }, contents);
        database.Commit();
    }
}
