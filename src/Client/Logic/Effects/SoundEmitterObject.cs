using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of what makes a sound in the world.</summary>
public sealed class SoundEmitterObject : ObjectTemplate
{
    public SceneObject VisualObject { get; set; } = null!;

    public SoundEmitterActiveCheck SoundCheck { get; set; } = null!;

    public AudioSource AudioSource { get; set; } = null!;
}
