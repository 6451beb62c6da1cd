namespace Pavuro.Server;

/// <summary>Pages of a site around the game, to which players are led.</summary>
public enum SitePage
{
    SignUp,
    Login,

    /// <summary>Where players become members.</summary>
    Elite,

    /// <summary>Where they buy some.</summary>
    Gold,

    /// <summary>In front of a player's number. The server has one itself.</summary>
    Profile,

    /// <summary>For those who were sent out because they did nothing.</summary>
    Idle,
    Disconnected,
    Main,

    /// <summary>Of another site, to which some guests are invited.</summary>
    Sister,
}
