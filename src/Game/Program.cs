using System.Globalization;
using Pavuro.Client.Flow;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Game;
using Pavuro.Model;
using Pavuro.Server;

if (args is ["stage", ..])
    return new StageRunner(Console.Out, Console.Error).Run(args[1..]);

var options = StartOptions.Read(args);
if (options.Help)
{
    Console.WriteLine(StartOptions.Usage);
    return 0;
}
if (options.Problem is not null)
    return Fail($"{options.Problem}\n{StartOptions.Usage}");
if (options.Scene is { } name && !TestScenes.Names.Contains(name))
    return Fail($"There is no scene \"{name}\". There are {string.Join(", ", TestScenes.Names)}.");
var serverOptions = new ServerOptions { Log = line => Log.Info("Server: " + line), TrustsScripts = options.Script is not null };
if (options.ServerFolder is { } folder)
    serverOptions.DataFolder = folder;
if (options.Login is not null)
{
    PavuroSettingsContainer.Current = new() { ShowDebugLogin = true };
    (serverOptions.AcceptsDevelopers, serverOptions.GamePort) = (true, ExhibitLogin.Port);
}
using var server = new LocalServer(serverOptions);
bool joinsGame = options.Login is not null || (options.Script is { } play ? StageRunner.JoinsGame(play) : options.Scene is null);
if (joinsGame && options.SessionPackage is null)
    server.Begin();

var script = options.Script is null ? null : new StageScript(options.Script, options.Out);
// Several play on one machine, and each is new to the game.
if (script is not null)
    Folders.Use(Path.Combine(serverOptions.DataFolder, "players", Environment.ProcessId.ToString()));
GameScenes.Register(options.Touch);
TestScenes.Register();
Action? meanwhile = joinsGame ? GameScenes.Prepare : null;
if (Window.Open("Pavuro", options.Width, options.Height, options.OffScreen, meanwhile) is { } missing)
    return Fail(missing);
if (options.PictureRate is { } rate)
    Window.PictureRate = rate;
if (!options.OffScreen)
    Audio.Open();

Window.SetIcon(Assets.Texture("interface/logo"));
var entrance = new Entrance(server);
if (script is not null)
{
    GameSteps.Register(entrance);
    WorldSteps.Register();
    EditorSteps.Register();
    CubeSteps.Register();
    LogicSteps.Register();
    NpcSteps.Register();
    SkySteps.Register();
    ScreenSteps.Register();
    WanderSteps.Register();
    FrameWatch.Register();
}
if (options.Login is { } login)
{
    entrance.EnterBy(login);
}
else if (options.Scene is not null)
{
    Scenes.Load(options.Scene);
}
else if (script is null)
{
    if (options.SessionPackage is { } package)
        entrance.Enter(package);
    else
        entrance.Enter(new SessionRequest
        {
            World = options.World, Player = Environment.UserName, Mode = options.Mode,
            Language = GetLanguage(),
        });
}
Action afterFrame = HotReload.Step;
if (script is not null)
    afterFrame += script.Step;
do
    Window.Run(afterFrame);
while (script is not { HasEnded: true } && entrance.AsksWhetherToGoOn());
Scenes.Clear();
Audio.Close();
Window.Close();
return (script is null ? Entrance.Failure : script.Failure) is { } failure ? Fail(failure) : 0;

// The machine's own, where the game speaks it.
static string GetLanguage() => CultureInfo.CurrentUICulture.TwoLetterISOLanguageName == "de" ? "de_DE" : "en_US";

static int Fail(string reason)
{
    Console.Error.WriteLine(reason);
    return 1;
}
