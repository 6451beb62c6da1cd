namespace Pavuro.Client.Avatar;

/// <summary>The round shadow under a body.</summary>
public sealed class AvatarBlobShadowController : Component
{
    public MeshRenderer BlobProjector { get; set; } = null!;

    public float BaseScale { get; set; } = 1;
}
