using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Colours the cloth of a flag.</summary>
public sealed class FlagTintObject : TintObject
{
    public MeshRenderer MeshRenderer { get; set; } = null!;

    public override void Tint(Color color) => MeshRenderer.Material.Color = color;
}
