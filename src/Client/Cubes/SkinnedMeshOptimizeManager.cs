namespace Pavuro.Client.Cubes;

/// <summary>Keeps far-away figures cheap. Being built here.</summary>
public sealed class SkinnedMeshOptimizeManager;
