namespace Pavuro.Client.Logic;

/// <summary>One of the four digits on a counting cube.</summary>
public sealed class QBCountingCubeDigit : Component
{
    /// <summary>Its picture holds the ten digits, one below the other.</summary>
    public Material CountingCubeDigitMaterial { get; set; } = null!;
}
