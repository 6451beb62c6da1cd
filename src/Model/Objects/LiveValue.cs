using System.Reflection;

namespace Pavuro.Model;

/// <summary>
/// Names of values that change during play, as they are stored and sent: those that several kinds have, or that both server and client ask
/// for. What only one class reads stands there and in the entry of its kind.
/// </summary>
public static class LiveValue
{
    static readonly string[] extensions =
    [
        .. typeof(LiveValue).GetFields().Where(field => field.IsDefined(typeof(LiveExtensionAttribute)))
            .Select(field => (string)field.GetRawConstantValue()!),
    ];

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

    /// <summary>When the last vehicle was taken out of a spawner, by the server's clock. Missing if there was none in this round.</summary>
    public const string UseTime = "UseTime";

    /// <summary>When the day of a theme began, by the server's clock.</summary>
    [LiveExtension]
    public const string DayStart = "dayStart";

    /// <summary>How many times an NPC has died in this round.</summary>
    [LiveExtension]
    public const string Deaths = "deaths";

    /// <summary>The values without those that are extensions of the standard protocol.</summary>
    public static DataDictionary WithoutExtensions(DataDictionary values)
    {
        var standard = values;
        foreach (string name in extensions)
        {
            if (!values.ContainsKey(name))
                continue;
            if (standard == values)
                standard = HashtableFunctions.DeepCopyHashTable(values);
            standard.Remove(name);
        }
        return standard;
    }
}

/// <summary>A value that is an extension of the standard protocol. Other servers don't send it, so it may always be missing.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LiveExtensionAttribute : Attribute;
