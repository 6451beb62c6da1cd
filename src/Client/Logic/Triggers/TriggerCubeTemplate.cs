using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of a trigger cube.</summary>
public sealed class TriggerCubeTemplate : ObjectTemplate
{
    public TriggerBoxEvents TriggerBoxEvents { get; set; } = null!;

    public TriggerCubeTintObject TintObject { get; set; } = null!;
}
