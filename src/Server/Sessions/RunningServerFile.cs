using System.Net;
using System.Net.Http.Json;
using System.Text.Json;

namespace Pavuro.Server;

/// <summary>
/// A file in the data folder with the address of its server and the key for opening sessions, so that a second game on this machine can
/// join it. Everybody who can read the folder could change its accounts anyway.
/// </summary>
public sealed record RunningServerFile(string Address, string Key)
{
    const string FileName = "running.json";

    /// <summary>Requests a session from the server that uses the folder; null if there is none.</summary>
    /// <exception cref="ServerStartException">The server can't open sessions.</exception>
    /// <exception cref="ArgumentException">There is no such world.</exception>
    public static string? CreateSessionPackage(string dataFolder, SessionRequest request)
    {
        try
        {
            var note = Read(Path.Combine(dataFolder, FileName));
            // The server is on this machine, where a proxy can't reach it.
            using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = GameServer.Timeout };
            using var answer = web.PostAsJsonAsync(note.Address + "packages/" + note.Key, request).GetAwaiter().GetResult();
            string text = answer.Content.ReadAsStringAsync().GetAwaiter().GetResult();
            if (answer.StatusCode == HttpStatusCode.InsufficientStorage)
                throw new ServerStartException(text);
            if (answer.StatusCode == HttpStatusCode.UnprocessableEntity)
                throw new ArgumentException(text);
            return answer.IsSuccessStatusCode ? text : null;
        }
        catch (Exception exception) when (exception is IOException or JsonException or HttpRequestException or OperationCanceledException)
        {
            // There is no file, or a killed server has left it behind.
            return null;
        }
    }

    /// <summary>Whether a server uses the folder and has started. A killed server leaves the file behind.</summary>
    internal static bool Exists(string dataFolder) => File.Exists(Path.Combine(dataFolder, FileName));

    internal void Leave(string dataFolder)
    {
        string path = Path.Combine(dataFolder, FileName);
        File.Delete(path);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(path, options);
        JsonSerializer.Serialize(file, this);
    }

    internal static void Remove(string dataFolder)
    {
        try
        {
            File.Delete(Path.Combine(dataFolder, FileName));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // On Windows another program, such as a virus scanner, may be reading the file. Clients ignore files of stopped servers.
        }
    }

    static RunningServerFile Read(string path)
    {
        // By default, Windows doesn't let the server delete the file while it is open here.
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        return JsonSerializer.Deserialize<RunningServerFile>(file)!;
    }
}
