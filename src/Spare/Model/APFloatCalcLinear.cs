/*
 * Converts a value to whole points at a fixed rate, rounding down: at 0.5, 3 gives 1 and -3 gives
 * -2.
 */
namespace Pavuro.Spare;

/// <inheritdoc cref="APIntCalcLinear"/>
public sealed record APFloatCalcLinear(float ExchangeRate) : IAttributePointFloatCalculator
{
    public int Calc(float value) => (int)MathF.Floor(ExchangeRate * value);

    public override string ToString() => $"APFloatCalcLinear. exchangeRate {ExchangeRate}.";
}
