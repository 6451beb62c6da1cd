namespace Pavuro.Network;

/// <summary>
/// Spreads numbers over a table in a way that nobody outside can foresee. By their own hashes a sender could choose them so that all fall
/// into one place, and a single message would keep its reader busy for seconds.
/// </summary>
sealed class NumberHash : IEqualityComparer<int>
{
    public static readonly NumberHash Comparer = new();

    public bool Equals(int a, int b) => a == b;

    // Begins with a number that is another one in every process.
    public int GetHashCode(int number) => HashCode.Combine(number);
}
