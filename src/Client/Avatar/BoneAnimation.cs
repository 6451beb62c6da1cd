namespace Pavuro.Client.Avatar;

/// <summary>Plays the movements of a body.</summary>
public sealed class BoneAnimation : Component
{
    public AnimationPlayer AvatarAnimation { get; set; } = null!;
}
