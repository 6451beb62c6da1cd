namespace Pavuro.Model;

/// <summary>The tiers of a game pass.</summary>
public enum GamePassTier : byte
{
    Tier0 = 0,
    Tier1 = 1,
    Tier2 = 2,
    Tier3 = 3,
}
