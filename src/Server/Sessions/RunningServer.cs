using System.Net;
using System.Net.Http.Json;
using System.Text.Json;

namespace Pavuro.Server;

/// <summary>
/// A note in the data folder that says where its server is and how to ask it for sessions, so that a game started beside
/// another one joins it. Whoever can read the folder could do everything to its accounts anyhow.
/// </summary>
public sealed record RunningServer(string Address, string Key)
{
    const string FileName = "running.json";

    /// <summary>Asks the server that works on the folder for a session; null when none does.</summary>
    /// <exception cref="ServerFailure">It can't open any.</exception>
    /// <exception cref="ArgumentException">There is no such world.</exception>
    public static string? CreateSessionPackage(string dataFolder, SessionRequest request)
    {
        try
        {
            var note = Read(Path.Combine(dataFolder, FileName));
            // The server is on this machine, where a proxy can't reach it.
            using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromSeconds(3) };
            using var answer = web.PostAsJsonAsync(note.Address + "packages/" + note.Key, request).GetAwaiter().GetResult();
            string text = answer.Content.ReadAsStringAsync().GetAwaiter().GetResult();
            if (answer.StatusCode == HttpStatusCode.InsufficientStorage)
                throw new ServerFailure(text);
            if (answer.StatusCode == HttpStatusCode.UnprocessableEntity)
                throw new ArgumentException(text);
            return answer.IsSuccessStatusCode ? text : null;
        }
        catch (Exception exception) when (exception is IOException or JsonException or HttpRequestException or OperationCanceledException)
        {
            // No note, or one that a killed server has left behind.
            return null;
        }
    }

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

    static RunningServer Read(string path)
    {
        // By default, Windows doesn't let the server delete the file while it is open here.
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        return JsonSerializer.Deserialize<RunningServer>(file)!;
    }
}
