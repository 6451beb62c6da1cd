/*
 * Pairs a cube's position with how it lies in the sphere.
 */
namespace Pavuro.Model;

public readonly record struct OverlapCubeData(IntVector CubePos, OverlapState OverlapState);
