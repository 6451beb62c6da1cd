namespace Pavuro.Server;

/// <summary>What a player must be allowed for an operation to be looked at.</summary>
public enum Right
{
    /// <summary>Everybody who has joined, also before having the world.</summary>
    Join,

    /// <summary>Everybody who is in the world.</summary>
    Present,

    /// <summary>Builders, in a building session.</summary>
    Build,

    /// <summary>Builders, and everybody in the room where he shapes his avatars.</summary>
    Shape,

    /// <summary>The owner, in a building session.</summary>
    Own,

    Administrate,
}
