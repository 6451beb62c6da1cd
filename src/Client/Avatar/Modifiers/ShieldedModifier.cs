namespace Pavuro.Client.Avatar;

/// <summary>The shield about an avatar; its sphere flashes with each hit.</summary>
public sealed class ShieldedModifier : AvatarModifier
{
    public MeshRenderer ShieldRenderer { get; set; } = null!;

    public float TargetRimVisibility { get; set; }

    public float TargetAlpha { get; set; }

    public RotatingShieldLine LineRenderer { get; set; } = null!;
}
