namespace Pavuro.Client.Progression;

/// <summary>Whether the reward for playing a while has been collected. Being built here.</summary>
public static class RewardTracker;
