namespace Pavuro.Model;

/// <summary>An effect on avatars and vehicles: what it changes, and for how long.</summary>
/// <param name="Duration">In seconds, from the last renewal. Infinite if something has to end the effect.</param>
public sealed record BodyEffect(AvatarModifierPackageType Type, float Duration, BodyChange[] Changes)
{
    /// <summary>The key in the avatar's shared "modifiers", by which other players see the effect.</summary>
    public string Key { get; } = "_" + Type;

    /// <summary>
    /// Only items and weapons cause it, never the client's own world. The server rejects players who show it without such a cause.
    /// </summary>
    public bool IsFromItems { get; init; }

    /// <summary>The effect continues when the player respawns.</summary>
    public bool IsPersistent { get; init; }

    public AvatarModifierPackageAdditionPolicy AdditionPolicy { get; init; } = AvatarModifierPackageAdditionPolicy.Renew;

    /// <summary>
    /// How it interacts with effects of other types, both when it starts and when they start while it is active. The first entry for a
    /// type counts.
    /// </summary>
    public (AvatarModifierPackageType Type, ModifierActions Action)[] Actions { get; init; } = [];

    /// <summary>The value that the effect alone makes of another.</summary>
    public float Apply(AvatarModifierEffect property, float value)
    {
        foreach (var change in Changes)
            if (change.Property == property)
                value = change.Type switch
                {
                    AvatarModifierType.Multiply => value * change.Value,
                    AvatarModifierType.Addition => value + change.Value,
                    _ => change.Value,
                };
        return value;
    }
}

/// <summary>One change that an effect makes.</summary>
public readonly record struct BodyChange(AvatarModifierType Type, AvatarModifierEffect Property, float Value);

/// <summary>The result when an effect starts while another type is active.</summary>
public enum ModifierActions
{
    /// <summary>Nothing: both are active.</summary>
    Add,
    Renew,
    Replace,

    /// <summary>Both end.</summary>
    CancelOut,
}

/// <summary>The result when the same actor causes an effect again.</summary>
public enum AvatarModifierPackageAdditionPolicy
{
    /// <summary>Each one is active on its own.</summary>
    Add,

    /// <summary>The first one lasts longer.</summary>
    Renew,
}
