using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Tracks effects on players' bodies, caused by items that they have used and by weapons that have hit them. Clients can't claim effects
/// for their players.
/// </summary>
sealed class EffectModule(Room room) : RoomModule(room)
{
    /// <summary>In ms. The delay of messages in both directions.</summary>
    const int Delay = 3000;

    readonly Dictionary<(int Actor, AvatarModifierPackageType Effect), int> begun = [];

    public override void OnLeaving(Player player)
    {
        foreach (var effect in begun.Keys.Where(effect => effect.Actor == player.Actor).ToArray())
            begun.Remove(effect);
    }

    /// <summary>
    /// Checks what a client reports about its player's appearance. Players can't make themselves small to be harder to hit.
    /// </summary>
    public void CheckShown(Player player, WorldObjectNode avatar, DataDictionary change)
    {
        if (change.GetValueOrDefault(LiveValue.Size) is float size && size != 1
            && !size.Equals((avatar.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) as DataDictionary)
                ?.GetValueOrDefault(AvatarAttributeSettingType.Size)))
            throw new RejectedException("The avatar has another size");
        if (change.GetValueOrDefault(LiveValue.Modifiers) is not DataDictionary shown)
            return;
        foreach (var effect in BodyEffects.All.Values)
            if (effect.IsFromItems && shown.ContainsKey(effect.Key) && !Has(player, effect.Type))
                throw new RejectedException($"The player isn't affected by {effect.Type}");
    }

    public void Begin(int actor, AvatarModifierPackageType effect)
    {
        if (effect != AvatarModifierPackageType.None)
            begun[(actor, effect)] = Room.Time;
    }

    public bool Has(Player player, AvatarModifierPackageType effect) =>
        begun.TryGetValue((player.Actor, effect), out int time) && Room.Time - time < 1000 * BodyEffects.All[effect].Duration + Delay;

    /// <summary>The size that effects may have given the player, as a multiple of the usual one.</summary>
    public float SizeOf(Player player) => Of(player).Aggregate(1f, static (size, effect) => effect.Apply(AvatarModifierEffect.Scale, size));

    /// <summary>The effects that items and weapons have caused on the player and that may still be active.</summary>
    public IEnumerable<BodyEffect> Of(Player player) => BodyEffects.All.Values.Where(effect => Has(player, effect.Type));
}
