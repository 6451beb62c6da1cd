namespace Pavuro.Client.Inventory;

/// <summary>What the player owns. Being built here.</summary>
public sealed class PlayerRepository;
