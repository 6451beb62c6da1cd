namespace Pavuro.Client.Progression;

/// <summary>The gold that levels bring and the player has not seen yet. Being built here.</summary>
public sealed class LevelRewardsManager;
