namespace Pavuro.Client.Progression;

/// <summary>The player's level as the session finds it, read from JSON under these names.</summary>
public sealed class InitialLevelData
{
    public int Level { get; set; }

    public int XP { get; set; }

    public XPLevelLimits XPLevelLimits { get; set; } = new();

    public override string ToString() => $"Level {Level}. XP {XP}. XPLevelLimits {XPLevelLimits}.";
}
