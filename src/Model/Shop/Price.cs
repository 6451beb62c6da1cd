namespace Pavuro.Model;

/// <summary>What something costs.</summary>
public readonly record struct Price(int Gold)
{
    /// <summary>Prices arrive as arrays, of which only the gold is used.</summary>
    public Price(int[] price) : this(price[0]) { }
}
