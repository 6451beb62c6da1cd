namespace Pavuro.Client.Progression;

/// <summary>What things cost in gold, by name.</summary>
public static class PricesManager
{
    public static void Init(DataDictionary namedPrices) => SessionState.Set(new Kept(namedPrices));

    sealed record Kept(DataDictionary Prices);
}
