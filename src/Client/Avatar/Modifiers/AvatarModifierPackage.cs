namespace Pavuro.Client.Avatar;

/// <summary>What happens to a body for a while: several changes at once.</summary>
public sealed class AvatarModifierPackage
{
    /// <param name="Value">Read whenever the effect is.</param>
    public readonly record struct AvatarModifier(AvatarModifierType AvatarModifierType, AvatarModifierEffect AvatarModifierEffect, Func<float> Value);

    public AvatarModifierPackageType AvatarModifierPackageType { get; init; }

    /// <summary>Seconds; infinite for those that something must end.</summary>
    public float Duration { get; init; } = float.PositiveInfinity;

    public AvatarModifier[] AvatarModifiers { get; init; } = [];

    /// <summary>The actor who caused it; -1 for nobody.</summary>
    public int Id { get; init; } = -1;

    /// <summary>When it began or was renewed.</summary>
    public float TimeStamp { get; private set; } = Time.Now;

    public bool IsExpired => Duration <= Time.Now - TimeStamp;

    public void Renew() => TimeStamp = Time.Now;
}
