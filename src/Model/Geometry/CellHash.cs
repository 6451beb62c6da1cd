using System.Security.Cryptography;

namespace Pavuro.Model;

/// <summary>
/// Hashes cells unpredictably. Otherwise, somebody could choose cells with equal hashes, and keep everybody who receives them busy for
/// seconds. Adjacent cells along x keep adjacent hashes.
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
