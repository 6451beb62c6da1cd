using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Who killed whom. Each client says how its own player died; the server sees to it that he does so once in a life, and tells the others.</summary>
sealed class DeathArea(Room room) : Area(room)
{
    // The keys of a game message and those of a notice.
    const byte VictimOfMessage = 0, KillerOfMessage = 1, CauseOfMessage = 2;
    const byte KillerOfNotice = 6, VictimOfNotice = 7, CauseOfNotice = 8;

    /// <summary>Who has died and didn't play since, and whether the others have read of it.</summary>
    readonly Dictionary<int, bool> dead = [];

    public override void Register(OperationTable operations) => operations.On<PostGameMsg>(Right.Present, OnGameMessage);

    public override void OnLeaving(Player player) => dead.Remove(player.Actor);

    /// <summary>The player's figure plays, lies dead, or is hidden.</summary>
    public void OnModeChanged(Player player, SpawnRoleModeType mode)
    {
        if ((mode & SpawnRoleModeType.Playing) != 0)
            dead.Remove(player.Actor);
    }

    /// <summary>What stands on the others' screens.</summary>
    public void Notify(Player victim, ParameterTable notice)
    {
        var (killer, cause) = ReadKill(victim, notice, VictimOfNotice, KillerOfNotice, CauseOfNotice);
        if (!dead.TryGetValue(victim.Actor, out bool isAnnounced) || isAnnounced)
            throw new Refusal("Nobody has died");
        dead[victim.Actor] = true;
        Room.ToOthers(victim, new NotificationPosted(NotificationType.Kill,
            new() { { VictimOfNotice, victim.Actor }, { KillerOfNotice, killer.Actor }, { CauseOfNotice, (byte)cause } }));
    }

    void OnGameMessage(Player sender, PostGameMsg news)
    {
        if (news.Type != QBGameMsgType.AvatarKilled)
            throw new Refusal($"{news.Type} is not for clients to say");
        var (killer, cause) = ReadKill(sender, news.Message, VictimOfMessage, KillerOfMessage, CauseOfMessage);
        if (!dead.TryAdd(sender.Actor, false))
            throw new Refusal("Nobody dies twice");
        if (killer != sender)
            Room.Get<RoundArea>().CountKill(killer, sender);
        Room.ToOthers(sender, new GameMsgPosted(QBGameMsgType.AvatarKilled,
            new() { { VictimOfMessage, sender.Actor }, { KillerOfMessage, killer.Actor }, { CauseOfMessage, (byte)cause } }));
    }

    (Player Killer, PlayerKilledByType Cause) ReadKill(Player victim, ParameterTable told, byte victimKey, byte killerKey, byte causeKey)
    {
        int killer = told.Get<int>(killerKey);
        var cause = (PlayerKilledByType)told.Get<byte>(causeKey);
        if (told.Get<int>(victimKey) != victim.Actor || !Enum.IsDefined(cause) && ItemKinds.Weapons.All(weapon => weapon.Cause != cause))
            throw new Refusal("Nobody dies for others, nor of nothing");
        return (Room.Players.FirstOrDefault(player => player.Actor == killer && player.IsPresent) ?? throw new Refusal($"No player {killer}"), cause);
    }
}
