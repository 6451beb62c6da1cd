namespace Pavuro.Client.Avatar;

/// <summary>Lets a body flash when its health changes.</summary>
public sealed class AvatarBlinker : Component
{
    public Material BlinkMaterial { get; set; } = null!;
}
