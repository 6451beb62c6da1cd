/*
 * Keeps the session's named prices, which Init must store before GetPrice is called.
 */
namespace Pavuro.Client.Progression;

/// <summary>Prices in gold, by name.</summary>
public static class PricesManager
{
    public static void Init(DataDictionary namedPrices) => SessionState.Set(new PerSession(namedPrices));

    /// <summary>
    /// Throws too if the name's value isn't an int array.
    /// </summary>
    public static int GetPrice(string name) =>
        SessionState.Find<PerSession>()?.Prices.GetValueOrDefault(name) is int[] prices
            ? prices[0]
            : throw new ArgumentException("Unknown price name");

    sealed record PerSession(DataDictionary Prices);
}
