using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Pavuro.Stage;

namespace Pavuro.Game.Tests;

/// <summary>Plays scripts in the real program, off screen.</summary>
public abstract class StageFixture : IDisposable
{
    /// <summary>Frames per second. Low, because nobody watches, and other tests run on the same machine.</summary>
    const int PictureRate = 1;

    /// <summary>Lengths of the scripts that wait for a free place.</summary>
    static readonly List<int> waiting = [];

    // Scripts are too short to benefit from tiered compilation or from several rendering threads.
    static StageFixture()
    {
        Environment.SetEnvironmentVariable("DOTNET_TC_CallCounting", "0");
        Environment.SetEnvironmentVariable("DOTNET_EnableWriteXorExecute", "0");
        Environment.SetEnvironmentVariable("LP_NUM_THREADS", "0");
    }

    /// <summary>Output folder for images and sounds.</summary>
    protected string Folder { get; } = Directory.CreateTempSubdirectory("pavuro-stage").FullName;

    /// <summary>The server's folder for accounts and worlds, if the next scripts need them, too.</summary>
    protected string? ServerFolder { get; set; }

    /// <summary>Whether the server uses the extensions of the standard protocol.</summary>
    protected bool UsesExtensions { get; set; } = true;

    public void Dispose()
    {
        Directory.Delete(Folder, true);
        GC.SuppressFinalize(this);
    }

    /// <summary>The positions that <c>print position</c> has written.</summary>
    protected static Vector3[] Positions(string output) =>
    [
        .. Regex.Matches(output, @"position (\S+) (\S+) (\S+)")
            .Select(found => new Vector3(Number(found, 1), Number(found, 2), Number(found, 3))),
    ];

    /// <summary>Plays each script in its own client, on a shared server.</summary>
    protected Task<(int Code, string Output)> Play(params string[] scripts) => Play("240x135", scripts);

    /// <param name="subfolder">For the output, if scripts with the same images play at the same time.</param>
    /// <param name="options">Further options of <c>./stage</c>.</param>
    protected async Task<(int Code, string Output)> Play(string size, string[] scripts, string subfolder = "", params string[] options)
    {
        string folder = Directory.CreateDirectory(Path.Combine(Folder, subfolder)).FullName;
        string[] files = [.. scripts.Select((_, i) => Path.Combine(folder, i == 0 ? "script.txt" : $"script{i + 1}.txt"))];
        for (int i = 0; i < files.Length; i++)
            File.WriteAllText(files[i], scripts[i]);
        string[] server = ServerFolder is null ? [] : ["--server", ServerFolder],
            extensions = UsesExtensions ? [] : ["--extensions", "no"];
        using var place = await Place(scripts.Sum(script => script.Length));
        var written = new StringWriter { NewLine = "\n" };
        var output = TextWriter.Synchronized(written);
        // The shared server is part of this process.
        int code = await Task.Factory.StartNew(() => new StageRunner(output, output, StagePlayers.Clients)
            .Run(["--size", size, "--pictures", $"{PictureRate}", "--out", folder, .. options, .. server, .. extensions, .. files]),
            TaskCreationOptions.LongRunning);
        return (code, written.ToString());
    }

    /// <summary>
    /// Waits for a free place among all games that the user runs on this machine, whatever has started them. If too many start at the same
    /// time, none is ready in time, and with fewer in parallel, more can reuse a client. Longer scripts go first, so that none has to play
    /// alone at the end.
    /// </summary>
    static async Task<IDisposable> Place(int length)
    {
        string folder = Directory.CreateDirectory(Path.Combine(Path.GetTempPath(), $"pavuro-places-{Environment.UserName}")).FullName;
        lock (waiting)
            waiting.Add(length);
        for (int i = 0; ; i = (i + 1) % Environment.ProcessorCount)
        {
            await Task.Delay(10);
            lock (waiting)
            {
                if (waiting.Max() > length)
                    continue;
                try
                {
                    var place = new FileStream(Path.Combine(folder, $"{i}"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                    waiting.Remove(length);
                    return place;
                }
                catch (IOException)
                {
                }
            }
        }
    }

    static float Number(Match found, int group) => float.Parse(found.Groups[group].Value, CultureInfo.InvariantCulture);
}
