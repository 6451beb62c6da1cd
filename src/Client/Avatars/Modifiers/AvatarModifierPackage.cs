namespace Pavuro.Client.Avatars;

/// <summary>A temporary effect on a body that changes several values.</summary>
public sealed class AvatarModifierPackage
{
    bool isEnded;

    /// <param name="Value">Called whenever the value is needed.</param>
    public readonly record struct AvatarModifier(AvatarModifierType AvatarModifierType, AvatarModifierEffect AvatarModifierEffect,
        Func<float> Value);

    public required AvatarModifierPackageType AvatarModifierPackageType { get; init; }

    /// <summary>In seconds; infinite for effects that must be ended explicitly.</summary>
    public float Duration { get; init; } = float.PositiveInfinity;

    public AvatarModifier[] AvatarModifiers { get; init; } = [];

    /// <summary>
    /// How this package affects active packages of other types when it is added, and how new packages of other types are handled while it
    /// is active. The first matching entry is used.
    /// </summary>
    public (AvatarModifierPackageType Type, ModifierActions Action)[] ActionsToTakeVsTypes { get; init; } = [];

    /// <summary>Whether it persists after a respawn.</summary>
    public bool IsPersistent { get; init; }

    public AvatarModifierPackageAdditionPolicy AdditionPolicy { get; init; } = AvatarModifierPackageAdditionPolicy.Renew;

    /// <summary>Actor number of the player who caused it; -1 for none.</summary>
    public int Id { get; init; } = -1;

    /// <summary>Time when it started or was renewed.</summary>
    public float TimeStamp { get; private set; } = Time.Now;

    public bool IsExpired => isEnded || Duration <= Time.Now - TimeStamp;

    public void Renew() => (TimeStamp, isEnded) = (Time.Now, false);

    /// <summary>Ends the package. It stays active until the next update of its container.</summary>
    public void End() => isEnded = true;

    public ModifierActions? FindAction(AvatarModifierPackageType type)
    {
        foreach (var (other, action) in ActionsToTakeVsTypes)
            if (other == type)
                return action;
        return null;
    }
}
