namespace Pavuro.Model;

/// <summary>Validates and compares numbers.</summary>
public static class QBMath
{
    /// <summary>The smallest positive float.</summary>
    public const float Epsilon = float.Epsilon;

    /// <summary>Whether the number is finite.</summary>
    public static bool ValidateFloat(float value) => float.IsFinite(value);

    /// <summary>Returns a finite number, and throws for others.</summary>
    public static float TryValidateFloat(float value) => float.IsFinite(value) ? value : throw new InvalidFloatException();

    /// <inheritdoc cref="TryValidateFloat"/>
    public static double TryValidateDouble(double value) => double.IsFinite(value) ? value : throw new InvalidDoubleException();

    public static bool IsApproximatelyEqual(float a, float b, float delta) => Math.Abs(a - b) < delta;

    public static bool IsApproximatelyEqual(double a, double b, double delta) => Math.Abs(a - b) < delta;
}

/// <summary>A float isn't finite.</summary>
public sealed class InvalidFloatException : Exception;

/// <summary>A double isn't finite.</summary>
public sealed class InvalidDoubleException : Exception;
