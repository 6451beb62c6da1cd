using System.Reflection;

namespace Pavuro.Model;

/// <summary>
/// Names of runtime values, as stored and sent. Contains those that several kinds share or that both server and client use. Names that only
/// one class reads are defined there and in the kind's entry.
/// </summary>
public static class LiveValue
{
    static readonly string[] extensions =
    [
        .. typeof(LiveValue).GetFields().Where(field => field.IsDefined(typeof(LiveExtensionAttribute)))
            .Select(field => (string)field.GetRawConstantValue()!),
    ];

    /// <summary>For everything that can be hit.</summary>
    public const string Health = "health", MaxHealth = "maxHealth", Shield = "shield", Modifiers = "modifiers", IsDead = "isDead",
        DeathTime = "deathTime";

    /// <summary>The held item, in the format of <see cref="HeldItem"/>.</summary>
    public const string CurrentItem = "currentItem";

    public const string IsFiring = "isFiring";

    /// <summary>For avatars.</summary>
    public const string SpawnRoleModeType = "spawnRoleModeType", Seat = "seat", Size = "size", Animation = "animation", Emote = "emote",
        HeadRotationYaw = "headRotationYaw", HeadRotationPitch = "headRotationPitch",
        PointRotationYaw = "pointRotationYaw", PointRotationPitch = "pointRotationPitch";

    /// <summary>The state of the <see cref="RandomGenerator"/> in a random box.</summary>
    public const string Chance = "currentRandomValues";

    /// <summary>The teams that have taken a star.</summary>
    public const string TakenByList = "takenByList";

    /// <summary>Whether the target still accepts deliveries.</summary>
    public const string IsActive = "isActive";

    /// <summary>
    /// Server time when the last vehicle was taken from a spawner; 0 if none was taken in this round. Other servers may omit it then, but
    /// older clients need it.
    /// </summary>
    public const string UseTime = "UseTime";

    /// <summary>Server time when the day of a theme started.</summary>
    [LiveExtension]
    public const string DayStart = "dayStart";

    /// <summary>The number of times that an NPC has died in this round.</summary>
    [LiveExtension]
    public const string Deaths = "deaths";

    /// <summary>Removes values that are extensions of the standard protocol.</summary>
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

/// <summary>
/// Marks a value that is an extension of the standard protocol. Other servers don't send it, so it can always be missing.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LiveExtensionAttribute : Attribute;
