namespace Pavuro.Client.Progression;

/// <summary>The boosts that the player has at the moment. Being built here.</summary>
public sealed class BoostController;
