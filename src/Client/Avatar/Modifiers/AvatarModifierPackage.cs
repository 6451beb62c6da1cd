namespace Pavuro.Client.Avatar;

/// <summary>What happens to a body for a while: several changes at once.</summary>
public sealed class AvatarModifierPackage
{
    bool isEnded;

    /// <param name="Value">Read whenever the effect is.</param>
    public readonly record struct AvatarModifier(AvatarModifierType AvatarModifierType, AvatarModifierEffect AvatarModifierEffect,
        Func<float> Value);

    public required AvatarModifierPackageType AvatarModifierPackageType { get; init; }

    /// <summary>Seconds; infinite for those that something must end.</summary>
    public float Duration { get; init; } = float.PositiveInfinity;

    public AvatarModifier[] AvatarModifiers { get; init; } = [];

    /// <summary>
    /// What it does to those of other types when it comes, and what becomes of other types that come while it acts. The first entry counts.
    /// </summary>
    public (AvatarModifierPackageType Type, ModifierActions Action)[] ActionsToTakeVsTypes { get; init; } = [];

    /// <summary>It goes on when a player starts anew.</summary>
    public bool IsPersistent { get; init; }

    public AvatarModifierPackageAdditionPolicy AdditionPolicy { get; init; } = AvatarModifierPackageAdditionPolicy.Renew;

    /// <summary>The actor who caused it; -1 for nobody.</summary>
    public int Id { get; init; } = -1;

    /// <summary>When it began or was renewed.</summary>
    public float TimeStamp { get; private set; } = Time.Now;

    public bool IsExpired => isEnded || Duration <= Time.Now - TimeStamp;

    public void Renew() => (TimeStamp, isEnded) = (Time.Now, false);

    /// <summary>It acts until its container is updated, and is gone then.</summary>
    public void End() => isEnded = true;

    public ModifierActions? FindAction(AvatarModifierPackageType type)
    {
        foreach (var (other, action) in ActionsToTakeVsTypes)
            if (other == type)
                return action;
        return null;
    }
}
