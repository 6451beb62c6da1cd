using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>Random cubes like those that builders make: many full ones, some with moved faces or corners, in few materials.</summary>
sealed class RandomCubes(int seed)
{
    public readonly Random Random = new(seed);

    /// <param name="shaped">Percentage of cubes with moved corners.</param>
    public CubeCell Next(int shaped)
    {
        var corners = CubeBase.IdentityByteCorners;
        if (Random.Next(100) < shaped)
        {
            int moves = Random.Next(1, 9);
            for (int i = 0; i < moves; i++)
                corners[Random.Next(8)] = (byte)Random.Next(125);
            // Moves whole faces along one axis, so that they match neighbors with the same move.
            if (Random.Next(2) == 0)
                corners = [.. CubeBase.IdentityByteCorners.Select(
                    (corner, i) => i is 0 or 1 ? (byte)(corner - 5 * Random.Next(1, 5)) : corner)];
            if (Random.Next(3) == 0)
                corners = [15, 115, 119, 19, 4, 104, 100, 0];
        }
        byte material = (byte)Random.Next(5, 9);
        byte[] materials = Cube.CreateMaterialArray(material);
        if (Random.Next(4) == 0)
            materials[Random.Next(6)] = (byte)Random.Next(256);
        return new(corners, materials);
    }
}
