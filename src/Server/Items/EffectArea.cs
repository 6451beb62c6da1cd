using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Tracks effects on players' bodies, caused by items that they have used and by weapons that have hit them. Clients can't claim effects
/// for their players.
/// </summary>
sealed class EffectArea(Room room) : Area(room)
{
    // In ms. The delay of messages in both directions.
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
    public void CheckShown(Player player, WorldObjectNode figure, DataDictionary change)
    {
        if (change.GetValueOrDefault(LiveValue.Size) is float size && size != 1
            && !size.Equals((figure.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) as DataDictionary)
                ?.GetValueOrDefault(AvatarAttributeSettingType.Size)))
            throw new Refusal("The avatar has another size");
        if (change.GetValueOrDefault(LiveValue.Modifiers) is not DataDictionary shown)
            return;
        foreach (var effect in Enum.GetValues<AvatarModifierPackageType>())
            if (BodyEffects.DurationOf(effect) > 0 && shown.ContainsKey(BodyEffects.KeyOf(effect)) && !Has(player, effect))
                throw new Refusal($"Isn't {effect}");
    }

    public void Begin(int actor, AvatarModifierPackageType effect)
    {
        if (BodyEffects.DurationOf(effect) > 0)
            begun[(actor, effect)] = Room.Time;
    }

    public bool Has(Player player, AvatarModifierPackageType effect) =>
        begun.TryGetValue((player.Actor, effect), out int time) && Room.Time - time < 1000 * BodyEffects.DurationOf(effect) + Delay;
}
