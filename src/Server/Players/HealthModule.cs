using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Computes the damage that players take. Clients report the health of their own players, but a player who has taken far more damage than
/// possible is dead. Players who can't be hit can neither hit others nor take items.
/// </summary>
sealed class HealthModule(Room room) : RoomModule(room)
{
    const int UsualHealth = 100, FullShield = 100;

    /// <summary>In ms. Players take no damage right after they spawn.</summary>
    const int Protection = 6000;

    /// <summary>
    /// In ms. Maximum time from a deadly hit until the victim's client reports the death, and the usual time between two messages.
    /// </summary>
    public const int MaxDyingTime = 4000, UsualIdleTime = 1500;

    /// <summary>In ms. Players who press the respawn key are away for a second, and their messages don't arrive evenly.</summary>
    public const int MinAbsence = 500;

    // Clients know better what protects their players, but no player survives this many times their health.
    public const float Margin = 2;

    /// <summary>
    /// How often players can spawn, and how often with new health although they haven't died, because they gave up or changed classes.
    /// Players who give up can spawn again after a second.
    /// </summary>
    static readonly RateLimit beginning = new(1, 8), renewal = new(0.05, 4);

    /// <summary>For shots that were fired before the shooter died.</summary>
    static readonly RateLimit lastHits = new(0.2, 12);

    readonly Dictionary<Player, Body> bodies = [];

    sealed class Body
    {
        /// <summary>
        /// When the player died, hid, or changed classes, in ms of the room's time. Null while they can be hit, and may therefore act.
        /// </summary>
        public int? AwaySince { get; set; }

        /// <summary>In ms of the room's time.</summary>
        public int SafeUntil { get; set; }

        public float Harm { get; set; }

        public float Shield { get; set; }

        /// <summary>The last player who hit, and the cause of death that this would be.</summary>
        public (Player Shooter, PlayerKilledByType Cause)? LastHit { get; set; }

        /// <summary>Since when the damage is deadly.</summary>
        public int? Dying { get; set; }
    }

    public override void OnJoining(Player player) => Renew(player);

    public override void OnLeaving(Player player) => bodies.Remove(player);

    public override void Update()
    {
        Player? overdue = null;
        foreach (var (player, body) in bodies)
        {
            // The client may not know about the hit yet.
            if (body.Dying != null && player.Connection.IdleMilliseconds > UsualIdleTime)
                body.Dying = Room.Time;
            if (Room.Time - body.Dying >= MaxDyingTime)
                overdue = player;
        }
        if (overdue == null)
            return;
        Room.LogClientError(overdue, $"Didn't die of {bodies[overdue].Harm} damage");
        var (shooter, cause) = bodies[overdue].LastHit!.Value;
        Room.Get<DeathModule>().KillOverdue(overdue, shooter.IsPresent ? shooter : overdue, cause);
        Room.Get<RespawnModule>().StartAnew(overdue);
    }

    /// <summary>Starts a new life, protected at first.</summary>
    public void Renew(Player player) =>
        bodies[player] = new() { AwaySince = Plays(player) ? null : Room.Time, SafeUntil = Room.Time + Protection };

    /// <summary>Heals a player and their vehicle, which touches healing objects in the player's place.</summary>
    public void Heal(Player player)
    {
        (bodies[player].Harm, bodies[player].Dying) = (0, null);
        if (player.Avatar is { } avatar && World.Find(avatar.GroupId) is { } vehicle)
            Room.Get<VehicleHealthModule>().Repair(vehicle);
    }

    /// <summary>
    /// Heals a player who waits for the next run against time. Clients protect them when it begins, although they neither died nor hid.
    /// </summary>
    public void RenewBeforeRun(Player player)
    {
        Heal(player);
        bodies[player].SafeUntil = Room.Time + RunModule.MaxWait + Protection;
    }

    /// <summary>Called when the player's avatar plays, is dead or is hidden.</summary>
    /// <param name="hasDied">Whether the player has died since they last played.</param>
    public void OnModeChanged(Player player, bool hasDied)
    {
        if (!Plays(player))
        {
            Leave(player);
            return;
        }
        var former = bodies[player];
        if (former.AwaySince is not { } since || !player.TryAcquire("begin", beginning))
            return;
        // Clients do the same. But hiding for a moment doesn't heal, and players who must have died keep their damage until they do.
        bool isHealed = Room.Time - since >= MinAbsence && (hasDied || former.Harm < StrengthOf(player))
            || player.TryAcquire("renew", renewal);
        bodies[player] = isHealed
            ? new() { SafeUntil = Room.Time + Protection }
            : new() { SafeUntil = former.SafeUntil, Harm = former.Harm, Shield = former.Shield, LastHit = former.LastHit };
        // However long they have been waiting at the spawn point.
        if (player.Avatar is { } avatar)
            Room.Get<RespawnModule>().OnAppeared(player, avatar.Position);
    }

    /// <summary>Called when the player dies, hides or changes classes. They can't act until their avatar plays.</summary>
    public void Leave(Player player)
    {
        var body = bodies[player];
        if (body.AwaySince != null)
            return;
        Room.Get<DeliveryModule>().Interrupt(player);
        if (Room.Mode == QBGameMode.Play)
            Room.Get<PickupModule>().Empty(player);
        // Dead players can't die of later hits.
        (body.AwaySince, body.Dying) = (Room.Time, null);
    }

    /// <summary>Whether the others see the player, who may therefore act.</summary>
    public bool IsVisible(Player player)
    {
        if (Room.Mode != QBGameMode.Play || Room.Server.SkipsCheatChecks)
            return true;
        // After a change of classes, the new avatar may have reported its mode earlier.
        OnModeChanged(player, hasDied: false);
        return bodies[player].AwaySince == null;
    }

    /// <summary>Whether shots that the player has fired can hit.</summary>
    public bool CanHit(Player player, Weapon weapon) =>
        IsVisible(player) && !Room.Get<PickupModule>().HasLost(player, weapon.Type) || player.TryAcquire("last hits", lastHits);

    /// <summary>Ends the protection of a player who attacks others.</summary>
    public void Expose(Player shooter) => bodies[shooter].SafeUntil = Room.Time;

    /// <summary>The total damage of a hit, including the damage by fire that it causes.</summary>
    public static float HarmOf(Weapon weapon, InteractionData hit) =>
        hit.Damage + weapon.Interval
            * (BodyEffects.All.GetValueOrDefault(weapon.Modifier)?.Apply(AvatarModifierEffect.FlamerDamagePrSec, 0) ?? 0);

    /// <summary>Applies a hit that has already been validated.</summary>
    public void Hurt(Player victim, Player shooter, Weapon weapon, InteractionData hit)
    {
        var body = bodies[victim];
        if (weapon.Modifier == AvatarModifierPackageType.RayHeal)
        {
            Heal(victim);
            body.Shield = FullShield;
            return;
        }
        var effects = Room.Get<EffectModule>().Of(victim).ToArray();
        if (Room.Mode != QBGameMode.Play || Room.Server.SkipsCheatChecks || !Room.Get<RoundModule>().IsRunning
            || Room.Time - body.SafeUntil < 0
            || body.AwaySince != null || Array.Exists(effects, effect => effect.Apply(AvatarModifierEffect.Invulnerable, 0) > 0))
            return;
        float share = 1 - SkillOf(victim, AvatarAttributeSettingType.DamageReduction, 0) / 100f;
        foreach (var effect in effects)
            share *= MathF.Min(1, effect.Apply(AvatarModifierEffect.DamageMultiplier, 1));
        body.Harm += share * HarmOf(weapon, hit);
        body.LastHit = (shooter, weapon.Cause);
        if (body.Harm > Margin * StrengthOf(victim))
            body.Dying ??= Room.Time;
    }

    /// <summary>The player who killed a victim whose client reports another cause of death.</summary>
    public (Player Shooter, PlayerKilledByType Cause)? KillerOf(Player victim) =>
        bodies[victim] is { LastHit: { Shooter.IsPresent: true } hit } body
        && body.Harm >= StrengthOf(victim) && Room.Get<HitModule>().IsToBlame(hit.Shooter, victim) ? hit : null;

    /// <summary>Whether the client reports that its player is alive and visible.</summary>
    public bool Plays(Player player) =>
        player.Avatar?.RunTimeData.GetValueOrDefault(LiveValue.SpawnRoleModeType) is int mode
        && ((SpawnRoleModeType)mode).HasFlag(SpawnRoleModeType.Playing);

    float StrengthOf(Player player) =>
        SkillOf(player, AvatarAttributeSettingType.MaxHealth, UsualHealth) * Room.Get<BoosterModule>().MaxOf(GameBoosterSettingType.Health)
            + bodies[player].Shield;

    int SkillOf(Player player, string skill, int usual) =>
        player.Avatar?.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) is DataDictionary skills
            && skills.GetValueOrDefault(skill) is int value ? value : usual;
}
