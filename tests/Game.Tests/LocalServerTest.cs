/*
 * Starts a LocalServer on a port that is already taken, and checks that it logs the reason and
 * that the same instance starts once the port is free.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Pavuro.Game.Tests;

public sealed class LocalServerTest
{
    /// <summary>The login screen starts the server again each time it opens, because nothing else does there.</summary>
    [Fact]
    public void LocalServer_PortWasTaken_ExplainsAndStartsLater()
    {
        string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
        var log = new BlockingCollection<string>();
        // Port 0 lets the system choose a free port, which then stays occupied until this socket
        // is disposed.
        var other = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        int port = ((IPEndPoint)other.Client.LocalEndPoint!).Port;
        using (var server = new LocalServer(new() { DataFolder = folder, GamePort = port, Log = log.Add }))
        {
            server.Begin();
            // Waits for the message, because it may arrive after Begin has returned.
            Assert.True(log.TryTake(out string? reason, TimeSpan.FromSeconds(30)));
            Assert.Contains("another program uses it already", reason);
            other.Dispose();
            server.Begin();
            Assert.True(SpinWait.SpinUntil(() => File.Exists(Path.Combine(folder, "running.json")), TimeSpan.FromSeconds(30)));
        }
        // The server is disposed by now, so it no longer uses the folder.
        Directory.Delete(folder, true);
    }
}
