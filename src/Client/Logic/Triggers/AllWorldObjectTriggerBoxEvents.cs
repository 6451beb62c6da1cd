namespace Pavuro.Client.Logic;

/// <summary>A volume that tells which world objects enter and leave it, whoever they belong to.</summary>
public sealed class AllWorldObjectTriggerBoxEvents : Component;
