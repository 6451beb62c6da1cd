namespace Pavuro.Model;

/// <summary>One value is free; each unit above it costs one rate, and each below it earns another.</summary>
public sealed record APIntCalcZeroValueLinear(int ZeroValue, float ExchangeRatePositive, float ExchangeRateNegative)
    : IAttributePointIntCalculator
{
    public APIntCalcZeroValueLinear(int zeroValue, float exchangeRate) : this(zeroValue, exchangeRate, exchangeRate) { }

    public int Calc(int value)
    {
        int difference = value - ZeroValue;
        return (int)MathF.Floor((difference >= 0 ? ExchangeRatePositive : ExchangeRateNegative) * difference);
    }

    public override string ToString() =>
        $"APIntCalcZeroValueLinear. exchangeRatePositive {ExchangeRatePositive}. " +
        $"exchangeRateNegative {ExchangeRateNegative}. zeroValue {ZeroValue}.";
}
