using System.Numerics;

namespace Pavuro.Model;

/// <summary>A grid of cubes.</summary>
public interface ICubeModel
{
    Vector3 Scale { get; }

    /// <summary>The cube of a cell, empty where there is none.</summary>
    CubeCell this[IntVector position] { get; }

    bool ContainsCube(IntVector position);

    /// <summary>A change that every client makes for itself: nobody is told of it.</summary>
    void AddCubeNetworkUpdate(IntVector position, CubeCell cube);

    /// <inheritdoc cref="AddCubeNetworkUpdate"/>
    void RemoveCubeNetworkUpdate(IntVector position);
}
