using System.Net;

namespace Pavuro.Server;

public sealed class ServerOptions
{
    /// <summary>Where accounts and worlds are kept.</summary>
    public string DataFolder { get; set; } = Path.Combine(
        // Also where it doesn't exist yet: else the first start would write into whatever folder it was called from.
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Pavuro", "server");

    /// <summary>Who can reach the server: this machine alone, unless told otherwise.</summary>
    public IPAddress Address { get; set; } = IPAddress.Loopback;

    /// <summary>The name under which clients reach it. Left out, it is the address.</summary>
    public string? PublicHost { get; set; }

    /// <summary>0 takes that of the last time, or any that is free.</summary>
    public int GamePort { get; set; }

    /// <inheritdoc cref="GamePort"/>
    public int WebPort { get; set; }

    /// <summary>The names of those who keep order among the players.</summary>
    public List<string> Administrators { get; } = [];

    /// <summary>
    /// The player whose game has started the server on his machine. He keeps order, too, and whom he lets in by name is no longer banned.
    /// </summary>
    public string? HostingPlayer { get; set; }

    /// <summary>Between lobby and play, after deaths and on leaving players see advertisements.</summary>
    public bool ShowsAds { get; set; }

    /// <summary>Guests are invited to have an account, others to become members.</summary>
    public bool ShowsPromotions { get; set; }

    /// <summary>Where the pages of a site around the game are. Players are offered what there is.</summary>
    public Dictionary<SitePage, Uri> Pages { get; } = [];

    /// <summary>Empty where there is no such page.</summary>
    internal string AddressOf(SitePage page) => Pages.GetValueOrDefault(page)?.AbsoluteUri ?? "";

    /// <summary>A folder with files that clients load while they play, besides those that come with the server.</summary>
    public string? StreamedFiles { get; set; }

    /// <summary>What the first start takes for the sample world, if not the one that comes with the server.</summary>
    public Func<World>? SampleWorld { get; set; }

    /// <summary>The names of players who are members from now on, for a month.</summary>
    public IReadOnlyCollection<string> Members { get; set; } = [];

    /// <summary>For scripts that try things out: they put players anywhere, and let anybody have hurt them.</summary>
    public bool TrustsScripts { get; set; }

    /// <summary>The names of those who are led by hints at first. Left out, that is everybody who is new.</summary>
    public IReadOnlyCollection<string>? Newcomers { get; set; }

    /// <summary>
    /// Whether the server uses the extensions of the standard protocol. Without them it behaves like a server by somebody else, so that
    /// tests find out whether the client depends on them.
    /// </summary>
    public bool UsesExtensions { get; set; } = true;

    /// <summary>On this machine anybody may say himself who he is: his account's number serves as his token.</summary>
    public bool AcceptsDevelopers { get; set; }

    /// <summary>How long a client may take from fetching its session data to the join.</summary>
    public TimeSpan TokenLifetime { get; set; } = TimeSpan.FromMinutes(10);

    /// <summary>What the clients' clock runs by, and with it all that takes its time in a game.</summary>
    internal TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>
    /// Where the clients' clock begins, in ms: well above zero, for "0" stands for "long ago" in many places of the game.
    /// </summary>
    internal int ClockStart { get; set; } = 1_000_000;

    /// <summary>
    /// Called whenever something is about to come to disk: between these moments a sudden end makes no difference. It may throw as a full
    /// disk does.
    /// </summary>
    internal Action? Writing { get; set; }

    /// <summary>Gets a line of the log. Any thread calls it.</summary>
    public Action<string> Log { get; set; } = _ => { };
}
