namespace Pavuro.Server;

/// <summary>The permissions that operations can require.</summary>
public enum Permission
{
    /// <summary>Everybody who has joined, even before they have received the world.</summary>
    Join,

    /// <summary>Everybody who has received the world.</summary>
    Present,

    /// <summary>Builders, in a building session.</summary>
    Build,

    /// <summary>Builders, and players who are editing their avatars.</summary>
    Shape,

    /// <summary>The owner, in a building session.</summary>
    Own,

    Administrate,
}
