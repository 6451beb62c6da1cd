/*
 * Splits a number into tens and units and shows the same pair on the front and back.
 */
namespace Pavuro.Client.Logic;

/// <summary>What a counting cube shows on both of its sides.</summary>
public sealed class QBCountingCubeDigits : Component
{
    /// <summary>Tens.</summary>
    public QBCountingCubeDigit FrontFirst { get; set; } = null!;

    public QBCountingCubeDigit FrontSecond { get; set; } = null!;

    public QBCountingCubeDigit BackFirst { get; set; } = null!;

    public QBCountingCubeDigit BackSecond { get; set; } = null!;

    public int Number
    {
        set
        {
            // Higher places are dropped: 47 gives 4 and 7, 123 gives 2 and 3.
            FrontFirst.Number = BackFirst.Number = value / 10 % 10;
            FrontSecond.Number = BackSecond.Number = value % 10;
        }
    }
}
