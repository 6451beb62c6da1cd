namespace Pavuro.Client.Progression;

/// <summary>Gold for playing a game for the first time. Being built here.</summary>
public sealed class GoldRewardManager;
