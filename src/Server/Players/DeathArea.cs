using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Who killed whom. Each client says how its own player died; the server sees to it that he does so once in a life, and tells the others.
/// </summary>
sealed class DeathArea(Room room) : Area(room)
{
    // In ms. Nobody dies more often, nor is he back sooner, however his messages come.
    const int ShortestLife = (int)(1000 * Lives.RespawnDuration) - 2000;

    /// <summary>Who has died and didn't play since, and whether the others have read of it.</summary>
    readonly Dictionary<int, bool> dead = [];

    /// <summary>When players last died.</summary>
    readonly Dictionary<int, int> deaths = [];

    public override void Register(OperationTable operations) => operations.On<PostGameMsg>(Right.Present, OnGameMessage, new(1, 20));

    public override void OnLeaving(Player player)
    {
        dead.Remove(player.Actor);
        deaths.Remove(player.Actor);
    }

    /// <summary>The player's figure plays, lies dead, or is hidden.</summary>
    public void OnModeChanged(Player player, SpawnRoleModeType mode) =>
        Room.Get<HealthArea>().OnModeChanged(player,
            mode.HasFlag(SpawnRoleModeType.Playing) && dead.Remove(player.Actor) && !HasJustDied(player));

    /// <summary>What stands on the others' screens.</summary>
    public void Notify(Player victim, KillNotice notice)
    {
        Check(victim, notice.Victim, notice.Killer, notice.Cause);
        if (!dead.TryGetValue(victim.Actor, out bool isAnnounced) || isAnnounced)
            throw new Refusal("Nobody has died");
        dead[victim.Actor] = true;
        Room.ToOthers(victim, new NotificationPosted(NotificationType.Kill, ParameterTable.From(notice)));
    }

    void OnGameMessage(Player sender, PostGameMsg news)
    {
        if (news.Type != QBGameMsgType.AvatarKilled)
            throw new Refusal($"{news.Type} is not for clients to say");
        var death = news.Message.Read<AvatarKilled>();
        var killer = Check(sender, death.Victim, death.Killer, death.Cause);
        if (HasJustDied(sender) || !dead.TryAdd(sender.Actor, false))
            throw new Refusal("Nobody dies twice");
        if (killer == sender && Room.Get<HealthArea>().KillerOf(sender) is { } hit)
            Kill(sender, hit.Shooter, hit.Cause);
        else
            Kill(sender, killer, death.Cause);
    }

    public void Kill(Player victim, Player killer, PlayerKilledByType cause)
    {
        deaths[victim.Actor] = Room.Time;
        Room.Get<PickupArea>().Empty(victim);
        if (killer != victim)
            Room.Get<RoundArea>().CountKill(killer, victim);
        Room.ToOthers(victim,
            new GameMsgPosted(QBGameMsgType.AvatarKilled, ParameterTable.From(new AvatarKilled(victim.Actor, killer.Actor, cause))));
    }

    bool HasJustDied(Player player) => deaths.TryGetValue(player.Actor, out int last) && Room.Time - last < ShortestLife;

    /// <summary>Returns the killer.</summary>
    Player Check(Player sender, int victim, int killer, PlayerKilledByType cause)
    {
        if (victim != sender.Actor || !Enum.IsDefined(cause) && ItemKinds.Weapons.All(weapon => weapon.Cause != cause))
            throw new Refusal("Nobody dies for others, nor of nothing");
        if (killer == sender.Actor)
            return sender;
        return Room.Players.FirstOrDefault(player =>
            player.Actor == killer && player.IsPresent && Room.Get<HitArea>().IsToBlame(player, sender))
            ?? throw new Refusal($"{killer} hasn't hit him");
    }
}
