using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>The local player's avatar, as seen by its cameras.</summary>
public interface IFollowedAvatar
{
    /// <summary>Id of the world object. Cameras ignore its collisions.</summary>
    int Id { get; }

    Transform Transform { get; }

    /// <summary>Position of the visible body.</summary>
    Vector3 BodyPosition => Transform.Position;

    /// <summary>In meters per second; zero for avatars without a motor.</summary>
    Vector3 VelocityRelative { get; }

    /// <summary>Whether the avatar is jumping or falling.</summary>
    bool IsInAir => false;

    /// <summary>Whether the player's class currently shows no body.</summary>
    bool IsHidden => false;

    bool IsInVehicle => false;

    /// <summary>The outermost object that the avatar sits in and the player owns.</summary>
    SceneObject? Vehicle => null;

    /// <summary>The item in its hand; null if it was destroyed.</summary>
    IFirstPersonItem? CurrentPickup => null;

    /// <summary>The torso with everything attached to it, which would block the first-person view.</summary>
    SceneObject? Torso => null;

    /// <summary>Creates a copy of the avatar's arm that points along z, starting at the shoulder.</summary>
    SceneObject? CopyArm(bool isLeft) => null;

    /// <summary>The view from the safe spot where the avatar was just revived.</summary>
    (Vector3 Position, Quaternion Rotation)? ReviveView => null;

    event Action<IFirstPersonItem>? OnEquip
    {
        add { }
        remove { }
    }

    /// <summary>Opacity while the avatar is a spectating ghost; null for all others.</summary>
    float? GhostOpacity => null;

    /// <summary>The amount (negative for healing), the player who caused it, and the cause.</summary>
    event Action<float, QBPlayer?, PlayerKilledByType>? OnDamageTaken
    {
        add { }
        remove { }
    }

    /// <summary>Whether this modifier currently affects the avatar.</summary>
    bool HasModifier(AvatarModifierPackageType type) => false;

    /// <summary>From 0 (invisible) to 1.</summary>
    void SetTransparency(float factor);

    void ToggleBlinking(bool on)
    {
    }
}

static class FollowedAvatarTools
{
    /// <summary>Whether the avatar has a short-range item ready in its hand.</summary>
    internal static bool IsArmedForNear(this IFollowedAvatar avatar) => avatar is { CurrentPickup.IsForNear: true, IsInVehicle: false };
}
