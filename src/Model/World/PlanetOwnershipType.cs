namespace Pavuro.Model;

/// <summary>What a player may do to a world.</summary>
public enum PlanetOwnershipType
{
    None = 0,
    Editor = 1,
    Owner = 2,
}
