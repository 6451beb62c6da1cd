using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Manages the list of players: sends it to joining clients, and notifies everybody when players join or leave.</summary>
sealed class PlayerArea(Room room) : Area(room)
{
    // Each is shown on everybody's screen.
    static readonly Rate news = new(1, 20);

    /// <summary>Players whose arrival has been announced, and in which way.</summary>
    readonly HashSet<(Player Player, NotificationType Notice)> announced = [];

    public override void Register(OperationTable operations)
    {
        // The client decides when, but the level comes from the account.
        operations.On<ReportLevel>(Right.Present, (sender, _) =>
            Room.ToOthers(sender, new LevelChanged(sender.Actor, sender.Profile.Level)), news);
        operations.On<PostNotification>(Right.Present, Notify, news);
        // Keep-alives and statistics, which the server doesn't use.
        operations.On<SyncronizePing>(Right.Present, Ignore);
        operations.On<StartSessionTime>(Right.Present, Ignore);
        operations.On<IncrementStatRequest>(Right.Present, Ignore);
        operations.On<ClientLog>(Right.Present, (sender, log) => Room.LogOf(sender, log.Text));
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
        Room.ToOthers(player,
            new PlayerJoined(player.Profile.Id, player.Actor, player.Region, player.BuildTarget, player.Team,
                player.Profile.User.ForOthers()));
        Room.Get<FigureArea>().ShowTo(Room.Players.Where(other => other != player), player);
        Room.ToAll(new ActorReady(player.Actor));
    }

    public override void OnLeaving(Player player)
    {
        announced.RemoveWhere(notice => notice.Player == player);
        if (!player.IsPresent)
            return;
        // The notification comes first, because after the other message clients don't know the player anymore. Guests are never announced.
        if (!player.Profile.IsGuest)
            Room.ToOthers(player, new NotificationPosted(NotificationType.PlayerLeft, ParameterTable.From(new PlayerNotice(player.Actor))));
        Room.ToOthers(player, new PlayerLeft(player.Actor));
    }

    void Notify(Player sender, PostNotification notice)
    {
        if (notice.Type == NotificationType.Kill)
        {
            Room.Get<DeathArea>().Notify(sender, notice.Data.Read<KillNotice>());
            return;
        }
        if (sender.Profile.IsGuest || notice.Type != NotificationType.PlayerJoined
            && !(notice.Type == NotificationType.SubscriberJoined && RewardArea.IsMember(sender)))
            throw new Refusal($"Clients can't send {notice.Type}");
        if (!announced.Add((sender, notice.Type)))
            throw new Refusal("Already announced");
        Room.ToOthers(sender, new NotificationPosted(notice.Type, ParameterTable.From(new PlayerNotice(sender.Actor, sender.Region))));
    }

    static void Ignore(Player sender, IOperation sign)
    {
    }
}
