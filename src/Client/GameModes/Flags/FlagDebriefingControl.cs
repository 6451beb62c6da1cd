namespace Pavuro.Client.GameModes;

/// <summary>What is shown when a flag was reached. Being built here.</summary>
public sealed class FlagDebriefingControl;
