using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>The parts of what switches other models on and off.</summary>
public sealed class QBObjectEnablerObject : ObjectTemplate
{
    public ObjectEnabler ObjectEnabler { get; set; } = null!;
}
