/*
 * Prices an integer by one rate, rounding down to whole points.
 */
namespace Pavuro.Model;

/// <summary>The same price for each unit.</summary>
public sealed record APIntCalcLinear(float ExchangeRate) : IAttributePointIntCalculator
{
    public int Calc(int value) => (int)MathF.Floor(ExchangeRate * value);

    public override string ToString() => $"APIntCalcLinear. exchangeRate {ExchangeRate}.";
}
