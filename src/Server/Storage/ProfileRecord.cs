namespace Pavuro.Server;

/// <summary>A player's account. Stored as JSON under these names: add what an area needs, and never rename.</summary>
public sealed class ProfileRecord
{
    /// <summary>0 for guests, who have no account of their own.</summary>
    public int Id { get; set; }

    public string Name { get; set; } = "";

    public bool IsAdmin { get; set; }

    public int Gold { get; set; } = 500;

    public int Xp { get; set; }

    public int Level { get; set; } = 1;

    public float MouseSensitivity { get; set; } = 1;

    /// <summary>The first-time events that have happened, one bit each.</summary>
    public byte[] FirstTimeEvents { get; set; } = [];

    /// <summary>The highlight seen last, for each slot.</summary>
    public Dictionary<int, int> SeenHighlights { get; set; } = [];

    public bool IsGuest => Id < 1;
}
