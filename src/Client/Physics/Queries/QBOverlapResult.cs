namespace Pavuro.Client.Physics;

/// <summary>Cubes of one world object that a shape overlaps.</summary>
/// <param name="WoId">Id of the world object.</param>
/// <param name="LocalCubePos">Their cells in the model's grid; at least one.</param>
public readonly record struct QBOverlapResult(int WoId, List<IntVector> LocalCubePos);
