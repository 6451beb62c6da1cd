namespace Pavuro.Client.Inventory;

/// <summary>What the shop offers. Being built here.</summary>
public sealed class ShopRepository;
