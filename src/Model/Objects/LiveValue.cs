namespace Pavuro.Model;

/// <summary>
/// Names of values that change during play, as they are stored and sent: those that several kinds have, or that both server and client ask
/// for. What only one class reads stands there and in the entry of its kind.
/// </summary>
public static class LiveValue
{
    // How it fares, of whatever can be hit.
    public const string Health = "health", MaxHealth = "maxHealth", Shield = "shield", Modifiers = "modifiers", IsDead = "isDead",
        DeathTime = "deathTime";

    /// <summary>What somebody holds, in words of <see cref="HeldItem"/>.</summary>
    public const string CurrentItem = "currentItem";

    public const string IsFiring = "isFiring";

    // Of players' figures.
    public const string SpawnRoleModeType = "spawnRoleModeType", Seat = "seat", Size = "size", Animation = "animation", Emote = "emote",
        HeadRotationYaw = "headRotationYaw", HeadRotationPitch = "headRotationPitch",
        PointRotationYaw = "pointRotationYaw", PointRotationPitch = "pointRotationPitch";

    /// <summary>Which teams have taken a star.</summary>
    public const string TakenByList = "takenByList";

    /// <summary>Whether something can still be delivered there.</summary>
    public const string IsActive = "isActive";

    /// <summary>When the last vehicle was taken out of a spawner, by the server's clock.</summary>
    public const string UseTime = "UseTime";

    /// <summary>When the day of a theme began, by the server's clock.</summary>
    public const string DayStart = "dayStart";
}
