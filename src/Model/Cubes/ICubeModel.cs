using System.Numerics;

namespace Pavuro.Model;

/// <summary>A grid of cubes.</summary>
public interface ICubeModel
{
    Vector3 Scale { get; }

    /// <summary>The cube in a cell, or an empty one.</summary>
    CubeCell this[IntVector position] { get; }

    bool ContainsCube(IntVector position);

    /// <summary>Changes a cube without notifying anybody, because each client makes the same change itself.</summary>
    void AddCubeNetworkUpdate(IntVector position, CubeCell cube);

    /// <inheritdoc cref="AddCubeNetworkUpdate"/>
    void RemoveCubeNetworkUpdate(IntVector position);
}
