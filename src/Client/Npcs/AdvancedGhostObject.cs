using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>The parts of an oculus.</summary>
public sealed class AdvancedGhostObject : ObjectTemplate
{
    public AdvancedGhostTintObject TintObject { get; set; } = null!;
}
