using System.Net;

namespace Pavuro.Server;

public sealed class ServerOptions
{
    /// <summary>The folder with all accounts and worlds.</summary>
    public string DataFolder { get; set; } = Path.Combine(
        // Also if it doesn't exist yet. Otherwise the first start would write into the current folder.
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Pavuro", "server");

    /// <summary>The address on which the server listens. By default, only this machine can connect.</summary>
    public IPAddress Address { get; set; } = IPAddress.Loopback;

    /// <summary>The name or address at which clients reach the server, if it differs from the one on which it listens.</summary>
    public string? PublicHost { get; set; }

    /// <summary>0 for the same port as last time, or any free one.</summary>
    public int GamePort { get; set; }

    /// <inheritdoc cref="GamePort"/>
    public int WebPort { get; set; }

    /// <summary>The names of players who can remove others.</summary>
    public List<string> Administrators { get; } = [];

    /// <summary>
    /// The player whose game has started the server. This player is an administrator, too. Players whom they invite by name are no longer
    /// banned.
    /// </summary>
    public string? HostingPlayer { get; set; }

    /// <summary>Whether <see cref="HostingPlayer"/> owns the data folder: nobody else starts games with it.</summary>
    public bool IsFolderOfHost { get; set; }

    /// <summary>Whether players see ads: between lobby and play, on death, and when leaving.</summary>
    public bool ShowsAds { get; set; }

    /// <summary>Whether guests are invited to create an account, and others to become members.</summary>
    public bool ShowsPromotions { get; set; }

    /// <summary>The pages of a website around the game. Players are only offered those that exist.</summary>
    public Dictionary<SitePage, Uri> Pages { get; } = [];

    /// <summary>Empty if there is no such page.</summary>
    internal string AddressOf(SitePage page) => Pages.GetValueOrDefault(page)?.AbsoluteUri ?? "";

    /// <summary>A folder with files that clients load while playing, in addition to those that come with the server.</summary>
    public string? StreamedFiles { get; set; }

    /// <summary>Creates the sample world at the first start, instead of the one that comes with the server.</summary>
    public Func<World>? SampleWorld { get; set; }

    /// <summary>The names of players who get a membership for a month from now.</summary>
    public IReadOnlyCollection<string> Members { get; set; } = [];

    /// <summary>For test scripts, which can move players anywhere and report any hits.</summary>
    public bool SkipsCheatChecks { get; set; }

    /// <summary>The names of players who are shown hints for beginners. If null, all new players are.</summary>
    public IReadOnlyCollection<string>? PlayersWithHints { get; set; }

    /// <summary>
    /// Whether the server uses the extensions of the standard protocol. Without them, it behaves like a server by somebody else, so that
    /// tests can check whether the client depends on them.
    /// </summary>
    public bool UsesExtensions { get; set; } = true;

    /// <summary>Whether clients on this machine can join as any player, with the id of the account as token.</summary>
    public bool AcceptsDevelopers { get; set; }

    /// <summary>Maximum time from fetching the session data to joining.</summary>
    public TimeSpan TokenLifetime { get; set; } = TimeSpan.FromMinutes(10);

    /// <summary>The source of the clients' clock, and of everything in a game that takes time.</summary>
    internal TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>
    /// The initial value of the clients' clock, in ms. It is well above 0, because 0 means "long ago" in many places of the game.
    /// </summary>
    internal int ClockStart { get; set; } = 1_000_000;

    /// <summary>
    /// Called before each write to the disk. Between these calls, a sudden end makes no difference. It can throw the exceptions of a full
    /// disk.
    /// </summary>
    internal Action? Writing { get; set; }

    /// <summary>Receives the lines of the log, on any thread.</summary>
    public Action<string> Log { get; set; } = _ => { };
}
