namespace Pavuro.Server;

/// <summary>What a player may do to a world.</summary>
public enum PlanetOwnership
{
    None = 0,
    Editor = 1,
    Owner = 2,
}
