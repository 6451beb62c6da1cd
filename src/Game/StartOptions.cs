using Pavuro.Client.Session;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Game;

/// <summary>What the command line asks for.</summary>
sealed record StartOptions
{
    internal static string Usage => GetUsage(Environment.ProcessPath);

    /// <summary>The world to go to; the island when left out.</summary>
    public string? World { get; private set; }

    /// <summary>A scene to open by name instead of the game.</summary>
    public string? Scene { get; private set; }

    /// <summary>Says where, as whom and how to play; without one the game starts a server of its own.</summary>
    public string? SessionPackage { get; private set; }

    /// <summary>The folder with the accounts and worlds of the server on this machine, if not the usual one.</summary>
    public string? ServerFolder { get; private set; }

    /// <summary>No session service leads into the game, but this scene.</summary>
    public string? Login { get; private set; }

    /// <summary>What the player comes for.</summary>
    public QBGameMode Mode { get; private set; } = QBGameMode.Play;

    /// <summary>The player steers with his fingers, or with the mouse as a finger.</summary>
    public bool Touch { get; private set; }

    /// <summary>How many pictures are drawn a second, for scripts that look at few of them.</summary>
    public int? PictureRate { get; private set; }

    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    public bool OffScreen { get; private set; }

    /// <summary>Somebody wants to know what can be said here.</summary>
    public bool Help { get; private set; }

    /// <summary>What was wrong with the arguments.</summary>
    public string? Problem { get; private set; }

    /// <summary>The name of the local player, which is the user's login where possible.</summary>
    public static string LocalPlayer => PlayerNameFor(Environment.UserName);

    /// <summary>
    /// A login as a valid player name. In containers users can be without a login, and directory services have longer ones than players.
    /// </summary>
    internal static string PlayerNameFor(string login)
    {
        string name = ChatText.Cut(login, ChatText.MaxNameLength).Trim();
        return ChatText.IsName(name) ? name : "Player";
    }

    // Each world has a number, too, by which the server finds it.
    static bool IsWorldName(string word) => word is not ("" or "scene" or ['-', ..]) && !int.TryParse(word, out _);

    /// <param name="program">The running executable. `./play` runs the game with `dotnet`, and published games have their own.</param>
    internal static string GetUsage(string? program)
    {
        bool isPublished = Path.GetFileNameWithoutExtension(program) is not (null or "dotnet");
        string play = !isPublished ? "./play"
            : OperatingSystem.IsWindows() ? @".\" + Path.GetFileNameWithoutExtension(program)
            : "./" + Path.GetFileName(program);
        string development = isPublished ? "" : """

                   ./play watch …             any of these; changes saved in the source show at once
                   ./stage SCRIPT…            plays by written scripts and saves pictures
            """;
        return $"""
            Usage: {play}                     the island, alone or with others on this machine
                   {play} arena               another world: arena, race or hunt
                   {play} build               change the island; `{play} arena build` changes the arena
                   {play} "my castle" build   a world of your own, under any name but a number; `{play} "my castle"` plays it
                   {play} avatar              your avatars, to shape, dress, sell and buy them
                   {play} login               where and as whom, by numbers: for developers
                   {play} exhibit             one button, for whoever comes by
                   {play} scene NAME          one scene of the engine
                   {play} server …            a server for players elsewhere; `{play} server --help` lists its options{development}
            With {play}: --size 1280x720, --controls touch (the mouse is a finger), --server FOLDER (where accounts and worlds are kept)
            To let Ann into the game that runs: {play} server --player Ann --world castle --mode edit
            """;
    }

    public static StartOptions Read(string[] arguments)
    {
        var options = new StartOptions();
        for (int i = 0; i < arguments.Length && options.Problem is null; i++)
        {
            string name = arguments[i];
            if (name is "--help" or "-h" or "help")
            {
                options.Help = true;
                return options;
            }
            if (name == "--offscreen")
            {
                options.OffScreen = true;
                continue;
            }
            if (name is "login" or "exhibit")
            {
                options.Login = name == "login" ? GUILoginHandler.Scene : ExhibitLogin.Scene;
                continue;
            }
            if (name is "build" or "avatar")
            {
                options.Mode = name == "build" ? QBGameMode.Edit : QBGameMode.CharacterEditor;
                continue;
            }
            if (name.StartsWith("pavuroPackage:", StringComparison.Ordinal))
            {
                options.SessionPackage = name;
                continue;
            }
            // Whether there is such a world the server knows: it makes one for whoever builds.
            if (options.World is null && IsWorldName(name))
            {
                options.World = name;
                continue;
            }
            if (name is not ("scene" or "--server" or "--size" or "--pictures" or "--controls"))
            {
                options.Problem = $"Unknown argument \"{name}\".";
                break;
            }
            if (i + 1 == arguments.Length)
            {
                options.Problem = $"\"{name}\" needs a value.";
                break;
            }
            string value = arguments[++i];
            switch (name)
            {
                case "scene":
                    options.Scene = value;
                    break;
                case "--server":
                    options.ServerFolder = value;
                    break;
                case "--controls":
                    options.Touch = value == "touch";
                    if (value is not ("touch" or "keys"))
                        options.Problem = $"--controls takes touch or keys, not \"{value}\".";
                    break;
                case "--pictures":
                    options.PictureRate = int.TryParse(value, out int rate) && rate > 0 ? rate : null;
                    if (options.PictureRate is null)
                        options.Problem = $"--pictures takes a number of pictures a second, not \"{value}\".";
                    break;
                case "--size":
                    string[] sides = value.Split('x');
                    if (sides.Length == 2 && int.TryParse(sides[0], out int width) && int.TryParse(sides[1], out int height)
                        && width is >= 64 and <= 8192 && height is >= 64 and <= 8192)
                        (options.Width, options.Height) = (width, height);
                    else
                        options.Problem = $"--size takes a size such as 1280x720, not \"{value}\".";
                    break;
            }
        }
        if (options is { SessionPackage: not null } and ({ World: not null } or { Mode: not QBGameMode.Play }))
            options.Problem ??= "The pavuroPackage line has decided already which world you enter, and whether you play or build there.\n"
                + "Start with the line alone, or ask your host for another.";
        if (options is { Mode: not QBGameMode.Play, Touch: true })
            options.Problem ??= "--controls touch is for playing only: building needs a keyboard and a mouse.";
        return options;
    }
}
