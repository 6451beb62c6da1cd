/*
 * Prices a float value by its distance from a free value, with separate rates above and below it.
 */
namespace Pavuro.Model;

/// <inheritdoc cref="APIntCalcZeroValueLinear"/>
/// <remarks>Rounded to the nearest point, and from the middle to the even one.</remarks>
public sealed record APFloatCalcZeroValueLinear(float ZeroValue, float ExchangeRatePositive, float ExchangeRateNegative)
    : IAttributePointFloatCalculator
{
    public APFloatCalcZeroValueLinear(float zeroValue, float exchangeRate) : this(zeroValue, exchangeRate, exchangeRate) { }

    public int Calc(float value)
    {
        float difference = value - ZeroValue;
        // The sign of the difference picks the rate and stays in the result: 2 below the zero
        // value at a negative-side rate of 10 gives -20.
        return (int)MathF.Round((difference >= 0 ? ExchangeRatePositive : ExchangeRateNegative) * difference);
    }

    public override string ToString() =>
        $"APFloatCalcZeroValueLinear. exchangeRatePositive {ExchangeRatePositive}. " +
        $"exchangeRateNegative {ExchangeRateNegative}. zeroValue {ZeroValue}.";
}
