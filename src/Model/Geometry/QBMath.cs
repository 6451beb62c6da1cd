namespace Pavuro.Model;

/// <summary>Tests of single numbers.</summary>
public static class QBMath
{
    /// <summary>The smallest positive float.</summary>
    public const float Epsilon = float.Epsilon;

    /// <summary>Whether it is a finite number.</summary>
    public static bool ValidateFloat(float value) => float.IsFinite(value);

    /// <summary>Hands back a finite number and refuses any other.</summary>
    public static float TryValidateFloat(float value) => float.IsFinite(value) ? value : throw new InvalidFloatException();

    /// <inheritdoc cref="TryValidateFloat"/>
    public static double TryValidateDouble(double value) => double.IsFinite(value) ? value : throw new InvalidDoubleException();

    public static bool IsApproximatelyEqual(float a, float b, float delta) => Math.Abs(a - b) < delta;

    public static bool IsApproximatelyEqual(double a, double b, double delta) => Math.Abs(a - b) < delta;
}

/// <summary>A float that has to be a finite number is infinite or not a number.</summary>
public sealed class InvalidFloatException : Exception;

/// <summary>A double that has to be a finite number is infinite or not a number.</summary>
public sealed class InvalidDoubleException : Exception;
