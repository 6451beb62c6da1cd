using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Manages the list of players: sends it to joining clients, and notifies everybody when players join or leave.</summary>
sealed class PlayerModule(Room room) : RoomModule(room)
{
    // Each is shown on everybody's screen.
    static readonly RateLimit news = new(1, 20);

    /// <summary>Players whose arrival has been announced, and in which way.</summary>
    readonly HashSet<(Player Player, NotificationType Notice)> announced = [];

    public override void Register(OperationTable operations)
    {
        // The client decides when, but the level comes from the account.
        operations.On<ReportLevel>(Permission.Present, (sender, _) =>
            Room.BroadcastExcept(sender, new LevelChanged(sender.Actor, sender.Profile.Level)), news);
        operations.On<PostNotification>(Permission.Present, Notify, news);
        // Keep-alives and statistics, which the server doesn't use.
        operations.On<SyncronizePing>(Permission.Present, Ignore);
        operations.On<StartSessionTime>(Permission.Present, Ignore);
        operations.On<IncrementStatRequest>(Permission.Present, Ignore);
        operations.On<ClientLog>(Permission.Present, (sender, log) => Room.LogClientError(sender, log.Text));
    }

    public override void AddToSetup(Player joiner, ModeSetup setup)
    {
        if (Room.Mode == QBGameMode.CharacterEditor)
            return;
        setup.Players = [];
        foreach (var player in Room.Players.Where(player => player.IsPresent))
            setup.Players.Add(player.Actor, Room.Describe(player));
    }

    public override void AddToUserRecord(Player other, PlayerRecord record)
    {
        record.ProfileId = other.Profile.Id;
        record.Level = other.Profile.Level;
        record.Region = other.Region;
        record.IsReady = true;
        record.UserProfile = other.Profile.User.ForOthers();
        record.BuildTarget = other.BuildTarget;
    }

    public override void OnJoined(Player player)
    {
        Room.BroadcastExcept(player,
            new PlayerJoined(player.Profile.Id, player.Actor, player.Region, player.BuildTarget, player.Team,
                player.Profile.User.ForOthers()));
        Room.Get<PlayerAvatarModule>().ShowTo(Room.Players.Where(other => other != player), player);
        Room.Broadcast(new ActorReady(player.Actor));
    }

    public override void OnLeaving(Player player)
    {
        announced.RemoveWhere(notice => notice.Player == player);
        if (!player.IsPresent)
            return;
        // The notification comes first, because after the other message clients don't know the player anymore. Guests are never announced.
        if (!player.Profile.IsGuest)
            Room.BroadcastExcept(player,
                new NotificationPosted(NotificationType.PlayerLeft, ParameterTable.From(new PlayerNotice(player.Actor))));
        Room.BroadcastExcept(player, new PlayerLeft(player.Actor));
    }

    void Notify(Player sender, PostNotification notice)
    {
        if (notice.Type == NotificationType.Kill)
        {
            Room.Get<DeathModule>().Notify(sender, notice.Data.Read<KillNotice>());
            return;
        }
        if (sender.Profile.IsGuest || notice.Type != NotificationType.PlayerJoined
            && !(notice.Type == NotificationType.SubscriberJoined && RewardModule.IsMember(sender)))
            throw new RejectedException($"Clients can't send {notice.Type}");
        if (!announced.Add((sender, notice.Type)))
            throw new RejectedException("Already announced");
        Room.BroadcastExcept(sender,
            new NotificationPosted(notice.Type, ParameterTable.From(new PlayerNotice(sender.Actor, sender.Region))));
    }

    static void Ignore(Player sender, IOperation sign)
    {
    }
}
