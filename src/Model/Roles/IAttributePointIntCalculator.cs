/*
 * Converts a setting's value into a whole number of attribute points. Integer prices are rounded
 * down and float prices to the nearest point, so the same rate can give different results. The
 * settings hold a calculator and call Calc whenever their price is read; the calculators keep only
 * their rates and zero value.
 */
namespace Pavuro.Model;

public interface IAttributePointIntCalculator
{
    int Calc(int value);
}

/// <summary>The same price for each unit.</summary>
public sealed record APIntCalcLinear(float ExchangeRate) : IAttributePointIntCalculator
{
    /// <summary>
    /// Floor goes towards negative infinity: at a rate of 0.5, a value of 3 costs 1 (from 1.5), and
    /// -3 gives -2 (from -1.5).
    /// </summary>
    public int Calc(int value) => (int)MathF.Floor(ExchangeRate * value);

    public override string ToString() => $"APIntCalcLinear. exchangeRate {ExchangeRate}.";
}

/// <summary>One value is free. Each unit above it costs one rate, and each unit below it returns another.</summary>
public sealed record APIntCalcZeroValueLinear(int ZeroValue, float ExchangeRatePositive, float ExchangeRateNegative)
    : IAttributePointIntCalculator
{
    /// <summary>
    /// Uses one rate on both sides of the zero value.
    /// </summary>
    public APIntCalcZeroValueLinear(int zeroValue, float exchangeRate) : this(zeroValue, exchangeRate, exchangeRate) { }

    public int Calc(int value)
    {
        int difference = value - ZeroValue;
        // With zero value 100 and rates 0.5 and 0.25, 103 costs 1 (from 1.5) and 97 gives -1 (from
        // -0.75).
        return (int)MathF.Floor((difference >= 0 ? ExchangeRatePositive : ExchangeRateNegative) * difference);
    }

    public override string ToString() =>
        $"APIntCalcZeroValueLinear. exchangeRatePositive {ExchangeRatePositive}. " +
        $"exchangeRateNegative {ExchangeRateNegative}. zeroValue {ZeroValue}.";
}

public interface IAttributePointFloatCalculator
{
    int Calc(float value);
}

/// <inheritdoc cref="APIntCalcZeroValueLinear"/>
/// <remarks>Rounded to the nearest point; halves to the even one.</remarks>
public sealed record APFloatCalcZeroValueLinear(float ZeroValue, float ExchangeRatePositive, float ExchangeRateNegative)
    : IAttributePointFloatCalculator
{
    public APFloatCalcZeroValueLinear(float zeroValue, float exchangeRate) : this(zeroValue, exchangeRate, exchangeRate) { }

    public int Calc(float value)
    {
        float difference = value - ZeroValue;
        // At a rate of 0.5, a difference of 5 gives 2 (from 2.5) and a difference of 7 gives 4
        // (from 3.5).
        return (int)MathF.Round((difference >= 0 ? ExchangeRatePositive : ExchangeRateNegative) * difference);
    }

    public override string ToString() =>
        $"APFloatCalcZeroValueLinear. exchangeRatePositive {ExchangeRatePositive}. " +
        $"exchangeRateNegative {ExchangeRateNegative}. zeroValue {ZeroValue}.";
}
