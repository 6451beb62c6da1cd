using System.Security.Cryptography;

namespace Pavuro.Model;

/// <summary>
/// Finds the places of cells in a table in a way that nobody outside can foresee. By their own hashes somebody could choose cells that all
/// fall into one place, and keep everybody who gets them busy for seconds. Neighbours along x stay beside each other.
/// </summary>
public sealed class CellHash : IEqualityComparer<IntVector>
{
    public static readonly CellHash Comparer = new();

    readonly int byY = RandomNumberGenerator.GetInt32(int.MaxValue), byZ = RandomNumberGenerator.GetInt32(int.MaxValue);

    CellHash()
    {
    }

    public bool Equals(IntVector a, IntVector b) => a == b;

    public int GetHashCode(IntVector cell) => unchecked(cell.X + byY * cell.Y + byZ * cell.Z);
}
