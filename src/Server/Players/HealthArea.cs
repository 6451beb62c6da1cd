using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Reckons what players bear. Each client says how its own player fares; but whoever has borne far more than a body can is dead, and who
/// isn't there to be hit neither hits others nor takes anything.
/// </summary>
sealed class HealthArea(Room room) : Area(room)
{
    const int UsualHealth = 100, FullShield = 100;

    // In ms: who has just come to life isn't hurt yet.
    const int Protection = 6000;

    // In ms: from a deadly hit until the victim's client says that he died of it.
    public const int LongestDying = 4000, UsualSilence = 1500;

    // Clients know better what protects their players. Nobody bears so many times as much.
    public const float Margin = 2;

    // How often somebody comes to life, and how often without having died of anything: he gave up, or has become somebody else.
    static readonly Rate beginning = new(0.25, 8), renewal = new(0.05, 4);

    // What was fired before its shooter died.
    static readonly Rate lastHits = new(0.2, 12);

    readonly Dictionary<Player, Body> bodies = [];

    sealed class Body
    {
        /// <summary>Whether it can be hit, and so may do something.</summary>
        public bool IsThere { get; set; }

        /// <summary>It will begin to live now.</summary>
        public bool IsNew { get; set; }

        /// <summary>In ms of the room's time.</summary>
        public int SafeUntil { get; set; }

        public float Harm { get; set; }

        public float Shield { get; set; }

        /// <summary>Who hit it last, and with what.</summary>
        public (Player Shooter, PlayerKilledByType Cause)? LastHit { get; set; }

        /// <summary>Since when it has borne more than it can.</summary>
        public int? Dying { get; set; }
    }

    public override void OnJoining(Player player) => Renew(player);

    public override void OnLeaving(Player player) => bodies.Remove(player);

    public override void Update()
    {
        Player? overdue = null;
        foreach (var (player, body) in bodies)
        {
            // His client may not know it yet.
            if (body.Dying != null && player.Connection.Silence > UsualSilence)
                body.Dying = Room.Time;
            if (Room.Time - body.Dying >= LongestDying)
                overdue = player;
        }
        if (overdue == null)
            return;
        Room.LogOf(overdue, $"Doesn't die of {bodies[overdue].Harm}");
        var (shooter, cause) = bodies[overdue].LastHit!.Value;
        Room.Get<DeathArea>().Kill(overdue, shooter.IsPresent ? shooter : overdue, cause);
        Room.Get<PaceArea>().StartAnew(overdue);
    }

    /// <summary>A new life, safe at first.</summary>
    public void Renew(Player player) =>
        bodies[player] = new() { IsNew = true, IsThere = Plays(player), SafeUntil = Room.Time + Protection };

    /// <summary>What a player drives is healed with him: it takes what he comes to.</summary>
    public void Heal(Player player)
    {
        (bodies[player].Harm, bodies[player].Dying) = (0, null);
        if (World.Find(player.Roles.activeSpawnRole) is { } figure && World.Find(figure.GroupId) is { } vehicle)
            Room.Get<WreckArea>().Repair(vehicle);
    }

    /// <summary>The player's figure plays, or lies dead, or is hidden.</summary>
    /// <param name="hasDied">Since it played last.</param>
    public void OnModeChanged(Player player, bool hasDied)
    {
        var body = bodies[player];
        if (!Plays(player))
        {
            if (body.IsThere && Room.Mode == QBGameMode.Play)
                Room.Get<PickupArea>().Empty(player);
            // Whoever lies dead can't die of what hits him there.
            (body.IsThere, body.Dying) = (false, null);
            return;
        }
        if (body.IsThere)
            return;
        if (hasDied || body.IsNew || player.Spends("renew", renewal))
            bodies[player] = body = new() { SafeUntil = Room.Time + Protection };
        body.IsThere = player.Spends("begin", beginning);
        Room.Get<PaceArea>().OnBegin(player);
    }

    /// <summary>Whether others see the player, so that he may do something.</summary>
    public bool IsThere(Player player)
    {
        if (Room.Mode != QBGameMode.Play || Room.Server.TrustsScripts)
            return true;
        // What he has become somebody else with may have said so before.
        OnModeChanged(player, hasDied: false);
        return bodies[player].IsThere;
    }

    /// <summary>Whether what the player has fired can hit.</summary>
    public bool CanHit(Player player, Weapon weapon) =>
        IsThere(player) && !Room.Get<PickupArea>().HasLost(player, weapon.Type) || player.Spends("last hits", lastHits);

    /// <summary>Who hurts others can be hurt.</summary>
    public void Expose(Player shooter) => bodies[shooter].SafeUntil = Room.Time;

    /// <summary>What a hit takes in the end, also by what it sets on fire.</summary>
    public static float HarmOf(Weapon weapon, InteractionData hit) =>
        hit.Damage + weapon.Interval
            * (BodyEffects.All.GetValueOrDefault(weapon.Modifier)?.Apply(AvatarModifierEffect.FlamerDamagePrSec, 0) ?? 0);

    /// <summary>A player is hit, and it was judged that this can be.</summary>
    public void Hurt(Player victim, Player shooter, Weapon weapon, InteractionData hit)
    {
        var body = bodies[victim];
        if (weapon.Modifier == AvatarModifierPackageType.RayHeal)
        {
            Heal(victim);
            body.Shield = FullShield;
            return;
        }
        var effects = Room.Get<EffectArea>().Of(victim).ToArray();
        if (Room.Mode != QBGameMode.Play || Room.Server.TrustsScripts || !Room.Get<RoundArea>().IsRunning || Room.Time - body.SafeUntil < 0
            || !body.IsThere || Array.Exists(effects, effect => effect.Apply(AvatarModifierEffect.Invulnerable, 0) > 0))
            return;
        float share = 1 - SkillOf(victim, AvatarAttributeSettingType.DamageReduction, 0) / 100f;
        foreach (var effect in effects)
            share *= MathF.Min(1, effect.Apply(AvatarModifierEffect.DamageMultiplier, 1));
        body.Harm += share * HarmOf(weapon, hit);
        body.LastHit = (shooter, weapon.Cause);
        if (body.Harm > Margin * StrengthOf(victim))
            body.Dying ??= Room.Time;
    }

    /// <summary>Who killed a player who says that he has died of something else.</summary>
    public (Player Shooter, PlayerKilledByType Cause)? KillerOf(Player victim) =>
        bodies[victim] is { LastHit: { Shooter.IsPresent: true } hit } body
        && body.Harm >= StrengthOf(victim) && Room.Get<HitArea>().IsToBlame(hit.Shooter, victim) ? hit : null;

    /// <summary>Whether his client says that he lives and can be seen.</summary>
    public bool Plays(Player player) =>
        World.Find(player.Roles.activeSpawnRole)?.RunTimeData.GetValueOrDefault(LiveValue.SpawnRoleModeType) is int mode
        && ((SpawnRoleModeType)mode).HasFlag(SpawnRoleModeType.Playing);

    float StrengthOf(Player player) =>
        SkillOf(player, AvatarAttributeSettingType.MaxHealth, UsualHealth) * Room.Get<BoosterArea>().MostOf(GameBoosterSettingType.Health)
            + bodies[player].Shield;

    int SkillOf(Player player, string skill, int usual) =>
        World.Find(player.Roles.activeSpawnRole)?.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings)
            is DataDictionary skills
            && skills.GetValueOrDefault(skill) is int value ? value : usual;
}
