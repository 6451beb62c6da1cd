namespace Pavuro.Server.Tests;

/// <summary>A server with a data folder of its own, which goes when the test ends.</summary>
sealed class TestServer : IDisposable
{
    public TestServer(Action<ServerOptions>? change = null)
    {
        Options = new ServerOptions
        {
            DataFolder = Directory.CreateTempSubdirectory("pavuro-").FullName,
            SampleWorld = SmallIsland.Create,
        };
        change?.Invoke(Options);
        Server = GameServer.Start(Options);
    }

    public ServerOptions Options { get; }

    public GameServer Server { get; private set; }

    public void Restart()
    {
        Server.Dispose();
        Server = GameServer.Start(Options);
    }

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(Options.DataFolder, true);
    }
}
