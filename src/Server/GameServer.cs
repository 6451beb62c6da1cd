using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// The local game server. Each running world has its own thread, and so do HTTP requests and the <see cref="JoinGateway"/>, which accepts
/// all clients. They share accounts, sessions, purchases and the list of worlds, which can be used on any thread.
/// </summary>
public sealed class GameServer : IDisposable
{
    const string ApplicationName = "QBGameServer";
    const string SampleWorld = "sample";
    const string PackageMarker = "pavuroPackage:";

    /// <summary>In bytes. A world is closed if something can't be saved.</summary>
    const int MinSpace = 1_000_000;

    /// <summary>
    /// Maximum time to wait for another server that uses the same folder. It may still be starting or already stopping, for example when it
    /// is restarted, and a busy one answers late.
    /// </summary>
    internal static readonly TimeSpan Timeout = TimeSpan.FromSeconds(30);

    readonly ServerOptions options;
    readonly FileStream folderLock;
    readonly SharedDatabase database;
    readonly IncludedWorlds included;
    readonly WebServer web;
    readonly JoinGateway joinGateway;
    readonly TaskCompletionSource<Exception?> ended = new(TaskCreationOptions.RunContinuationsAsynchronously);
    int isStopping;

    GameServer(ServerOptions options)
    {
        this.options = options;
        folderLock = Lock(options.DataFolder);
        var former = SavedPorts.Find(options);
        var (gamePort, webPort) = (options.GamePort == 0 ? former.Game : options.GamePort,
            options.WebPort == 0 ? former.Web : options.WebPort);
        var preparing = Task.Run(() => new WebServer(this, options, webPort));
        try
        {
            database = OpenDatabase(options);
            (Profiles, Worlds) = (Get<ProfileStore>(), Get<WorldStore>());
            foreach (string member in options.Members)
                Membership.Begin(Profiles.FindOrCreate(member));
            if (options is { HostingPlayer: { } login, IsFolderOfHost: true })
                Profiles.FindOrCreateOwn(login);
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
        joinGateway = new JoinGateway(this, Host, Fail);
        new SavedPorts(Host.Port, web.Port).Keep(options.DataFolder);
        try
        {
            new RunningServerFile(LocalAddresses.Web, PackageKey).Leave(options.DataFolder);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log($"Other games on this machine can't join: {exception.Message}");
        }
    }

    /// <summary>"host:port" of the game connection.</summary>
    public string GameAddress => PublicAddress(Host.Port);

    /// <summary>The base address of all HTTP services, with a slash at the end.</summary>
    public string WebAddress => $"http://{PublicAddress(web.Port)}/";

    // If everybody can connect, clients on this machine use the loopback address.
    IPAddress LocalAddress => options.Address.Equals(IPAddress.Any) ? IPAddress.Loopback
        : options.Address.Equals(IPAddress.IPv6Any) ? IPAddress.IPv6Loopback
        : options.Address;

    /// <summary><see cref="GameAddress"/> and <see cref="WebAddress"/> for clients on this machine.</summary>
    internal (string Game, string Web) LocalAddresses =>
        ($"{new IPEndPoint(LocalAddress, Host.Port)}", $"http://{new IPEndPoint(LocalAddress, web.Port)}/");

    /// <summary>The clock that all clients share, in ms. It wraps around.</summary>
    public int Time => Host.ServerTimeInMilliSeconds;

    public ProfileStore Profiles { get; }

    public WorldStore Worlds { get; }

    public SessionDirectory Sessions { get; }

    public PlayerDirectory Players { get; }

    public RoomDirectory Rooms { get; }

    /// <summary>Completes when the server has ended: with the error that ended it, or with null if it was stopped.</summary>
    public Task<Exception?> Ended => ended.Task;

    internal NetworkHost Host { get; }

    internal ServerOptions Options => options;

    /// <inheritdoc cref="ServerOptions.Clock"/>
    internal TimeProvider Clock => options.Clock;

    /// <inheritdoc cref="ServerOptions.SkipsCheatChecks"/>
    internal bool SkipsCheatChecks => options.SkipsCheatChecks;

    /// <summary>With this key, sessions for any player can be opened.</summary>
    internal string PackageKey { get; } = SessionDirectory.Secret();

    /// <exception cref="ServerStartException">The server can't start.</exception>
    public static GameServer Start(ServerOptions options)
    {
        try
        {
            return new(options);
        }
        catch (Exception exception) when (exception is IOException or SqliteException or UnauthorizedAccessException or JsonException)
        {
            throw new ServerStartException(Database.IsDiskFull(exception) ? ServerStartException.DiskFull
                : $"The server can't start: {exception.Message}", exception);
        }
    }

    /// <summary>Starts a server, unless one already uses the folder. Returns false if that one has opened a session instead.</summary>
    /// <param name="package">The argument for that session, as from <see cref="CreateSessionPackage"/>.</param>
    /// <exception cref="ServerStartException">The server can't start, or the other one can't open sessions.</exception>
    /// <exception cref="ArgumentException">The other server has no such world.</exception>
    public static bool TryStart(ServerOptions options, SessionRequest request, [NotNullWhen(true)] out GameServer? server,
        [NotNullWhen(false)] out string? package) =>
        TryStart(options, () => RunningServerFile.CreateSessionPackage(options.DataFolder, request), out server, out package);

    /// <summary>
    /// Starts the server again that has created a session package, if it used the same folder on this machine. Returns null if it is still
    /// running, or if it was another server.
    /// </summary>
    /// <exception cref="ServerStartException">The server can't start.</exception>
    public static GameServer? Resume(ServerOptions options, string package)
    {
        if (ReadPackage(package) is not { IsLoopback: true } address || address.Port != SavedPorts.Read(options.DataFolder).Web)
            return null;
        TryStart(options, () => RunningServerFile.Exists(options.DataFolder) ? package : null, out var server, out _);
        return server;
    }

    /// <summary>Whether only clients on this machine can use a session package.</summary>
    internal static bool IsForThisMachine(string package) => ReadPackage(package) is { IsLoopback: true };

    /// <summary>Whether the disk has too little space to save what players do. False if the system doesn't tell.</summary>
    internal bool IsDiskFull
    {
        get
        {
            try
            {
                return new DriveInfo(Path.GetFullPath(options.DataFolder)).AvailableFreeSpace < MinSpace;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
            {
                // The drive was removed, or it is a shared folder without a drive letter.
                return false;
            }
        }
    }

    /// <summary>Whether something couldn't be saved because the disk is full.</summary>
    internal bool IsCausedByFullDisk(Exception failure) =>
        Database.IsDiskFull(failure) || (failure is IOException or SqliteException && IsDiskFull);

    /// <summary>The data that a module stores for all worlds.</summary>
    public T Get<T>() where T : Store => database.Get<T>();

    /// <summary>
    /// Runs changes of any stores and records in one transaction. An exception undoes them. To notify clients of the changes, use
    /// <see cref="AfterCommit"/>.
    /// </summary>
    public void RunInTransaction(Action change) => database.Do(_ => change());

    /// <inheritdoc cref="SharedDatabase.AfterCommit"/>
    public void AfterCommit(Action action) => database.AfterCommit(action);

    /// <summary>
    /// Creates the argument with which a client starts. It determines the world, the player and the mode. Only the host can create it. A
    /// player who gets one for building becomes a builder of the world, even if its owner had removed them.
    /// </summary>
    /// <exception cref="ArgumentException">There is no such world.</exception>
    /// <exception cref="ServerStartException">It can't be saved, or the record of the player or world is invalid.</exception>
    public string CreateSessionPackage(SessionRequest request)
    {
        try
        {
            string address = (request.IsHere ? LocalAddresses.Web : WebAddress) + "session/" + OpenSession(request);
            // An empty fragment changes nothing, but avoids "=" at the end, which a double click doesn't select.
            return PackageMarker + Convert.ToBase64String(Encoding.UTF8.GetBytes(address.PadRight((address.Length + 2) / 3 * 3, '#')));
        }
        catch (Exception failure) when (failure is IOException or JsonException)
        {
            throw new ServerStartException(IsCausedByFullDisk(failure) ? ServerStartException.DiskFull : failure.Message, failure);
        }
    }

    /// <summary>
    /// <see cref="GameAddress"/> and <see cref="WebAddress"/> for the client that sends a request. Many routers don't let machines behind
    /// them connect through the public address.
    /// </summary>
    internal (string Game, string Web) AddressesFor(HttpContext request)
    {
        var (client, target) = (Plain(request.Connection.RemoteIpAddress!), Plain(request.Connection.LocalIpAddress!));
        string name = request.Request.Host.Host;
        // Tunnels and proxies on this machine forward requests of clients elsewhere, which name the public address.
        bool isForwarded = name != "localhost" && !(IPAddress.TryParse(name, out var named) && IsLocal(named))
            // So can clients on this machine. Many systems connect them to 127.0.1.1 then, where the game can't be reached.
            && (!IPAddress.IsLoopback(target) || target.Equals(IPAddress.Loopback) || target.Equals(IPAddress.IPv6Loopback));
        return IsLocal(client) && !isForwarded ? LocalAddresses : (GameAddress, WebAddress);

        bool IsLocal(IPAddress address) => IPAddress.IsLoopback(address) || address.Equals(LocalAddress);

        static IPAddress Plain(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
    }

    public void Log(string message) => options.Log(message);

    /// <summary>Saves everything that has arrived, and stops.</summary>
    public void Dispose()
    {
        Stop(null);
        ended.Task.Wait();
    }

    // If no more clients can join, the server ends, so that the host can start it again.
    void Fail(Exception reason) => new Thread(() => Stop(reason)).Start();

    void Stop(Exception? reason)
    {
        if (Interlocked.Exchange(ref isStopping, 1) != 0)
            return;
        RunningServerFile.Remove(options.DataFolder);
        joinGateway.Stop();
        Rooms.Close();
        web.Dispose();
        Host.Dispose();
        database.Dispose();
        folderLock.Dispose();
        ended.SetResult(reason);
    }

    /// <summary>The address in a session package. Null if it is invalid, of which the client notifies the player.</summary>
    static Uri? ReadPackage(string package)
    {
        byte[] bytes = new byte[package.Length];
        return Convert.TryFromBase64String(package[PackageMarker.Length..], bytes, out int length)
            && Uri.TryCreate(Encoding.UTF8.GetString(bytes, 0, length), UriKind.Absolute, out var address) ? address : null;
    }

    /// <param name="join">Creates a package with the help of the other server. Returns null if it doesn't respond.</param>
    static bool TryStart(ServerOptions options, Func<string?> join, [NotNullWhen(true)] out GameServer? server,
        [NotNullWhen(false)] out string? package)
    {
        (server, package) = (null, null);
        for (long start = Stopwatch.GetTimestamp(); ; Thread.Sleep(100))
            try
            {
                server = Start(options);
                return true;
            }
            catch (FolderInUseException)
            {
                package = join();
                if (package != null)
                    return false;
                if (Stopwatch.GetElapsedTime(start) > Timeout)
                    throw;
            }
    }

    string PublicAddress(int port)
    {
        bool isForEverybody = options.Address.Equals(IPAddress.Any) || options.Address.Equals(IPAddress.IPv6Any);
        string? name = options.PublicHost ?? (isForEverybody ? Dns.GetHostName() : null);
        return name == null ? new IPEndPoint(options.Address, port).ToString() : $"{name}:{port}";
    }

    /// <summary>Returns the session's key.</summary>
    string OpenSession(SessionRequest request)
    {
        var account = request.Player == null ? Profiles.Guest()
            : request.OwnsFolder ? Profiles.FindOrCreateOwn(request.Player)
            : Profiles.FindOrCreate(request.Player);
        var world = FindWorld(request, account.Value);
        if (request.Mode == QBGameMode.Edit && !account.Value.IsGuest && world.Value.OwnershipOf(account.Value) == PlanetOwnershipType.None)
            world.Change(record =>
            {
                record.Barred.Remove(account.Value.Id);
                record.Builders.Add(account.Value.Id);
            });
        // Moderators can't keep the owner of the folder out.
        if ((options.HostingPlayer != null || request.OwnsFolder) && account.Value.BannedUntil != null)
            account.Change(profile => profile.BannedUntil = null);
        return Sessions.Open(new(account, world.Value.Id, request.Mode, request.Language));
    }

    // Builders create a new world by using a name that doesn't exist.
    SharedRecord<WorldRecord> FindWorld(SessionRequest request, ProfileRecord profile)
    {
        string name = request.World ?? SampleWorld;
        var world = int.TryParse(name, out int id) ? Worlds.Find(id) : Worlds.Find(name) ?? included.Find(name);
        if (world == null && (request.Mode != QBGameMode.Edit || profile.IsGuest || id != 0))
            throw new ArgumentException($"There is no world \"{name}\".");
        return world ?? Worlds.FindOrCreate(new WorldRecord { Name = name, Owner = profile.Id }, WorldFile.LoadNew());
    }

    // Two servers with the same data would overwrite each other's changes.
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
            throw new ServerStartException($"The folder {folder} can't be written to.", exception);
        }
    }

    /// <summary>The system's error code on Linux, macOS and Windows.</summary>
    static bool IsSharingViolation(IOException exception) => (exception.HResult & 0xFFFF) is 11 or 35 or 32;

    static SharedDatabase OpenDatabase(ServerOptions options)
    {
        try
        {
            return new(options.DataFolder, options.Writing);
        }
        catch (SqliteException exception) when (!Database.IsDiskFull(exception))
        {
            throw new ServerStartException($"The accounts in {options.DataFolder} can't be read: {exception.Message}", exception);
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
            throw new ServerStartException($"Can't listen on {new IPEndPoint(options.Address, port)}: "
                + (isTaken ? "another program uses it already, or it isn't an address of this machine." : exception.Message), exception);
        }
    }
}
