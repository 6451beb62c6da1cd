using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>What acts on players' bodies: what they have swallowed, and whom a weapon has changed. Nobody claims that for himself.</summary>
sealed class EffectArea(Room room) : Area(room)
{
    // What messages take, there and back.
    const int Delay = 3000;

    readonly Dictionary<(int Actor, AvatarModifierPackageType Effect), int> begun = [];

    public override void OnLeaving(Player player)
    {
        foreach (var effect in begun.Keys.Where(effect => effect.Actor == player.Actor).ToArray())
            begun.Remove(effect);
    }

    public void Begin(int actor, AvatarModifierPackageType effect)
    {
        if (BodyEffects.DurationOf(effect) > 0)
            begun[(actor, effect)] = Room.Time;
    }

    public bool Has(Player player, AvatarModifierPackageType effect) =>
        begun.TryGetValue((player.Actor, effect), out int time) && Room.Time - time < 1000 * BodyEffects.DurationOf(effect) + Delay;
}
