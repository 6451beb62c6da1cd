namespace Pavuro.Model;

/// <summary>The experience that one level spans.</summary>
public sealed class XPLevelLimits
{
    /// <summary>Where the level begins.</summary>
    public int PrevXP { get; set; }

    /// <summary>Where the next level begins.</summary>
    public int NextXP { get; set; }

    public int Level { get; set; }

    /// <summary>False for experience that has reached the next level.</summary>
    public bool Validate(int currentXp)
    {
        if (PrevXP >= NextXP)
            throw new InvalidDataException("prevXp>= nextXp");
        if (currentXp < PrevXP)
            throw new InvalidDataException("currentXp < prevXp");
        return currentXp < NextXP;
    }

    public override string ToString() => $"Level {Level}. PrevXP {PrevXP}. NextXP {NextXP}.";
}
