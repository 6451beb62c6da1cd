/*
 * Starts the game server from command-line options, keeps it running until a signal or a failure
 * ends it, and prints the argument with which a player starts the game. The top-level code sets up
 * the console, answers a request for help and turns expected exceptions into an exit code, while
 * Serve does the rest. Serve first reads the arguments into server options and a session request,
 * then tries to start the server. If one runs already, it only prints a package for one more
 * player and returns. Otherwise the main thread blocks until Stop, called on a signal, completes a
 * task or the server ends by itself.
 */
using System.Globalization;
using System.Net;
using System.Runtime.InteropServices;
using System.Text;
using Pavuro.Model;
using Pavuro.Server;

const string Usage = """
    Options: [--data FOLDER] [--address IP] [--host NAME] [--port N] [--web-port N] [--files FOLDER] [--admin NAME] [--member NAME]
             [--show ads|promotions] [--page NAME=ADDRESS]
    Only this machine can connect, unless --address is set (0.0.0.0 for everybody). If this machine has several addresses in one
    network, as is usual with IPv6, use the one that players connect to.
    --port is the UDP port of the game, and --web-port the TCP port of its web requests. Players elsewhere must be able to reach both.
    By default, the server uses the same ports as last time, or random ones.
    Administrators can remove players. Members get a membership for a month from now. Both options can be repeated.
    Pages belong to a website around the game: signup, login, elite, gold, profile, idle, disconnected, main,
    sister (to which some guests are invited).
    Prints the argument with which one player starts the game (pavuroPackage:…). It is that player's account: treat it like a password.
    For that player: [--player NAME] [--world NAME] [--mode play|edit|charactereditor] [--language en_US|de_DE]
    To get an argument for another player, run this again while the server or a game is running. If the game was started with
    --server FOLDER, use --data FOLDER.
    """;

// Numbers have the same format in every region.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
// Names of players and worlds can contain any character.
if (OperatingSystem.IsWindows())
    Console.OutputEncoding = Encoding.UTF8;
// Checked before anything is parsed, so it works at any position and beside invalid options.
if (args.Contains("--help"))
{
    Console.WriteLine(Usage);
    return 0;
}
// Only these three kinds are reported as a plain message with exit code 1. Anything else is
// unexpected and ends the process with its stack trace.
try
{
    return Serve();
}
catch (Exception exception) when (exception is ServerStartException or ArgumentException or IOException)
{
    return Fail(exception.Message);
}

int Serve()
{
    // Declared first and therefore disposed last, so it can still be written to while the server
    // shuts down.
    using var log = new ConsoleLog(Console.Out);
    var options = new ServerOptions { Log = log.Write };
    var request = new SessionRequest { Language = "" };
    var settings = new List<string>();
    // Arguments are read in pairs. If the last option has no value, it gets an empty one, so a
    // final --port fails with: --port needs a number up to 65535, not "".
    for (int i = 0; i < args.Length; i += 2)
    {
        string name = args[i], value = i + 1 < args.Length ? args[i + 1] : "";
        // Collects the options that have no effect if a server runs already, for the message
        // below. The excepted ones still matter then.
        if (name is not ("--data" or "--player" or "--world" or "--mode" or "--language"))
            settings.Add(name);
        switch (name)
        {
            case "--data": options.DataFolder = Text(); break;
            case "--address": options.Address = IPAddress.TryParse(value, out var address)
                ? address
                : throw Wrong("an address such as 0.0.0.0"); break;
            // Brackets are removed before they are added, so ::1 and [::1] both become [::1].
            case "--host": options.PublicHost = Uri.CheckHostName(value) switch
            {
                UriHostNameType.Unknown => throw Wrong("a name or address without a port, such as example.org"),
                UriHostNameType.IPv6 => $"[{value.Trim('[', ']')}]",
                _ => value,
            }; break;
            case "--port": options.GamePort = Port(); break;
            case "--web-port": options.WebPort = Port(); break;
            case "--files": options.StreamedFiles = Directory.Exists(value) ? value : throw Wrong("an existing folder"); break;
            case "--member": options.Members = [.. options.Members, Text()]; break;
            case "--show" when value == "ads": options.ShowsAds = true; break;
            case "--show": options.ShowsPromotions = value == "promotions" ? true : throw Wrong("ads or promotions"); break;
            case "--page" when value.Split('=', 2) is [var page, var place] && Enum.TryParse<SitePage>(page, true, out var known)
                && Uri.TryCreate(place, UriKind.Absolute, out var link) && link.Scheme is "http" or "https":
                options.Pages[known] = link; break;
            case "--page": throw Wrong("the name of a page and a web address, such as signup=https://example.org/join");
            case "--admin": options.Administrators.Add(Text()); break;
            case "--player": request = request with { Player = Text() }; break;
            case "--world": request = request with { World = Text() }; break;
            case "--mode": request =
                request with { Mode = Enum.TryParse<QBGameMode>(value, true, out var mode)
                    ? mode
                    : throw Wrong("play, edit or charactereditor") }; break;
            case "--language": request = request with { Language = SessionRequest.Languages.Contains(value)
                ? value
                : throw Wrong(string.Join(" or ", SessionRequest.Languages)) }; break;
            default: throw new ArgumentException($"Unknown argument {name}. --help lists all of them.");
        }

        string Text() => value != "" ? value : throw Wrong("a value");

        int Port() => ushort.TryParse(value, out ushort port) ? port : throw Wrong("a number up to 65535");

        // Returns the exception instead of throwing it, so that callers can use it in throw
        // expressions.
        ArgumentException Wrong(string expected) => new($"{name} needs {expected}, not \"{value}\".");
    }

    // When this returns false, the package must be set, because it is printed without another
    // check.
    if (!GameServer.TryStart(options, request, out var server, out string? package))
    {
        // Each player needs a different argument.
        Console.WriteLine(settings.Count == 0 ? "The server runs already."
            : $"The server runs already, perhaps beside a game. It takes {string.Join(", ", settings)} only when it starts.");
        WarnIfLocal(package);
        Console.WriteLine("One more player starts with:");
        Console.WriteLine(package);
        return 0;
    }
    var stopped = new TaskCompletionSource();
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    // The terminal was closed. When a machine shuts down, this can also follow the other signal immediately.
    using var closed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
    // Stops before the registrations end, because on Windows these wait for the handler.
    using var running = server;
    Console.WriteLine($"Game on {server.GameAddress}, services on {server.WebAddress}");
    package = server.CreateSessionPackage(request);
    WarnIfLocal(package);
    Console.WriteLine(package);
    // Ended completes first only if no signal came before, and its result must then be an
    // exception, because the message is read from it.
    return Task.WhenAny(stopped.Task, server.Ended).Result == stopped.Task
        ? 0
        : Fail($"The server has stopped: {server.Ended.Result!.Message}");

    // Runs on another thread while the main thread waits. Completing the task wakes that thread,
    // which disposes the server on its way out of Serve.
    void Stop(PosixSignalContext signal)
    {
        // Prevents the default handling, which would end the process before the server is
        // disposed.
        signal.Cancel = true;
        // A second signal may arrive during the shutdown, and SetResult would throw then.
        stopped.TrySetResult();
        // If the console was closed or Windows shuts down, the process is killed as soon as this returns.
        if (OperatingSystem.IsWindows() && signal.Signal != PosixSignal.SIGINT)
            server.Ended.Wait();
    }

    // Otherwise hosts send it to players elsewhere, who can't connect.
    static void WarnIfLocal(string package)
    {
        if (GameServer.IsForThisMachine(package))
            Console.WriteLine("Only players on this machine can join. For others, start a server with --address before the game.");
    }
}

// Writes to the error stream, so that scripts reading the package from the output don't get the
// message instead.
static int Fail(string reason)
{
    Console.Error.WriteLine(reason);
    return 1;
}
