using Pavuro.Client.World;

namespace Pavuro.Client.SpawnRoles;

/// <summary>Colours the plate under the figure of a role.</summary>
public sealed class SpawnRolePlateTintObject : TintObject
{
    public MeshRenderer MeshRenderer { get; set; } = null!;

    public override void Tint(Color color) => MeshRenderer.Material.Color = color;
}
