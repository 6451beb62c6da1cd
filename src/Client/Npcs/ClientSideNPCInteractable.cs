using Pavuro.Client.Avatars;
using Pavuro.Client.Session;

namespace Pavuro.Client.Npcs;

/// <summary>Takes the damage of NPCs and sentry guns. Every client computes their health itself.</summary>
public sealed class ClientSideNPCInteractable : QBInteractableBase
{
    static readonly Dictionary<AvatarModifierPackageType, float> damageOfModifiers = new()
    {
        [AvatarModifierPackageType.RayHeal] = -1, [AvatarModifierPackageType.FlamerBurn] = 1.8f,
    };

    NpcHealth health = null!;

    /// <summary>Raised after each hit that had an effect, with the damage and whether it was deadly.</summary>
    public event Action<float, bool>? Hurt;

    public float Health => health.Left;

    public bool IsDead => health.IsDead(ServerTime.Milliseconds);

    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType)
    {
        // The same time for everybody. Otherwise, hits right after the respawn would only count on some clients.
        int time = WorldObjectParent!.HitTime ?? ServerTime.Milliseconds;
        if (health.IsDead(time))
            return;
        // Not part of the event call, which is skipped if there are no subscribers.
        bool isKilled = health.Take(amount, time);
        Hurt?.Invoke(amount, isKilled);
    }

    /// <summary>Restores full health, at the start of a round.</summary>
    public void Reset() => health.Reset();

    /// <inheritdoc cref="NpcHealth.GiveBack"/>
    public void GiveLivesBack() => health.GiveBack();

    /// <summary>Modifiers don't last here, but some cause damage or heal immediately.</summary>
    public override void AddModifier(AvatarModifierPackageType type, int id,
        AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null)
    {
        if (damageOfModifiers.TryGetValue(type, out float damage))
            TakeDamage(damage, null, PlayerKilledByType.None);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        health = new(WorldObjectParent!);
    }
}
