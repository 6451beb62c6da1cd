/*
 * Pairs WoId with its cubes; equality compares the list by reference.
 */
namespace Pavuro.Model;

public readonly record struct CommonOverlapResult(int WoId, List<OverlapCubeData> Cubes);
