namespace Pavuro.Model;

/// <summary>Equal cubes side by side along x.</summary>
public readonly record struct CubeRow(IntVector Start, int Length, CubeCell Cube);
