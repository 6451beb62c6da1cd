/*
 * Runs the game server as a child process, so that its processor time and memory can be read apart
 * from those of the benchmark. The constructor returns only when the server has printed its first
 * session package; after that, OpenSession can create sessions through the shared data folder.
 */
using System.Diagnostics;
using System.Text;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>A game server in its own process, which ends with this one.</summary>
sealed class ServerProcess : IDisposable
{
    readonly Process process;
    readonly string folder = Directory.CreateTempSubdirectory("pavuro-bench-").FullName;

    /// <param name="prepare">Adds worlds before the server starts.</param>
    public ServerProcess(Action<GameServer>? prepare = null)
    {
        // This temporary server is disposed before the process starts, because both use the same
        // folder.
        if (prepare is not null)
            using (var server = GameServer.Start(new() { DataFolder = folder }))
                prepare(server);
        process = Process.Start(new ProcessStartInfo("dotnet",
            [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", folder]) { RedirectStandardOutput = true })!;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Dispose();
        string line;
        do
            line = process.StandardOutput.ReadLine()!;
        while (!line.StartsWith("pavuroPackage:", StringComparison.Ordinal));
        // Keeps reading, because a full output pipe would block the server.
        _ = process.StandardOutput.ReadToEndAsync();
    }

    public TimeSpan ProcessorTime
    {
        get
        {
            // Process caches its figures, so without this, a second reading could repeat the
            // first.
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    /// <summary>Memory use of the server.</summary>
    public double Megabytes
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1024.0 / 1024.0;
        }
    }

    public void Dispose()
    {
        // Dispose runs again when this program exits, and then has nothing left to do.
        if (process.HasExited)
            return;
        process.Kill();
        process.WaitForExit();
        Directory.Delete(folder, true);
    }

    /// <summary>Returns the URL of a session, for a <see cref="Walker"/>.</summary>
    public string OpenSession(SessionRequest request) =>
        Encoding.UTF8.GetString(Convert.FromBase64String(RunningServerFile.CreateSessionPackage(folder,
            request)!["pavuroPackage:".Length..]));
}
