namespace Pavuro.Cubes;

/// <summary>A world object's own copy of a prototype while the server hasn't answered, and what the object showed before.</summary>
public readonly record struct PendingPrototypeData(int PrevPrototypeId, RuntimePrototypeCubeModel PendingRuntimePrototype);
