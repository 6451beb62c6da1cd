using Pavuro.Client.Avatar;
using Pavuro.Client.Session;

namespace Pavuro.Client.Npcs;

/// <summary>Feels the hits on a creature or gun. Every client reckons its health by itself.</summary>
public sealed class ClientSideNPCInteractable : QBInteractableBase
{
    static readonly Dictionary<AvatarModifierPackageType, float> damageOfModifiers = new()
    {
        [AvatarModifierPackageType.RayHeal] = -1, [AvatarModifierPackageType.FlamerBurn] = 1.8f,
    };

    NpcLives health = null!;

    /// <summary>After each hit that was felt: how bad it was, and whether it was the last.</summary>
    public event Action<float, bool>? Hurt;

    public float Health => health.Left;

    public bool IsDead => health.IsDead(ServerTime.Milliseconds);

    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType)
    {
        if (IsDead)
            return;
        // Also where nobody listens.
        bool isKilled = health.Take(amount, ServerTime.Milliseconds);
        Hurt?.Invoke(amount, isKilled);
    }

    /// <summary>Alive and well, as at the start of a round.</summary>
    public void Reset() => health.Reset();

    /// <inheritdoc cref="NpcLives.GiveBack"/>
    public void GiveLivesBack() => health.GiveBack();

    /// <summary>None of them lasts, but some hurt or heal at once.</summary>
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
