namespace Pavuro.Server;

/// <summary>Pages of a website around the game, which players can open.</summary>
public enum SitePage
{
    SignUp,
    Login,

    /// <summary>Where players become members.</summary>
    Elite,

    /// <summary>Where players buy gold.</summary>
    Gold,

    /// <summary>Followed by a player's id. The server has profile pages of its own.</summary>
    Profile,

    /// <summary>For players who were disconnected because they were idle.</summary>
    Idle,
    Disconnected,
    Main,

    /// <summary>The page of another website, to which some guests are invited.</summary>
    Sister,
}
