using System.Net;
using System.Net.Sockets;
using System.Text.Json;

namespace Pavuro.Server;

/// <summary>
/// The ports that the server used last time. Players were given its address, so their sessions still work after a restart if the ports stay
/// the same.
/// </summary>
/// <param name="Game">0 for none, also for <paramref name="Web"/>.</param>
sealed record SavedPorts(int Game, int Web)
{
    const string FileName = "ports.json";

    /// <summary>Returns the ports that are still free.</summary>
    public static SavedPorts Find(ServerOptions options)
    {
        var former = Read(options.DataFolder);
        bool isWebFree = IsFree(former.Web, SocketType.Stream, ProtocolType.Tcp);
        if (!isWebFree && options.WebPort == 0)
            options.Log($"Another program uses port {former.Web}. Earlier start commands only work with --web-port {former.Web}.");
        return new(IsFree(former.Game, SocketType.Dgram, ProtocolType.Udp) ? former.Game : 0, isWebFree ? former.Web : 0);

        bool IsFree(int port, SocketType type, ProtocolType protocol)
        {
            try
            {
                using var socket = new Socket(options.Address.AddressFamily, type, protocol);
                socket.Bind(new IPEndPoint(options.Address, port));
                return true;
            }
            catch (Exception exception) when (exception is SocketException or ArgumentOutOfRangeException)
            {
                return false;
            }
        }
    }

    /// <summary>Saves the ports for the next start.</summary>
    public void Keep(string dataFolder)
    {
        try
        {
            if (Read(dataFolder) != this)
                File.WriteAllText(Path.Combine(dataFolder, FileName), JsonSerializer.Serialize(this));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The disk is full, or the file belongs to somebody else. Players can play anyway.
        }
    }

    public static SavedPorts Read(string dataFolder)
    {
        try
        {
            return JsonSerializer.Deserialize<SavedPorts>(File.ReadAllText(Path.Combine(dataFolder, FileName))) ?? new(0, 0);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            return new(0, 0);
        }
    }
}
