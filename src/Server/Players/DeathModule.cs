using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Decides who killed whom. Each client reports how its own player died; the server makes sure that this happens once per life, and
/// notifies the others.
/// </summary>
sealed class DeathModule(Room room) : RoomModule(room)
{
    /// <summary>In ms. On average, players don't die more often, even if their messages arrive late.</summary>
    const int MinLife = (int)(1000 * Lives.RespawnDuration) - 2000;

    static readonly RateLimit dying = new(1000d / MinLife, 2);

    /// <summary>Players who have died and haven't played since, and whether the others have received the notification.</summary>
    readonly Dictionary<int, bool> dead = [];

    /// <summary>When players last died.</summary>
    readonly Dictionary<int, int> deaths = [];

    /// <summary>Players whose death the server has decided. If their clients were only busy, they report it later.</summary>
    readonly HashSet<int> overdue = [];

    public override void Register(OperationTable operations) => operations.On<PostGameMsg>(Permission.Present, OnGameMessage, new(1, 20));

    public override void OnLeaving(Player player)
    {
        dead.Remove(player.Actor);
        deaths.Remove(player.Actor);
        overdue.Remove(player.Actor);
    }

    /// <summary>Called when the player's avatar plays, is dead or is hidden.</summary>
    public void OnModeChanged(Player player, SpawnRoleModeType mode)
    {
        Room.Get<MovementCheckModule>().OnModeChanged(player);
        Room.Get<HealthModule>().OnModeChanged(player, mode.HasFlag(SpawnRoleModeType.Playing) && dead.Remove(player.Actor));
    }

    /// <summary>Sends the notification of a player's death to the others.</summary>
    public void Notify(Player victim, KillNotice notice)
    {
        var killer = Check(victim, notice.Victim, notice.Killer, notice.Cause);
        if (!dead.TryGetValue(victim.Actor, out bool isAnnounced) || isAnnounced)
            throw new RejectedException("The player hasn't died");
        dead[victim.Actor] = true;
        Room.BroadcastExcept(victim, new NotificationPosted(NotificationType.Kill,
            ParameterTable.From(notice with { Killer = killer.Actor })));
    }

    void OnGameMessage(Player sender, PostGameMsg news)
    {
        if (news.Type != QBGameMsgType.AvatarKilled)
            throw new RejectedException($"Clients can't send {news.Type}");
        var death = news.Message.Read<AvatarKilled>();
        // Already counted, unless the player has been killed again since.
        if (overdue.Remove(sender.Actor) && Room.Get<HealthModule>().KillerOf(sender) is null)
        {
            dead.TryAdd(sender.Actor, false);
            return;
        }
        var killer = Check(sender, death.Victim, death.Killer, death.Cause);
        if (dead.ContainsKey(sender.Actor) || HasJustDied(sender) || !sender.TryAcquire("die", dying))
            throw new RejectedException("The player has already died");
        dead.Add(sender.Actor, false);
        if (killer == sender && Room.Get<HealthModule>().KillerOf(sender) is { } hit)
            Kill(sender, hit.Shooter, hit.Cause);
        else
            Kill(sender, killer, death.Cause);
    }

    /// <summary>Called when a player must be dead, but the client hasn't reported it.</summary>
    public void KillOverdue(Player victim, Player killer, PlayerKilledByType cause)
    {
        overdue.Add(victim.Actor);
        Kill(victim, killer, cause);
    }

    void Kill(Player victim, Player killer, PlayerKilledByType cause)
    {
        deaths[victim.Actor] = Room.Time;
        Room.Get<PickupModule>().Empty(victim);
        if (killer != victim)
            Room.Get<RoundModule>().CountKill(killer, victim);
        Room.BroadcastExcept(victim,
            new GameMsgPosted(QBGameMsgType.AvatarKilled, ParameterTable.From(new AvatarKilled(victim.Actor, killer.Actor, cause))));
    }

    bool HasJustDied(Player player) => deaths.TryGetValue(player.Actor, out int last) && Room.Time - last < HealthModule.MinAbsence;

    /// <summary>Returns the killer, or the victim if the killer has left. The victim's client may not know that yet.</summary>
    Player Check(Player sender, int victim, int killer, PlayerKilledByType cause)
    {
        if (victim != sender.Actor || !Enum.IsDefined(cause) && ItemKinds.Weapons.All(weapon => weapon.Cause != cause))
            throw new RejectedException("Invalid victim or cause of death");
        if (killer == sender.Actor || Room.FindPlayer(killer) is not { } shooter)
            return sender;
        return shooter.IsPresent && Room.Get<HitModule>().IsToBlame(shooter, sender, isReported: true)
            ? shooter : throw new RejectedException($"{killer} hasn't hit the player");
    }
}
