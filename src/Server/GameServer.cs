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
    const string SampleWorld = "sample";
    const int RoundMilliseconds = 10;

    readonly ServerOptions options;
    readonly FileStream folderLock;
    readonly Database database;
    readonly NetworkHost host;
    readonly Lobby lobby;
    readonly WebFront web;
    readonly Thread thread;
    readonly ConcurrentQueue<Action> work = new();
    readonly ConcurrentQueue<Action<Exception?>> answers = new();
    volatile bool stopping;
    volatile bool stopped;

    GameServer(ServerOptions options)
    {
        this.options = options;
        Directory.CreateDirectory(options.DataFolder);
        folderLock = Lock(options.DataFolder);
        try
        {
            database = new Database(Path.Combine(options.DataFolder, "server.db"));
            Profiles = new ProfileStore(database);
            Worlds = new WorldStore(database);
            Purchases = new PurchaseStore(database);
            Sessions = new SessionDirectory(database, Profiles, options);
            CreateSampleWorld();
            Rooms = new RoomDirectory(this);
            lobby = new Lobby(this);
            var hostOptions = new HostOptions { Address = options.Address, Port = options.GamePort, ApplicationName = ApplicationName };
            if (options.ClockStart is { } start)
                hostOptions.ClockStart = start;
            host = new NetworkHost(hostOptions, lobby);
            web = new WebFront(this, options);
        }
        catch
        {
            host?.Dispose();
            database?.Dispose();
            folderLock.Dispose();
            throw;
        }
        thread = new Thread(Run) { Name = "Game server", IsBackground = true };
        thread.Start();
        new RunningServer(WebAddress, PackageKey).Leave(options.DataFolder);
    }

    /// <summary>"host:port" of the game connection.</summary>
    public string GameAddress => PublicAddress(host.Port);

    /// <summary>The base of all HTTP services, with a slash at its end.</summary>
    public string WebAddress => $"http://{PublicAddress(web.Port)}/";

    /// <summary>The clock that all clients share, in ms. It wraps around.</summary>
    public int Time => host.ServerTimeInMilliSeconds;

    public ProfileStore Profiles { get; }

    public WorldStore Worlds { get; }

    public PurchaseStore Purchases { get; }

    public SessionDirectory Sessions { get; }

    public RoomDirectory Rooms { get; }

    /// <summary>Who knows it may open sessions for anybody.</summary>
    internal string PackageKey { get; } = SessionDirectory.Secret();

    internal MessageWriter Writer => host.Writer;

    /// <exception cref="IOException">Another server works on the data folder: ask that one, by <see cref="RunningServer"/>.</exception>
    public static GameServer Start(ServerOptions options) => new(options);

    /// <summary>What a client is started with: the argument from which it learns where, as whom and how it plays.</summary>
    public string CreateSessionPackage(SessionRequest request) => Ask(() => OpenSession(request)).GetAwaiter().GetResult();

    /// <summary>
    /// Runs something on the game thread, where all of the game's data lives, and answers when what it has changed is written down.
    /// </summary>
    public Task<T> Ask<T>(Func<T> question)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        work.Enqueue(() =>
        {
            try
            {
                var result = question();
                answers.Enqueue(failure =>
                {
                    if (failure == null)
                        answer.SetResult(result);
                    else
                        answer.SetException(failure);
                });
            }
            catch (Exception exception)
            {
                answer.SetException(exception);
            }
        });
        if (stopped)
        {
            DoWork();
            Answer();
        }
        return answer.Task;
    }

    public void Log(string message) => options.Log(message);

    public void Dispose()
    {
        stopping = true;
        thread.Join();
        RunningServer.Remove(options.DataFolder);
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
            bool isLast;
            do
            {
                // Whatever has arrived by the end is still done and written down.
                isLast = stopping;
                host.Receive();
                DoWork();
                lobby.Update();
                Rooms.Update();
                // Nothing is said to be done before it is written down.
                database.Commit();
                host.Send();
                Answer();
                next = Math.Max(next + RoundMilliseconds, watch.ElapsedMilliseconds);
                Thread.Sleep((int)Math.Max(1, next - watch.ElapsedMilliseconds));
            }
            while (!isLast);
        }
        catch (Exception exception)
        {
            // A server that can't keep its word any more had better be gone: its clients notice, and nothing is lost silently.
            Log($"The server has to stop. {exception}");
            host.Dispose();
            Answer(exception);
        }
        // Nobody who asks now may wait for ever.
        stopped = true;
        DoWork();
        Answer();
    }

    void DoWork()
    {
        while (work.TryDequeue(out var action))
            action();
    }

    void Answer(Exception? failure = null)
    {
        while (answers.TryDequeue(out var answer))
            answer(failure);
    }

    string PublicAddress(int port)
    {
        bool isForEverybody = options.Address.Equals(IPAddress.Any) || options.Address.Equals(IPAddress.IPv6Any);
        string? name = options.PublicHost ?? (isForEverybody ? Dns.GetHostName() : null);
        return name == null ? new IPEndPoint(options.Address, port).ToString() : $"{name}:{port}";
    }

    internal string OpenSession(SessionRequest request)
    {
        var profile = request.Player == null ? ProfileStore.Guest() : Profiles.FindOrCreate(request.Player);
        string key = Sessions.Open(profile, FindWorld(request, profile).Id, request.Mode, request.Language);
        return "pavuroPackage:" + Convert.ToBase64String(Encoding.UTF8.GetBytes(WebAddress + "session/" + key));
    }

    // Builders open a new world by naming one that there is not.
    WorldRecord FindWorld(SessionRequest request, ProfileRecord profile)
    {
        string name = request.World ?? SampleWorld;
        var world = int.TryParse(name, out int id) ? Worlds.Find(id) : Worlds.Find(name);
        if (world == null && (request.Mode != QBGameMode.Edit || profile.IsGuest || id != 0))
            throw new ArgumentException($"There is no world \"{name}\"");
        return world ?? Worlds.Create(new WorldRecord { Name = name, Owner = profile.Id }, SmallIsland.Create());
    }

    void CreateSampleWorld()
    {
        if (Worlds.Find(SampleWorld) != null)
            return;
        Worlds.Create(new WorldRecord { Name = SampleWorld, OpenToBuilders = true }, options.SampleWorld());
        database.Commit();
    }

    // Two servers on the same data would undo each other's work.
    static FileStream Lock(string folder) =>
        new(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
}
