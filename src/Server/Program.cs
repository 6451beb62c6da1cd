using System.Net;
using System.Runtime.InteropServices;
using Pavuro.Model;
using Pavuro.Server;

var options = new ServerOptions { Log = Console.WriteLine };
var request = new SessionRequest();
for (int i = 0; i < args.Length; i++)
{
    string Value() => ++i < args.Length ? args[i] : throw new ArgumentException($"{args[^1]} needs a value");
    switch (args[i])
    {
        case "--data": options.DataFolder = Value(); break;
        case "--address": options.Address = IPAddress.Parse(Value()); break;
        case "--host": options.PublicHost = Value(); break;
        case "--port": options.GamePort = int.Parse(Value()); break;
        case "--web-port": options.WebPort = int.Parse(Value()); break;
        case "--files": options.StreamedFiles = Value(); break;
        case "--player": request = request with { Player = Value() }; break;
        case "--world": request = request with { World = Value() }; break;
        case "--mode": request = request with { Mode = Enum.Parse<QBGameMode>(Value(), ignoreCase: true) }; break;
        default:
            Console.Error.WriteLine("""
                pavuro-server [--data FOLDER] [--address IP] [--host NAME] [--port N] [--web-port N] [--files FOLDER]
                Serves this machine alone unless given another address (0.0.0.0 for everybody).
                Prints the argument with which a client plays here: [--player NAME] [--world NAME] [--mode play|edit|charactereditor]
                """);
            return 2;
    }
}

using var server = GameServer.Start(options);
Console.WriteLine($"Game on {server.GameAddress}, services on {server.WebAddress}");
Console.WriteLine(server.CreateSessionPackage(request));
using var stop = new ManualResetEventSlim();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
stop.Wait();
return 0;

void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    stop.Set();
}
