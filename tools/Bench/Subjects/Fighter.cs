/*
 * Simulates one player of a team fight on top of a Walker, which owns the connection. The caller
 * passes the time in seconds to Turn again and again; Turn switches between life and death, fights
 * while alive, and services the connection at intervals. Even and odd numbers form the two teams
 * and decide the weapon's place, the side of the field and the targets. Fighters change each other
 * directly through BeHit, without a lock, so their turns have to run one after another.
 */
using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>
/// A player in the arena who takes a weapon, runs toward the others, shoots, takes damage, dies and respawns. Sends everything that a real
/// client sends.
/// </summary>
sealed class Fighter(Walker walker, int number)
{
    const float Life = 9, Death = 2.5f, Run = 4.5f;

    /// <summary>
    /// Seconds between two looks around, two shots, two changes between running and standing, and two network updates of the client.
    /// </summary>
    const float LookInterval = 0.8f, ShotInterval = 0.4f, StepInterval = 0.8f, ServiceInterval = 0.07f;

    static readonly Weapon weapon = Weapon.Of(AvatarItemType.SixShooter)!;
    /// <summary>
    /// Static fields are set in the order of their lines, so this has to stay below the weapon.
    /// </summary>
    static readonly byte[] hit = new InteractionData(weapon.Hit).ToByteArray();
    /// <summary>
    /// Comes from a separate copy of the arena, but its ids are sent to the server, which therefore
    /// has to run a world with the same ids.
    /// </summary>
    static readonly WorldObjectNode[] pickups =
        [.. CreateArena().Objects.Where(thing => thing.Data?.GetValueOrDefault("itemType") is (int)AvatarItemType.SixShooter)];

    /// <summary>
    /// Even numbers use the first pickup, odd ones the first of the second half: with 4 pickups,
    /// index 0 or 2.
    /// </summary>
    readonly WorldObjectNode pickup = pickups[number % 2 * (pickups.Length / 2)];
    readonly Vector3 field = new((number % 2 == 0 ? -1 : 1) * (2 + number % 5), 6, number - 25);
    double bornAt, changesAt = double.NegativeInfinity, lookAt, shootAt, stepAt, serviceAt;
    float health;
    bool isAlive, isFiring, isRunning;
    Fighter? enemy;

    public Walker Walker => walker;

    /// <summary>Whether the player has died and respawned.</summary>
    public bool HasComeBack { get; private set; }

    Vector3 Home => pickup.Position - Vector3.UnitY;

    /// <summary>The arena without a winner, because rounds would end too soon, and with enough weapons for everybody.</summary>
    public static World CreateArena()
    {
        var arena = WorldFile.LoadIncluded("arena")!;
        foreach (var limit in arena.Objects.Where(thing => thing.WorldObjectType == WorldObjectType.KillLimit))
            limit.Data!["killLimit"] = int.MaxValue;
        foreach (var pickup in arena.Objects.Where(thing => thing.WorldObjectType == WorldObjectType.PickupItemSpawner))
            pickup.Data!["respawnTime"] = 1;
        return arena;
    }

    public void Turn(double now, IReadOnlyList<Fighter> all)
    {
        // Spreads the first births over one cycle of 9 + 2.5 seconds, so that the players don't
        // act in step. Of 50 players, number 10 starts after 2.3 seconds.
        if (double.IsNegativeInfinity(changesAt))
            changesAt = now + number * (Life + Death) / all.Count;
        // A lack of health ends only a life. The dead wait for their time, although their health
        // may still be 0.
        if (isAlive && health <= 0 || now > changesAt)
        {
            if (isAlive)
                Die();
            else
                Begin(now);
            changesAt = now + (isAlive ? Life : Death);
        }
        if (isAlive)
            Fight(now, (float)Math.Min(1, (now - bornAt) / Run), all);
        if (now < serviceAt)
            return;
        serviceAt = now + ServiceInterval;
        walker.Turn(isReporting: true);
    }

    /// <summary>
    /// Called by the shooter. At 0 health, the victim dies in their own next turn, which then finds
    /// this attacker in the enemy field.
    /// </summary>
    void BeHit(Fighter by)
    {
        enemy = by;
        Tell(LiveValue.Health, health = MathF.Max(0, health - weapon.Damage));
    }

    void Begin(double now)
    {
        // Has to come before bornAt is set: it is still 0 at the first birth, which is no
        // comeback.
        HasComeBack = bornAt > 0;
        isAlive = true;
        bornAt = now;
        enemy = null;
        walker.Jump(Home);
        health = 100;
        Tell(LiveValue.SpawnRoleModeType, (int)SpawnRoleModeType.Playing);
        walker.Send(new UpdateWorldObjectRunTimeData(walker.AvatarId,
            new() { { LiveValue.Health, health }, { LiveValue.Modifiers, new DataDictionary() } }));
        walker.Send(new EnterTriggerBox([pickup.Id, walker.AvatarId]));
        Hold(weapon.Type);
    }

    /// <summary>Killed by the last attacker, or by themselves.</summary>
    void Die()
    {
        // With isFiring reset, the first shot of the next life turns it on and can hit.
        isAlive = isFiring = false;
        Tell(LiveValue.Health, 0f);
        int killer = (enemy ?? this).Walker.Actor;
        var cause = enemy is null ? PlayerKilledByType.Suicide : weapon.Cause;
        walker.Send(new PostGameMsg(QBGameMsgType.AvatarKilled, new() { { 0, walker.Actor }, { 1, killer }, { 2, (byte)cause } }));
        walker.Send(new PostNotification(NotificationType.Kill, new() { { 7, walker.Actor }, { 6, killer }, { 8, (byte)cause } }));
        Tell(LiveValue.IsFiring, false);
        Hold(AvatarItemType.Hand);
        Tell(LiveValue.SpawnRoleModeType, (int)SpawnRoleModeType.Dead);
    }

    void Fight(double now, float way, IReadOnlyList<Fighter> all)
    {
        walker.Position = Vector3.Lerp(Home, field, way);
        if (now > lookAt)
        {
            lookAt = now + LookInterval;
            walker.Send(new UpdateWorldObjectRunTimeData(walker.AvatarId,
                new() { { LiveValue.HeadRotationYaw, (float)(now % 1) }, { LiveValue.HeadRotationPitch, (float)(now % 2) } }));
        }
        if (now > stepAt)
        {
            stepAt = now + StepInterval;
            isRunning = !isRunning;
            Tell(LiveValue.Animation, new DataDictionary { { "state", isRunning ? "Run" : "Idle" }, { "timeStamp", 0 } });
        }
        if (way < 1 || now < shootAt)
            return;
        // Even numbers pick an odd index and odd numbers an even one, so a fighter's number has to
        // match their place in the list in parity, and the list needs at least two fighters.
        shootAt = now + ShotInterval;
        // A player of the other team. Every second shot hits.
        var target = all[2 * Random.Shared.Next(all.Count / 2) + 1 - number % 2];
        walker.Send(new UpdateLineOfFire(walker.AvatarId, walker.Position, Vector3.Normalize(target.Walker.Position - walker.Position)),
            Delivery.Sequenced);
        Tell(LiveValue.IsFiring, isFiring = !isFiring);
        if (!isFiring || !target.isAlive)
            return;
        walker.Send(new CallWorldObject(target.Walker.AvatarId, new() { { (byte)PackageType.Interaction, hit } }));
        target.BeHit(this);
    }

    void Hold(AvatarItemType item) =>
        Tell(LiveValue.CurrentItem,
            new DataDictionary { { HeldItem.Type, (int)item }, { HeldItem.VariantId, 0 }, { HeldItem.UpdateItemState, 0 } });

    void Tell(string name, object value) => walker.Send(new UpdateWorldObjectRunTimeData(walker.AvatarId, new() { { name, value } }));
}
