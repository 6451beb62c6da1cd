namespace Pavuro.Client.Progression;

/// <summary>What things cost in gold, by name.</summary>
public static class PricesManager
{
    static DataDictionary prices = new();

    public static void Init(DataDictionary namedPrices) => prices = namedPrices;

    public static void Reset() => prices = new();
}
