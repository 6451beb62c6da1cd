using System.Diagnostics;
using System.Text;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>A game server in a process of its own, which goes with this one.</summary>
sealed class ServerProcess
{
    readonly Process process;
    readonly string folder = Directory.CreateTempSubdirectory("pavuro-bench-").FullName;

    /// <param name="prepare">Puts worlds into it before it starts.</param>
    public ServerProcess(Action<GameServer>? prepare = null)
    {
        if (prepare is not null)
            using (var server = GameServer.Start(new() { DataFolder = folder }))
                prepare(server);
        process = Process.Start(new ProcessStartInfo("dotnet",
            [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", folder]) { RedirectStandardOutput = true })!;
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            process.Kill();
            process.WaitForExit();
            Directory.Delete(folder, true);
        };
        string line;
        do
            line = process.StandardOutput.ReadLine()!;
        while (!line.StartsWith("pavuroPackage:", StringComparison.Ordinal));
        _ = process.StandardOutput.ReadToEndAsync();
    }

    public TimeSpan ProcessorTime
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    /// <summary>The address of a session, for a <see cref="Walker"/>.</summary>
    public string OpenSession(SessionRequest request) =>
        Encoding.UTF8.GetString(Convert.FromBase64String(RunningServer.CreateSessionPackage(folder, request)!["pavuroPackage:".Length..]));
}
