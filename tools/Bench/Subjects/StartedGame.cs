using System.Diagnostics;

namespace Pavuro.Bench;

/// <summary>
/// The game as players start it: the published program with its own server, at its first start on a computer. Only the window is off
/// screen.
/// </summary>
sealed class StartedGame : IDisposable
{
    const string Script = """
        join sample play as Bench
        until steering
        print position
        hold W 3
        print position
        until 60 s
        """;

    /// <summary>The copy beside this program has packages that aren't compiled ahead of time.</summary>
    static readonly string program =
        Path.Combine(AppContext.BaseDirectory, "../../../../../tools/Stage/bin/Release/net10.0/Pavuro.Stage.dll");

    readonly string folder = Directory.CreateTempSubdirectory("pavuro-bench-").FullName;
    readonly Process process;

    public StartedGame()
    {
        string script = Path.Combine(folder, "script.txt");
        File.WriteAllText(script, Script);
        var start = new ProcessStartInfo("dotnet") { RedirectStandardOutput = true };
        foreach (string argument in (string[])[program, "--script", script, "--server", folder, "--out", folder])
            start.ArgumentList.Add(argument);
        process = Process.Start(start)!;
    }

    /// <summary>Memory use of the game.</summary>
    public double Megabytes
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1024.0 / 1024.0;
        }
    }

    /// <summary>Returns the player's position, when they have joined the world or finished walking.</summary>
    public string ReadPosition()
    {
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith("position ", StringComparison.Ordinal))
                return line;
        throw new InvalidDataException("The game ended before the player could move.");
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(folder, true);
    }
}
