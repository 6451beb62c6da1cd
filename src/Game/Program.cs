/*
 * Runs the game, or hands over to the server's assembly when the first argument is "server". It
 * reads the options and turns down wrong ones before a window exists, begins the local server in
 * the background if a world is to be joined, registers the scenes and opens the window. Then a
 * login, a test scene, a script or a session request decides what is entered. The loop at the end
 * runs frames and, for scripts, starts over with a new launcher while further scripts come. The
 * exit code is 0, or 1 after Fail.
 */
using System.Globalization;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Game;
using Pavuro.Model;
using Pavuro.Server;

// Numbers are written and read in one way, whatever the system's region. Texts for players use the format of their language.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is ["server", ..])
    return AppDomain.CurrentDomain.ExecuteAssemblyByName(typeof(GameServer).Assembly.GetName(), args[1..]);

WindowsConsole.CloseOwn();
var options = StartOptions.Read(args);
var script = IGameScript.Current;
if (options.Help)
{
    Console.WriteLine(StartOptions.Usage);
    return 0;
}
if (options.Problem is not null)
    return Fail($"{options.Problem}\n{StartOptions.Usage}");
if (options.Scene is { } name && !TestScenes.Names.Contains(name))
    return Fail($"There is no scene \"{name}\". There are {string.Join(", ", TestScenes.Names)}.");
if (!LoggerManager.HasReader)
    _ = new ProxyLogHandler { FilterLogTypeConsoleWrite = LogType.Warning };
using var log = new ConsoleLog(Console.Out);
var serverOptions = new ServerOptions { Log = line => log.Write("Server: " + line), SkipsCheatChecks = script is not null };
// The default folder belongs to the system's user. Several people can share another one.
bool ownsFolder = options.ServerFolder is null;
// The local player counts as host only if a person plays without a login, and the folder counts as
// his only if none was named.
if (script is null && options.Login is null)
    (serverOptions.HostingPlayer, serverOptions.IsFolderOfHost) = (StartOptions.LocalPlayer, ownsFolder);
if (options.ServerFolder is { } folder)
    serverOptions.DataFolder = folder;
if (options.Login is not null)
{
    PavuroSettingsContainer.Current = new() { ShowDebugLogin = true };
    (serverOptions.AcceptsDevelopers, serverOptions.GamePort) = (true, KioskLogin.Port);
}
WebRequest.FindIncluded = IncludedFiles.Find;
using var server = new LocalServer(serverOptions);
bool joinsGame = options.Login is not null || (script?.JoinsGame ?? options.Scene is null);
if (joinsGame && options.SessionPackage is null)
    server.Begin();

GameScenes.Register(options.Touch);
TestScenes.Register();
Action? meanwhile = joinsGame ? GameScenes.Prepare : null;
// Sound services can be slow to respond, or never do. The game doesn't wait for them, and has sound as soon as the device is open.
if (!options.OffScreen && script is null)
    _ = Task.Run(Audio.Open);
// The result is null on success, otherwise the reason why there is no window, which ends the
// program with exit code 1.
if (Window.Open("Pavuro", options.Width, options.Height, options.OffScreen, meanwhile, !options.HasSize) is { } missing)
    return Fail(missing);
Window.FrameRateLimit = options.PictureRate ?? double.PositiveInfinity;

Window.SetIcon(Assets.Texture("interface/logo"));
CloseApp.CountPlayers = server.CountPlayers;
Window.MayClose = CloseApp.MayCloseWindow;
var launcher = new GameLauncher(server);
script?.Start(launcher);
if (options.Login is { } login)
{
    launcher.EnterBy(login);
}
else if (options.Scene is not null)
{
    Scenes.Load(options.Scene);
}
else if (script is null)
{
    if (options.SessionPackage is { } package)
        launcher.Enter(package);
    else
        launcher.Enter(new SessionRequest
        {
            World = options.World, Player = StartOptions.LocalPlayer, OwnsFolder = ownsFolder, Mode = options.Mode,
            Language = TM.SystemLanguage,
        });
}
while (true)
{
    // A script that has ended leaves this loop without a question. In the other cases, also
    // without a script, the launcher decides whether frames go on.
    do
        Window.Run(AfterFrame);
    while (script is not { HasEnded: true } && launcher.AsksWhetherToGoOn());
    Scenes.Clear();
    Audio.Close();
    // This pattern also matches when there is no script, so a person's game ends here. A script
    // that failed ends it too: TakeNext is asked only after a success.
    if (script is not { Failure: null } || script.TakeNext() is not { } serverFolder)
        break;
    serverOptions.DataFolder = serverFolder;
    launcher = new(server);
    script.Start(launcher);
}
Window.Close();
return (script is null ? GameLauncher.Failure : script.Failure) is { } failure ? Fail(failure) : 0;

void AfterFrame()
{
    // Reloading comes first, so that the script's step meets the scenes as they are afterwards.
    HotReload.Step();
    script?.Step();
}

static int Fail(string reason)
{
    WindowsConsole.ReportError(reason);
    return 1;
}
