using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Pavuro.Stage;

/// <summary>An invisible screen with its own keyboard and mouse.</summary>
sealed class VirtualScreen : IDisposable
{
    /// <summary>Larger than most windows, as on real computers.</summary>
    const string Size = "1920x1080x24";

    /// <summary>Needed to simulate keys and mouse movements there.</summary>
    static readonly string[] libraries = ["libXtst.so.6", "libXi.so.6"];

    readonly Process server;

    VirtualScreen(Process server, string name) => (this.server, Name) = (server, name);

    /// <summary>The display name that programs connect to.</summary>
    internal string Name { get; }

    /// <summary><exception cref="StageException">This computer can't provide a virtual screen.</exception></summary>
    internal static VirtualScreen Open()
    {
        if (Array.Find(libraries, static library => !NativeLibrary.TryLoad(library, out _)) is { } absent)
            throw new StageException($"There is no virtual screen: {absent} is missing.");
        // Uses the first free display number and prints it. Ends with the last program on it, even if nobody closes it.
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
