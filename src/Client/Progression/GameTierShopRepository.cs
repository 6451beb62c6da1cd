namespace Pavuro.Client.Progression;

/// <summary>What the tiers of this game cost. Being built here.</summary>
public sealed class GameTierShopRepository;
