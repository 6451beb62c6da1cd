using Pavuro.Server;

namespace Pavuro.Stage;

/// <summary>Plays scripts in parallel, each in its own client process, and reports the results.</summary>
/// <param name="clients">Processes to reuse. Null for new ones.</param>
sealed class StageRunner(TextWriter output, TextWriter errors, StageClients? clients = null)
{
    /// <summary>The option to play in a real window, with a separate screen for each client.</summary>
    internal const string InWindow = "--window";

    /// <summary>Whether the server has logged an unexpected exception.</summary>
    bool hasServerFailed;

    internal int Run(string[] arguments)
    {
        var (options, scripts) = (new List<string>(), new List<string>());
        for (int i = 0; i < arguments.Length; i++)
        {
            if (arguments[i] == InWindow)
                options.Add(InWindow);
            else if (arguments[i].StartsWith("--") && i + 1 < arguments.Length)
                options.AddRange([arguments[i], arguments[++i]]);
            else
                scripts.Add(arguments[i]);
        }
        if (scripts.Count == 0 || scripts.Contains("--help"))
        {
            errors.WriteLine("Usage: ./stage [--out DIR] [--size WxH] [--window] [--gpu yes] [--pictures RATE] [--controls touch] "
                + "[--server DIR] [--trust no] [--extensions no] SCRIPT…");
            return 2;
        }
        foreach (string script in scripts)
        {
            if (File.Exists(script))
                continue;
            errors.WriteLine($"There is no script \"{script}\".");
            return 2;
        }

        if (FindEndlessWait(scripts) is { } problem)
        {
            errors.WriteLine(problem);
            return 1;
        }

        // New accounts and worlds for each run, shared by all clients, unless the caller passes a folder to keep them.
        string? kept = TakeOut(options, "--server");
        bool isTrusted = TakeOut(options, "--trust") != "no", usesExtensions = TakeOut(options, "--extensions") != "no";
        string folder = kept ?? Directory.CreateTempSubdirectory("pavuro-stage-").FullName;
        string pictures = TakeOut(options, "--out") ?? "out";
        var since = DateTime.UtcNow;
        try
        {
            using var server = scripts.Exists(JoinsGame)
                ? GameServer.Start(new ServerOptions { DataFolder = folder, SkipsCheatChecks = isTrusted, UsesExtensions = usesExtensions,
                    Log = LogOfServer,
                    Members = FindPlayers(scripts, "membership"), PlayersWithHints = FindPlayers(scripts, "new") })
                : null;
            if (server is not null)
                GiveStartItems(server, string.Concat(scripts.Select(File.ReadAllText)));
            int code = Play(scripts.ConvertAll(script => new StageTurn(script, pictures, folder, since)), options);
            if (code != 0 || !hasServerFailed)
                return code;
            errors.WriteLine("The server has logged an exception.");
            return 1;
        }
        catch (ServerStartException failure)
        {
            errors.WriteLine(failure.Message);
            return 1;
        }
        finally
        {
            if (kept is null)
                Directory.Delete(folder, true);
        }
    }

    /// <summary>Players may not notice exceptions on the server, so scripts fail because of them. Only those have a stack trace.</summary>
    void LogOfServer(string line)
    {
        output.WriteLine("server: " + line);
        if (line.Contains("\n   at "))
            hasServerFailed = true;
    }

    /// <summary>Finds the first line that would wait for an image forever, because no other script saves it.</summary>
    static string? FindEndlessWait(List<string> scripts)
    {
        var lines = scripts.ConvertAll(script => new Queue<(string Place, List<string> Words)>(
            File.ReadLines(script).Select((line, i) => ($"{script}:{i + 1}", ScriptTokenizer.Split(line)))));
        var saved = new HashSet<string>();
        bool goOn = true;
        while (goOn)
        {
            goOn = false;
            foreach (var rest in lines)
                while (rest.TryPeek(out var line) && (line.Words is not ["await", var picture, ..] || IsSaved(picture)))
                {
                    goOn = true;
                    rest.Dequeue();
                    if (line.Words is ["shot", var name, ..])
                        saved.Add(name);
                    else if (line.Words is ["film" or "diary", var series, ..])
                        saved.Add(series + "-");
                    else if (line.Words is ["leave"])
                        rest.Clear();
                }
        }
        return lines.Find(rest => rest.Count > 0)?.Peek() is var (place, wait)
            ? $"{place}: {string.Join(' ', wait)}: no other script saves this image first."
            : null;

        bool IsSaved(string picture) => saved.Contains(picture) || saved.Contains(picture[..(picture.LastIndexOf('-') + 1)]);
    }

    // join sample play as Mia with membership, join garden edit as One new
    static string[] FindPlayers(List<string> scripts, string what) =>
    [
        .. scripts.SelectMany(File.ReadLines).Select(ScriptTokenizer.Split).Where(words => words is ["join", ..] && words.Contains(what))
            .Select(words => words.Word(words.IndexOf("as") + 1)).Distinct(),
    ];

    /// <summary>Adds test worlds, which only scripts can join, and a player who is a moderator and can afford everything.</summary>
    static void GiveStartItems(GameServer server, string script)
    {
        server.Profiles.FindOrCreate("Boss")
            .Change(static profile => (profile.User.IsAdmin, profile.User.Gold, profile.Level, profile.Xp) =
                (true, 20_000, 20, Levels.XpOf(20)));
        server.Worlds.FindOrCreate(new() { Name = "showroom", OpenToBuilders = true }, Showroom.Create());
        foreach (var (name, create) in TestArenas.All.Where(pitch => script.Contains(pitch.Key)))
            server.Worlds.FindOrCreate(new() { Name = name, OpenToBuilders = true, Owner = server.Profiles.FindOrCreate("One").Value.Id },
                create());
    }

    internal static bool JoinsGame(string script) => File.ReadLines(script).Any(line => ScriptTokenizer.Split(line) is ["join", ..]);

    /// <summary>Removes an option and returns its value.</summary>
    internal static string? TakeOut(List<string> options, string name)
    {
        int at = options.IndexOf(name);
        if (at < 0)
            return null;
        string value = options[at + 1];
        options.RemoveRange(at, 2);
        return value;
    }

    int Play(List<StageTurn> turns, List<string> options)
    {
        var players = turns.ConvertAll(_ => clients?.Take(options) ?? new(options, playsOn: false));
        var playing = turns.Zip(players, (turn, player) => Play(turn, player, turns.Count > 1)).ToList();
        Console.CancelKeyPress += (_, _) => players.ForEach(player => player.Kill());
        while (playing.Count > 0)
        {
            int i = Task.WaitAny([.. playing]);
            var (player, code, script) = (players[i], playing[i].Result, turns[i].Script);
            playing.RemoveAt(i);
            players.RemoveAt(i);
            turns.RemoveAt(i);
            if (code == 0)
            {
                if (player.IsReady)
                    clients!.Return(options, player);
                continue;
            }
            errors.WriteLine($"{script} failed (exit code {code}).");
            // The others may be waiting for it.
            players.ForEach(other => other.Kill());
            Task.WaitAll([.. playing]);
            return 1;
        }
        return 0;
    }

    Task<int> Play(StageTurn turn, StageClient player, bool isNamed)
    {
        string prefix = isNamed ? Path.GetFileNameWithoutExtension(turn.Script) + ": " : "";
        return player.Play(turn, line => output.WriteLine(prefix + line), line => errors.WriteLine(prefix + line));
    }
}
