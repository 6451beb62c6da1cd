using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Pavuro.Stage;

/// <summary>A screen that nobody sees, with keyboard and mouse of its own.</summary>
sealed class VirtualScreen : IDisposable
{
    /// <summary>Larger than most windows: as elsewhere, there is more than the game.</summary>
    const string Size = "1920x1080x24";

    /// <summary>Without them nobody can press a key there, or turn by the mouse.</summary>
    static readonly string[] libraries = ["libXtst.so.6", "libXi.so.6"];

    readonly Process server;

    VirtualScreen(Process server, string name) => (this.server, Name) = (server, name);

    /// <summary>By which programs find it.</summary>
    internal string Name { get; }

    /// <exception cref="StageException">This machine has none to offer.</exception>
    internal static VirtualScreen Open()
    {
        if (Array.Find(libraries, static library => !NativeLibrary.TryLoad(library, out _)) is { } absent)
            throw new StageException($"There is no virtual screen: {absent} is missing.");
        // It takes the first number that is free, tells which, and ends with the last program on it, even if nobody closes it.
        var start = new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", Size, "-nolisten", "tcp", "-terminate"])
            { RedirectStandardOutput = true, RedirectStandardError = true };
        try
        {
            var server = Process.Start(start)!;
            string said = "";
            server.ErrorDataReceived += (_, line) => said += line.Data + "\n";
            server.BeginErrorReadLine();
            if (server.StandardOutput.ReadLine() is { } number)
                return new(server, ":" + number);
            server.WaitForExit();
            throw new StageException($"There is no virtual screen: {said}");
        }
        catch (Win32Exception)
        {
            throw new StageException("There is no virtual screen: Xvfb is missing.");
        }
    }

    public void Dispose()
    {
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }
}
