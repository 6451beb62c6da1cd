using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Pavuro.Game.Tests;

/// <summary>Plays scripts in the real program, off screen.</summary>
public abstract class StageFixture : IDisposable
{
    /// <summary>Pictures a second: nobody looks, and others play on the same machine.</summary>
    const int PictureRate = 10;

    /// <summary>Where they save what they see and hear.</summary>
    protected string Folder { get; } = Directory.CreateTempSubdirectory("pavuro-stage").FullName;

    /// <summary>Where the server keeps accounts and worlds, if they are to stay for the next scripts.</summary>
    protected string? ServerFolder { get; set; }

    public void Dispose()
    {
        Directory.Delete(Folder, true);
        GC.SuppressFinalize(this);
    }

    /// <summary>What <c>print position</c> has told.</summary>
    protected static Vector3[] Positions(string output) =>
    [
        .. Regex.Matches(output, @"position (\S+) (\S+) (\S+)")
            .Select(found => new Vector3(Number(found, 1), Number(found, 2), Number(found, 3))),
    ];

    /// <summary>One client for each script. They meet on one server.</summary>
    protected Task<(int Code, string Output)> Play(params string[] scripts) => Play("240x135", scripts);

    protected async Task<(int Code, string Output)> Play(string size, string[] scripts)
    {
        string[] files = [.. scripts.Select((_, i) => Path.Combine(Folder, i == 0 ? "script.txt" : $"script{i + 1}.txt"))];
        for (int i = 0; i < files.Length; i++)
            File.WriteAllText(files[i], scripts[i]);
        string program = Path.Combine(AppContext.BaseDirectory, "pavuro.dll");
        string[] server = ServerFolder is null ? [] : ["--server", ServerFolder];
        var start = new ProcessStartInfo("dotnet",
            [program, "stage", "--size", size, "--pictures", $"{PictureRate}", "--out", Folder, .. server, .. files])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        using var process = Process.Start(start)!;
        var (output, errors) = (process.StandardOutput.ReadToEndAsync(), process.StandardError.ReadToEndAsync());
        await process.WaitForExitAsync();
        return (process.ExitCode, await output + await errors);
    }

    static float Number(Match found, int group) => float.Parse(found.Groups[group].Value, CultureInfo.InvariantCulture);
}
