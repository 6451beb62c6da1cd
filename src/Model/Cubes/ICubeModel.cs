using System.Numerics;

namespace Pavuro.Model;

/// <summary>A grid of cubes.</summary>
public interface ICubeModel
{
    Vector3 Scale { get; }

    bool ContainsCube(IntVector position);

    CubeBase? GetCubeBase(IntVector position);

    void AddCube(IntVector position, CubeBase cube);
}
