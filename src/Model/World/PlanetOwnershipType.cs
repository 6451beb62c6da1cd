namespace Pavuro.Model;

/// <summary>The permissions of a player in a world.</summary>
public enum PlanetOwnershipType
{
    None = 0,
    Editor = 1,
    Owner = 2,
}
