using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Knows what makes players fast: their class, effects and boosters, and everything near them that can throw them.</summary>
sealed class SpeedModule(Room room) : RoomModule(room)
{
    /// <summary>Tolerance: players don't move that precisely, and there are several ways to run faster.</summary>
    public const float Margin = 1.3f;

    /// <summary>In meters. A vehicle that explodes at this distance may have thrown the player.</summary>
    const float NearVehicle = 25;

    /// <summary>In meters per second. How fast exploding vehicles throw players.</summary>
    const float Explosion = 40;

    /// <summary>The skills with which players slide or fly at high speed anywhere.</summary>
    static readonly string[] glidingSkills = [AvatarAttributeSettingType.SlipperyFrictionMultiplier,
        AvatarAttributeSettingType.CanWallJumpAnySurface, AvatarAttributeSettingType.SlowFall];

    LaunchZones? launchZones;

    LaunchZones LaunchZones => launchZones ??= new(World);

    /// <summary>The maximum speed of a player's avatar or vehicle.</summary>
    public MaxSpeed Of(Player player, WorldObjectNode moving)
    {
        float legs = Strength(AvatarAttributeSettingType.SuperSpeed, GameBoosterSettingType.Speed, AvatarModifierEffect.Speed);
        float run = moving.WorldObjectType switch
        {
            WorldObjectType.PlayModeAvatar => MovementSpeeds.Walking * legs,
            // Players can also run with a jetpack, and everything that makes them faster works in the air too. Slow classes fly as fast as
            // others.
            WorldObjectType.JetPack => moving.Kind.Speed * MathF.Max(1, legs),
            _ => moving.Kind.Speed,
        };
        // Slow classes jump as high as others, and jets rise faster than they fly forward.
        float jump = Strength(AvatarAttributeSettingType.JumpHeight, GameBoosterSettingType.JumpPower, AvatarModifierEffect.JumpPower);
        float rise = SeatModule.IsVehicle(moving) ? MovementSpeeds.Rising : MovementSpeeds.Walking * MathF.Sqrt(MathF.Max(1, jump));
        return new(Margin * run, Margin * MathF.Max(run, rise));

        float Strength(string skill, string booster, AvatarModifierEffect changed)
        {
            float strength = SkillsOf(player)?.GetValueOrDefault(skill) is int percent ? percent / 100f : 1;
            strength *= Room.Get<BoosterModule>().MaxOf(booster);
            foreach (var effect in Room.Get<EffectModule>().Of(player))
                strength *= MathF.Max(1, effect.Apply(changed, 1));
            return strength;
        }
    }

    /// <summary>How something may have thrown a player's avatar or vehicle since its last position.</summary>
    /// <param name="own">Its own maximum speed.</param>
    /// <param name="passed">How many ms ago that was.</param>
    /// <param name="fallen">How many meters it has fallen or slid down.</param>
    public Flight FlightNear(Player player, WorldObjectNode moving, MaxSpeed own, int passed, float fallen)
    {
        float distance = own.Run * passed / 1000, speed = LaunchZones.SpeedNear(moving.Position, distance);
        // On ice, fast players also become twice as fast as on other ground.
        if (speed > 0 && !SeatModule.IsVehicle(moving))
            speed = MathF.Max(speed, own.Run / Margin);
        if (SkillsOf(player) is { } skills && Array.Exists(glidingSkills, skills.ContainsKey))
            speed = MathF.Max(speed, LaunchZones.WallJumping);
        // Players slide faster downhill, and fly farther if they land lower.
        if (speed > 0)
            speed = new Vector2(speed, LaunchZones.SpeedOfFall(fallen)).Length();
        // The player's own weapons can push them, too.
        speed = MathF.Max(speed, Room.Get<PickupModule>().Recoil(player) * MovementSpeeds.OfPush);
        if (speed < Explosion && Room.Get<SeatModule>().Driven.Any(vehicle => vehicle != moving
            && Vector3.Distance(vehicle.Position, moving.Position) < NearVehicle + distance))
            speed = Explosion;
        return FlightOf(player, speed);
    }

    /// <summary>The flight of a player who is thrown at a speed. Some effects make players lighter.</summary>
    public Flight FlightOf(Player player, float speed)
    {
        speed = MathF.Min(speed, MovementSpeeds.Thrown);
        foreach (var effect in Room.Get<EffectModule>().Of(player))
            speed *= MathF.Max(1, 1 / effect.Apply(AvatarModifierEffect.Weight, 1));
        return new(speed, LaunchZones.DurationOf(speed));
    }

    DataDictionary? SkillsOf(Player player) =>
        player.Avatar?.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) as DataDictionary;
}
