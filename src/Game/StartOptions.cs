using Pavuro.Client.Session;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Game;

/// <summary>The command line options.</summary>
sealed record StartOptions
{
    internal static string Usage => GetUsage(Environment.ProcessPath);

    /// <summary>The world to join. Null for the island.</summary>
    public string? World { get; private set; }

    /// <summary>The name of a scene to open instead of the game.</summary>
    public string? Scene { get; private set; }

    /// <summary>The server, account and mode to join with. Without it, the game starts its own server.</summary>
    public string? SessionPackage { get; private set; }

    /// <summary>The folder with the accounts and worlds of this computer's server. Null for the default folder.</summary>
    public string? ServerFolder { get; private set; }

    /// <summary>The scene to log in with, if there is no session service.</summary>
    public string? Login { get; private set; }

    /// <summary>Whether the player wants to play or to build.</summary>
    public QBGameMode Mode { get; private set; } = QBGameMode.Play;

    /// <summary>Whether the player uses a touch screen, or the mouse as a finger.</summary>
    public bool Touch { get; private set; }

    /// <summary>Frames per second, for scripts that look at few of them.</summary>
    public int? PictureRate { get; private set; }

    /// <summary>Whether the player chose the size.</summary>
    public bool HasSize { get; private set; }

    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    public bool OffScreen { get; private set; }

    /// <summary>Whether to print the usage.</summary>
    public bool Help { get; private set; }

    /// <summary>The error in the arguments, or null.</summary>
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

    // Worlds can also be named by their ids, which are numbers, so names can't be numbers.
    static bool IsWorldName(string word) => word is not ("" or "scene" or ['-', ..]) && !int.TryParse(word, out _);

    /// <summary>
    /// The session package in an argument, or null. Players copy it from chats and mails, where a double click only selects the part after
    /// the colon. Some add quotation marks or capitalize it.
    /// </summary>
    static string? FindSessionPackage(string argument)
    {
        const string Marker = QBGameControllerBase.PackageMarker, EncodedHttp = "aHR0c";
        int start = argument.IndexOf(Marker, StringComparison.OrdinalIgnoreCase);
        if (start < 0 && !argument.StartsWith(EncodedHttp, StringComparison.Ordinal))
            return null;
        string address = start < 0 ? argument : argument[(start + Marker.Length)..];
        return Marker + string.Concat(address.Where(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '+' or '/' or '='));
    }

    /// <param name="program">The running executable. `./play` runs the game with `dotnet`, and published games have their own.</param>
    internal static string GetUsage(string? program)
    {
        bool isPublished = Path.GetFileNameWithoutExtension(program) is not (null or "dotnet");
        string play = !isPublished ? "./play"
            : OperatingSystem.IsWindows() ? @".\" + Path.GetFileNameWithoutExtension(program)
            : "./" + Path.GetFileName(program);
        string development = isPublished ? "" : """

                   ./play watch …             any of these, with source changes applied immediately
                   ./stage SCRIPT…            plays scripts and saves images
            """;
        return $"""
            Usage: {play}                     the island, alone or with others on this machine
                   {play} arena               another world: arena, race or hunt
                   {play} build               change the island; `{play} arena build` changes the arena
                   {play} "my castle" build   a world of your own, with any name except a number; `{play} "my castle"` plays it
                   {play} avatar              your avatars, to shape, dress, sell and buy them
                   {play} login               choose server and account by id, for developers
                   {play} exhibit             a single start button, for exhibitions
                   {play} scene NAME          a test scene
                   {play} server …            a server for players elsewhere; `{play} server --help` lists its options{development}
            With {play}: --size 1280x720, --controls touch (the mouse is a finger), --server FOLDER (with accounts and worlds)
            To invite Ann to the running game: {play} server --player Ann --world castle --mode edit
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
                options.Login = name == "login" ? GUILoginHandler.Scene : KioskLogin.Scene;
                continue;
            }
            if (name is "build" or "avatar")
            {
                options.Mode = name == "build" ? QBGameMode.Edit : QBGameMode.CharacterEditor;
                continue;
            }
            if (FindSessionPackage(name) is { } package)
            {
                options.SessionPackage = package;
                continue;
            }
            // The server checks whether the world exists, because it creates new worlds for builders.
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
                        options.Problem = $"--pictures takes a number of frames per second, not \"{value}\".";
                    break;
                case "--size":
                    string[] sides = value.Split('x');
                    if (sides.Length == 2 && int.TryParse(sides[0], out int width) && int.TryParse(sides[1], out int height)
                        && width is >= 64 and <= 8192 && height is >= 64 and <= 8192)
                        (options.HasSize, options.Width, options.Height) = (true, width, height);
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
