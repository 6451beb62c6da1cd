using System.Globalization;
using System.Net;
using System.Runtime.InteropServices;
using System.Text;
using Pavuro.Model;
using Pavuro.Server;

const string Usage = """
    Options: [--data FOLDER] [--address IP] [--host NAME] [--port N] [--web-port N] [--files FOLDER] [--admin NAME] [--member NAME]
             [--show ads|promotions] [--page NAME=ADDRESS]
    Serves this machine alone unless given another address (0.0.0.0 for everybody).
    --port is the UDP port of the game, --web-port the TCP port of its web requests: players elsewhere have to reach both.
    Left out, they are those of the last time, or else chosen at random.
    Administrators can remove players; members have their membership for a month from now. There may be several of each.
    Pages are those of a site around the game: signup, login, elite, gold, profile, idle, disconnected, main,
    sister (to which some guests are invited).
    Prints the argument with which one player starts the game (pavuroPackage:…). It is that player's account: treat it like a password.
    For that player: [--player NAME] [--world NAME] [--mode play|edit|charactereditor] [--language en_US|de_DE]
    Run it again while the server runs, or a game (with its --server FOLDER as --data), and it prints the next player's.
    """;

// Numbers are written and read in one way, whatever the system's region.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
// Names of players and worlds can contain any character.
if (OperatingSystem.IsWindows())
    Console.OutputEncoding = Encoding.UTF8;
if (args.Contains("--help"))
{
    Console.WriteLine(Usage);
    return 0;
}
try
{
    return Serve();
}
catch (Exception exception) when (exception is ServerFailure or ArgumentException or IOException)
{
    return Fail(exception.Message);
}

int Serve()
{
    var options = new ServerOptions { Log = Console.WriteLine };
    var request = new SessionRequest();
    var settings = new List<string>();
    for (int i = 0; i < args.Length; i += 2)
    {
        string name = args[i], value = i + 1 < args.Length ? args[i + 1] : "";
        if (name is not ("--data" or "--player" or "--world" or "--mode" or "--language"))
            settings.Add(name);
        switch (name)
        {
            case "--data": options.DataFolder = Text(); break;
            case "--address": options.Address = IPAddress.TryParse(value, out var address)
                ? address
                : throw Wrong("an address such as 0.0.0.0"); break;
            case "--host": options.PublicHost = Text(); break;
            case "--port": options.GamePort = Port(); break;
            case "--web-port": options.WebPort = Port(); break;
            case "--files": options.StreamedFiles = Directory.Exists(value) ? value : throw Wrong("a folder that there is"); break;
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
            default: throw new ArgumentException($"There is no argument {name}; --help tells which there are.");
        }

        string Text() => value != "" ? value : throw Wrong("a value");

        int Port() => ushort.TryParse(value, out ushort port) ? port : throw Wrong("a number up to 65535");

        ArgumentException Wrong(string expected) => new($"{name} needs {expected}, not \"{value}\".");
    }

    using var server = Start(options, request, settings);
    if (server == null)
        return 0;
    Console.WriteLine($"Game on {server.GameAddress}, services on {server.WebAddress}");
    Console.WriteLine(server.CreateSessionPackage(request));
    var stopped = new TaskCompletionSource();
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    return Task.WhenAny(stopped.Task, server.Ended).Result == stopped.Task
        ? 0
        : Fail($"The server has to stop: {server.Ended.Result!.Message}");

    void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        stopped.TrySetResult();
    }
}

// Each player needs an argument of his own: a server that runs already makes one more.
static GameServer? Start(ServerOptions options, SessionRequest request, List<string> settings)
{
    try
    {
        return GameServer.Start(options);
    }
    catch (FolderInUseException)
    {
        if (RunningServer.CreateSessionPackage(options.DataFolder, request) is not { } package)
            throw;
        Console.WriteLine(settings.Count == 0 ? "The server runs already."
            : $"The server runs already, perhaps beside a game. It takes {string.Join(", ", settings)} only when it starts.");
        Console.WriteLine("One more player starts with:");
        Console.WriteLine(package);
        return null;
    }
}

static int Fail(string reason)
{
    Console.Error.WriteLine(reason);
    return 1;
}
