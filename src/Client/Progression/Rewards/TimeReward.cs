namespace Pavuro.Client.Progression;

/// <summary>Gold for staying. Being built here.</summary>
public sealed class TimeReward;
