using System.Security.Cryptography;

namespace Pavuro.Model;

/// <summary>
/// Hashes cells unpredictably. Otherwise, somebody could choose cells with equal hashes, and keep everybody who receives them busy for
/// seconds. Adjacent cells along x keep adjacent hashes.
/// </summary>
public sealed class RandomizedCellComparer : IEqualityComparer<IntVector>
{
    public static readonly RandomizedCellComparer Comparer = new();

    readonly int byY = RandomNumberGenerator.GetInt32(int.MaxValue), byZ = RandomNumberGenerator.GetInt32(int.MaxValue);

    RandomizedCellComparer()
    {
    }

    public bool Equals(IntVector a, IntVector b) => a == b;

    public int GetHashCode(IntVector cell) => unchecked(cell.X + byY * cell.Y + byZ * cell.Z);
}
