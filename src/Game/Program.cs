using Pavuro.Engine;
using Pavuro.Game;

var options = StartOptions.Read(args);
if (options.Problem is not null)
{
    Console.Error.WriteLine(options.Problem);
    return 1;
}
if (Window.Open("Pavuro", options.Width, options.Height, options.OffScreen) is { } missing)
{
    Console.Error.WriteLine(missing);
    return 1;
}
Window.Run();
Window.Close();
return 0;
