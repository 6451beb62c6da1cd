using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>The player's own avatar, as far as its cameras know it.</summary>
public interface IFollowedAvatar
{
    /// <summary>Of the world object: cameras look through it.</summary>
    int Id { get; }

    Transform Transform { get; }

    /// <summary>Where the visible body stands.</summary>
    Vector3 BodyPosition => Transform.Position;

    /// <summary>Metres a second; zero for one that has no motor.</summary>
    Vector3 VelocityRelative { get; }

    /// <summary>It jumps or falls.</summary>
    bool IsInAir => false;

    /// <summary>The player's role shows no body at present.</summary>
    bool IsHidden => false;

    bool IsInVehicle => false;

    /// <summary>The outermost thing of the player's own that it sits in.</summary>
    SceneObject? Vehicle => null;

    /// <summary>The item in its hand; null when that has gone.</summary>
    IFirstPersonItem? CurrentPickup => null;

    /// <summary>With everything that hangs on it: what would stand in the way of the avatar's own eyes.</summary>
    SceneObject? Torso => null;

    /// <summary>A new one that looks like its own and points along z, from the shoulder.</summary>
    SceneObject? CopyArm(bool isLeft) => null;

    /// <summary>The view from the safe spot to which it was just revived.</summary>
    (Vector3 Position, Quaternion Rotation)? ReviveView => null;

    event Action<IFirstPersonItem>? OnEquip
    {
        add { }
        remove { }
    }

    /// <summary>How much of it is seen while it is a ghost, which looks on; null for all others.</summary>
    float? GhostOpacity => null;

    /// <summary>How much (less than nothing heals), by whom, and how.</summary>
    event Action<float, QBPlayer?, PlayerKilledByType>? OnDamageTaken
    {
        add { }
        remove { }
    }

    /// <summary>That acts on it at present.</summary>
    bool HasModifier(AvatarModifierPackageType type) => false;

    /// <summary>From 0, invisible, to 1.</summary>
    void SetTransparency(float factor);

    void ToggleBlinking(bool on)
    {
    }
}

static class FollowedAvatarTools
{
    /// <summary>It has something ready in its hand that only reaches those right before it.</summary>
    internal static bool IsArmedForNear(this IFollowedAvatar avatar) => avatar is { CurrentPickup.IsForNear: true, IsInVehicle: false };
}
