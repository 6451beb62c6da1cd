namespace Pavuro.Client.Inventory;

/// <summary>What the player owns. So far only the names for what he may do to worlds.</summary>
public sealed class PlayerRepository
{
    public Dictionary<int, string> PlanetOwnershipTypes { get; } = [];
}

/// <summary>What the shop offers. Being built here.</summary>
public sealed class ShopRepository;
