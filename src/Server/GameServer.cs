using System.Net;
using System.Net.Sockets;
using System.Text;
using Microsoft.AspNetCore.Connections;
using Microsoft.Data.Sqlite;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// The local game server. Each running world has a thread of its own, and so have the lobby, through which everybody comes, and every HTTP
/// request. What they share may be used by all of them at any time: accounts, sessions, purchases, and the list of worlds.
/// </summary>
public sealed class GameServer : IDisposable
{
    const string ApplicationName = "QBGameServer";
    const string SampleWorld = "sample";

    // In bytes. A world is closed when something can't be written down.
    const int LeastSpace = 1_000_000;

    readonly ServerOptions options;
    readonly FileStream folderLock;
    readonly SharedDatabase database;
    readonly IncludedWorlds included;
    readonly WebFront web;
    readonly Lobby lobby;
    readonly TaskCompletionSource<Exception?> ended = new(TaskCreationOptions.RunContinuationsAsynchronously);
    int isStopping;

    GameServer(ServerOptions options)
    {
        this.options = options;
        folderLock = Lock(options.DataFolder);
        var former = FormerPorts.Find(options);
        var (gamePort, webPort) = (options.GamePort == 0 ? former.Game : options.GamePort,
            options.WebPort == 0 ? former.Web : options.WebPort);
        var preparing = Task.Run(() => new WebFront(this, options, webPort));
        try
        {
            database = OpenDatabase(options);
            (Profiles, Worlds) = (Get<ProfileStore>(), Get<WorldStore>());
            foreach (string member in options.Members)
                Membership.Begin(Profiles.FindOrCreate(member));
            Profiles.Appoint(options.HostingPlayer is { } host ? [.. options.Administrators, host] : options.Administrators);
            Worlds.MoveOut();
            Sessions = new SessionDirectory(Get<SessionStore>(), Profiles, options);
            included = new(Worlds);
            included.Renew();
            if (options.SampleWorld is { } create && Worlds.Find(SampleWorld) == null)
                Worlds.Create(new WorldRecord { Name = SampleWorld, OpenToBuilders = true }, create());
            included.Find(SampleWorld);
            Players = new PlayerDirectory(database);
            Rooms = new RoomDirectory(this);
            Host = Listen(gamePort, port => new NetworkHost(
                new()
                {
                    Address = options.Address, Port = port, ApplicationName = ApplicationName, UsesExtensions = options.UsesExtensions,
                    Clock = options.Clock, ClockStart = options.ClockStart,
                }));
            web = Listen(webPort, _ => preparing.GetAwaiter().GetResult().Open());
        }
        catch
        {
            preparing.ContinueWith(static front => front.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
            Host?.Dispose();
            database?.Dispose();
            folderLock.Dispose();
            throw;
        }
        lobby = new Lobby(this, Host, Fail);
        new FormerPorts(Host.Port, web.Port).Keep(options.DataFolder);
        try
        {
            new RunningServer(AddressesFor(LocalAddress).Web, PackageKey).Leave(options.DataFolder);
        }
        catch (IOException exception)
        {
            Log($"Other games on this machine can't join: {exception.Message}");
        }
    }

    /// <summary>"host:port" of the game connection.</summary>
    public string GameAddress => PublicAddress(Host.Port);

    /// <summary>The base of all HTTP services, with a slash at its end.</summary>
    public string WebAddress => $"http://{PublicAddress(web.Port)}/";

    // Where it is open to everybody, this machine reaches it by the shortest way.
    IPAddress LocalAddress => options.Address.Equals(IPAddress.Any) ? IPAddress.Loopback
        : options.Address.Equals(IPAddress.IPv6Any) ? IPAddress.IPv6Loopback
        : options.Address;

    /// <summary>The clock that all clients share, in ms. It wraps around.</summary>
    public int Time => Host.ServerTimeInMilliSeconds;

    public ProfileStore Profiles { get; }

    public WorldStore Worlds { get; }

    public SessionDirectory Sessions { get; }

    public PlayerDirectory Players { get; }

    public RoomDirectory Rooms { get; }

    /// <summary>Done when the server has ended: with what has ended it, or with null when it was stopped.</summary>
    public Task<Exception?> Ended => ended.Task;

    internal NetworkHost Host { get; }

    internal ServerOptions Options => options;

    /// <inheritdoc cref="ServerOptions.Clock"/>
    internal TimeProvider Clock => options.Clock;

    /// <inheritdoc cref="ServerOptions.TrustsScripts"/>
    internal bool TrustsScripts => options.TrustsScripts;

    /// <summary>Who knows it may open sessions for anybody.</summary>
    internal string PackageKey { get; } = SessionDirectory.Secret();

    /// <exception cref="ServerFailure">It can't be started here.</exception>
    public static GameServer Start(ServerOptions options)
    {
        try
        {
            return new(options);
        }
        catch (IOException exception)
        {
            throw new ServerFailure(Database.IsDiskFull(exception) ? ServerFailure.DiskFull
                : $"The server can't start: {exception.Message}", exception);
        }
    }

    /// <summary>Whether there is no room left for what players do.</summary>
    internal bool IsDiskFull => new DriveInfo(Path.GetFullPath(options.DataFolder)).AvailableFreeSpace < LeastSpace;

    /// <summary>What an area keeps for all worlds.</summary>
    public T Get<T>() where T : Store => database.Get<T>();

    /// <summary>
    /// For whatever belongs together: all that is written within, by whichever store or record, is on disk as a whole or not at all. An
    /// exception that leads out undoes it. Who is told of it is told <see cref="Afterwards"/>.
    /// </summary>
    public void Together(Action change) => database.Do(_ => change());

    /// <inheritdoc cref="SharedDatabase.Afterwards"/>
    public void Afterwards(Action action) => database.Afterwards(action);

    /// <summary>
    /// What a client is started with: the argument from which it learns where, as whom and how it plays. Only who runs the server can hand
    /// it out; whom he lets build in a world is one of its builders, also if its owner had sent him away.
    /// </summary>
    /// <exception cref="ArgumentException">There is no such world.</exception>
    public string CreateSessionPackage(SessionRequest request)
    {
        var account = request.Player == null ? Profiles.Guest() : Profiles.FindOrCreate(request.Player);
        var world = FindWorld(request, account.Value);
        if (request.Mode == QBGameMode.Edit && !account.Value.IsGuest && world.Value.OwnershipOf(account.Value) == PlanetOwnershipType.None)
            world.Change(record =>
            {
                record.Barred.Remove(account.Value.Id);
                record.Builders.Add(account.Value.Id);
            });
        if (options.HostingPlayer != null && account.Value.BannedUntil != null)
            account.Change(profile => profile.BannedUntil = null);
        string key = Sessions.Open(new(account, world.Value.Id, request.Mode, request.Language));
        string web = request.IsHere ? AddressesFor(LocalAddress).Web : WebAddress;
        return "pavuroPackage:" + Convert.ToBase64String(Encoding.UTF8.GetBytes(web + "session/" + key));
    }

    /// <summary>
    /// <see cref="GameAddress"/> and <see cref="WebAddress"/> as a client needs them. Many routers don't lead those behind them to the name
    /// under which everybody else finds them.
    /// </summary>
    /// <param name="client">Where it is.</param>
    internal (string Game, string Web) AddressesFor(IPAddress client)
    {
        if (client.IsIPv4MappedToIPv6)
            client = client.MapToIPv4();
        return IPAddress.IsLoopback(client) || client.Equals(LocalAddress)
            ? ($"{new IPEndPoint(LocalAddress, Host.Port)}", $"http://{new IPEndPoint(LocalAddress, web.Port)}/")
            : (GameAddress, WebAddress);
    }

    public void Log(string message) => options.Log(message);

    /// <summary>Writes down everything that has arrived, and ends.</summary>
    public void Dispose()
    {
        Stop(null);
        ended.Task.Wait();
    }

    // A server that can't receive anybody any more had better be gone: whoever runs it can start it again.
    void Fail(Exception reason) => new Thread(() => Stop(reason)).Start();

    void Stop(Exception? reason)
    {
        if (Interlocked.Exchange(ref isStopping, 1) != 0)
            return;
        RunningServer.Remove(options.DataFolder);
        lobby.Stop();
        Rooms.Close();
        web.Dispose();
        Host.Dispose();
        database.Dispose();
        folderLock.Dispose();
        ended.SetResult(reason);
    }

    string PublicAddress(int port)
    {
        bool isForEverybody = options.Address.Equals(IPAddress.Any) || options.Address.Equals(IPAddress.IPv6Any);
        string? name = options.PublicHost ?? (isForEverybody ? Dns.GetHostName() : null);
        return name == null ? new IPEndPoint(options.Address, port).ToString() : $"{name}:{port}";
    }

    // Builders open a new world by naming one that there is not.
    SharedRecord<WorldRecord> FindWorld(SessionRequest request, ProfileRecord profile)
    {
        string name = request.World ?? SampleWorld;
        var world = int.TryParse(name, out int id) ? Worlds.Find(id) : Worlds.Find(name) ?? included.Find(name);
        if (world == null && (request.Mode != QBGameMode.Edit || profile.IsGuest || id != 0))
            throw new ArgumentException($"There is no world \"{name}\".");
        return world ?? Worlds.FindOrCreate(new WorldRecord { Name = name, Owner = profile.Id }, WorldFile.LoadNew());
    }

    // Two servers on the same data would undo each other's work.
    static FileStream Lock(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return new(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException exception) when (IsSharingViolation(exception))
        {
            throw new FolderInUseException(folder);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new ServerFailure($"The folder {folder} can't be written to.", exception);
        }
    }

    // The system's own number for it: on Linux, on macOS and on Windows.
    static bool IsSharingViolation(IOException exception) => (exception.HResult & 0xFFFF) is 11 or 35 or 32;

    static SharedDatabase OpenDatabase(ServerOptions options)
    {
        try
        {
            return new(options.DataFolder, options.Writing);
        }
        catch (SqliteException exception)
        {
            throw new ServerFailure(Database.IsDiskFull(exception) ? ServerFailure.DiskFull
                : $"The accounts in {options.DataFolder} can't be read: {exception.Message}", exception);
        }
    }

    T Listen<T>(int port, Func<int, T> open)
    {
        try
        {
            return open(port);
        }
        catch (Exception exception) when (exception is IOException or SocketException)
        {
            bool isTaken = exception.InnerException is AddressInUseException
                || exception is SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse or SocketError.AddressNotAvailable };
            throw new ServerFailure($"Can't listen on {new IPEndPoint(options.Address, port)}: "
                + (isTaken ? "another program uses it already, or it isn't an address of this machine." : exception.Message), exception);
        }
    }
}
