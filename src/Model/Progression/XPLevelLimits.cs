namespace Pavuro.Model;

/// <summary>The XP range of one level.</summary>
public sealed class XPLevelLimits
{
    /// <summary>The start of the level.</summary>
    public int PrevXP { get; set; }

    /// <summary>The start of the next level.</summary>
    public int NextXP { get; set; }

    public int Level { get; set; }

    /// <summary>Returns false if the XP has reached the next level.</summary>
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
