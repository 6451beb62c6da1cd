using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a counting cube.</summary>
public sealed class QBCountingCubeObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    /// <summary>Heard with each step.</summary>
    public AudioSource AudioSource { get; set; } = null!;

    public QBCountingCubeDigits DigitManager { get; set; } = null!;
}
