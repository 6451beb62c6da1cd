/*
 * Runs scripts in parallel client processes against one shared data folder. Run sorts the
 * arguments, checks that the scripts exist, and starts a server in this process if a script has a
 * "join" line. Furnish then adds worlds and an admin to that server before Play starts the
 * clients. Play waits for them, passes on their output and stops them all at the first failure.
 * Server and temporary folder are cleared away in that order at the end.
 */
using System.Diagnostics;
using Pavuro.Server;

namespace Pavuro.Game;

/// <summary>Plays scripts side by side, each in a client process of its own, and tells how they ended.</summary>
sealed class StageRunner(TextWriter output, TextWriter errors)
{
    /// <summary>
    /// Returns 0 if all scripts succeed, 1 if a script or the server fails, and 2 for wrong
    /// arguments.
    /// </summary>
    internal int Run(string[] arguments)
    {
        var (options, scripts) = (new List<string>(), new List<string>());
        // An argument with "--" takes the next one as its value, so "--size 800x600 a b" gives one
        // option pair and two scripts. One in last place has no value and lands among the scripts,
        // which is why "--help" is looked for there.
        for (int i = 0; i < arguments.Length; i++)
        {
            if (arguments[i].StartsWith("--") && i + 1 < arguments.Length)
                options.AddRange([arguments[i], arguments[++i]]);
            else
                scripts.Add(arguments[i]);
        }
        if (scripts.Count == 0 || scripts.Contains("--help"))
        {
            errors.WriteLine("Usage: ./stage [--out DIR] [--size WxH] [--pictures RATE] [--controls touch] [--server DIR] SCRIPT…");
            return 2;
        }
        // Checked before anything is started or created, so a mistyped name leaves nothing behind.
        foreach (string script in scripts)
        {
            if (File.Exists(script))
                continue;
            errors.WriteLine($"There is no script \"{script}\".");
            return 2;
        }

        // Fresh accounts and worlds for every performance, shared by all who take part, unless they are to stay for the next.
        string? kept = options.IndexOf("--server") is var given and >= 0 ? options[given + 1] : null;
        string folder = kept ?? Directory.CreateTempSubdirectory("pavuro-stage-").FullName;
        // The clients receive the folder as an option too, so that they use the same one as the
        // server.
        if (kept is null)
            options.AddRange(["--server", folder]);
        try
        {
            // Declared inside the try block, the server is disposed before the finally block
            // deletes its folder.
            using var server = scripts.Exists(JoinsGame)
                ? GameServer.Start(new ServerOptions { DataFolder = folder, TrustsScripts = true,
                    Log = line => output.WriteLine("server: " + line),
                    Members = FindPlayers(scripts, "membership"), Newcomers = FindPlayers(scripts, "new") })
                : null;
            if (server is not null)
                Furnish(server, string.Concat(scripts.Select(File.ReadAllText)));
            return Play(scripts, options);
        }
        catch (ServerFailure failure)
        {
            errors.WriteLine(failure.Message);
            return 1;
        }
        finally
        {
            // Only the temporary folder is deleted; one given with "--server" stays.
            if (kept is null)
                Directory.Delete(folder, true);
        }
    }

    // join sample play as Mia with membership, join garden edit as One new
    static string[] FindPlayers(List<string> scripts, string what) =>
    [
        .. scripts.SelectMany(File.ReadLines).Select(StageWords.Split).Where(words => words is ["join", ..] && words.Contains(what))
            .Select(words => words.Word(words.IndexOf("as") + 1)).Distinct(),
    ];

    /// <summary>
    /// Worlds for trying things out, which only scripts can join, and somebody who keeps order and can afford everything.
    /// </summary>
    static void Furnish(GameServer server, string script)
    {
        // Level and experience are set together so that they agree.
        server.Profiles.FindOrCreate("Boss")
            .Change(static profile => (profile.User.IsAdmin, profile.User.Gold, profile.Level, profile.Xp) =
                (true, 20_000, 20, Levels.XpOf(20)));
        server.Worlds.FindOrCreate(new() { Name = "showroom", OpenToBuilders = true }, Showroom.Create());
        // A pitch is created if its name occurs anywhere in the joined text of the scripts, not
        // just in a "join" line.
        foreach (var (name, create) in Pitches.All.Where(pitch => script.Contains(pitch.Key)))
            server.Worlds.FindOrCreate(new() { Name = name, OpenToBuilders = true, Owner = server.Profiles.FindOrCreate("One").Value.Id },
                create());
    }

    internal static bool JoinsGame(string script) => File.ReadLines(script).Any(line => StageWords.Split(line) is ["join", ..]);

    /// <summary>
    /// The lists players, playing and scripts run in parallel: index i means the same client in all
    /// three, so they must be shortened together.
    /// </summary>
    int Play(List<string> scripts, List<string> options)
    {
        var players = scripts.ConvertAll(script => Start(script, options, scripts.Count > 1));
        // The handler reads the list when it is called, so clients that have been removed after
        // their exit are not killed again.
        Console.CancelKeyPress += (_, _) => players.ForEach(player => player.Kill());
        var playing = players.ConvertAll(player => player.WaitForExitAsync());
        while (playing.Count > 0)
        {
            // The index belongs to the array made from the list at this moment, so it is used
            // before anything is removed.
            int i = Task.WaitAny([.. playing]);
            var (player, script) = (players[i], scripts[i]);
            playing.RemoveAt(i);
            players.RemoveAt(i);
            scripts.RemoveAt(i);
            if (player.ExitCode == 0)
                continue;
            errors.WriteLine($"{script} failed (exit code {player.ExitCode}).");
            // The others may wait for it in vain.
            players.ForEach(other => other.Kill());
            // The killed clients must be gone before the caller disposes the server and deletes
            // the folder.
            Task.WaitAll([.. playing]);
            return 1;
        }
        return 0;
    }

    Process Start(string script, List<string> options, bool named)
    {
        // With several scripts, lines are marked with the script's file name, such as "mia: " for
        // mia.txt, to tell the clients apart.
        string prefix = named ? Path.GetFileNameWithoutExtension(script) + ": " : "";
        var program = typeof(StageRunner).Assembly;
        // Through "dotnet pavuro.dll", or from another program, its file has to be named.
        bool isItself = Path.GetFileNameWithoutExtension(Environment.ProcessPath) == program.GetName().Name;
        var start = new ProcessStartInfo(isItself ? Environment.ProcessPath! : "dotnet")
            { RedirectStandardOutput = true, RedirectStandardError = true };
        if (!isItself)
            start.ArgumentList.Add(program.Location);
        // Entries of ArgumentList need no quoting, so a path with spaces stays one argument.
        foreach (string argument in (IEnumerable<string>)[.. options, "--script", script])
            start.ArgumentList.Add(argument);
        var player = Process.Start(start)!;
        player.OutputDataReceived += (_, line) => Pass(output, line.Data);
        player.ErrorDataReceived += (_, line) => Pass(errors, line.Data);
        // Redirected output has to be read all the time, or a client that writes much would block
        // on a full pipe.
        player.BeginOutputReadLine();
        player.BeginErrorReadLine();
        return player;

        void Pass(TextWriter writer, string? line)
        {
            // A null line marks the end of the stream.
            if (line is not null)
                writer.WriteLine(prefix + line);
        }
    }
}
