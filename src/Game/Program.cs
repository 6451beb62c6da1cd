using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Game;

if (args is ["stage", ..])
    return StageRunner.Run(args[1..]);

var options = StartOptions.Read(args);
if (options.Problem is not null)
    return Fail(options.Problem);
if (Window.Open("Pavuro", options.Width, options.Height, options.OffScreen) is { } missing)
    return Fail(missing);
if (!options.OffScreen)
    Audio.Open();

Window.SetIcon(Assets.Texture("interface/logo"));
TestScenes.Register();
var script = options.Script is null ? null : new StageScript(options.Script, options.Out);
if (script is null)
    Scenes.Load(options.Scene ?? "Light");
Window.Run(script is null ? null : script.Step);
Scenes.Clear();
Audio.Close();
Window.Close();
return script?.Failure is { } failure ? Fail(failure) : 0;

static int Fail(string reason)
{
    Console.Error.WriteLine(reason);
    return 1;
}
