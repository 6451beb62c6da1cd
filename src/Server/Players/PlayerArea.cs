using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Who is there: the list for a joiner, and the news of everybody who comes and goes.</summary>
sealed class PlayerArea(Room room) : Area(room)
{
    // Each stands on everybody's screen.
    static readonly Rate news = new(1, 20);

    /// <summary>Who has told the others that he has come, and as what.</summary>
    readonly HashSet<(Player Player, NotificationType Notice)> announced = [];

    public override void Register(OperationTable operations)
    {
        // The client says when, but not which level: that stands in the account.
        operations.On<ReportLevel>(Right.Present, (sender, _) =>
            Room.ToOthers(sender, new LevelChanged(sender.Actor, sender.Profile.Level)), news);
        operations.On<PostNotification>(Right.Present, Notify, news);
        // Signs of life and statistics: nothing here counts them.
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
        // First the notice: after the other message nobody knows the player any more. Guests go as they came, unannounced.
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
            throw new Refusal($"{notice.Type} is not for clients to say");
        if (!announced.Add((sender, notice.Type)))
            throw new Refusal("They know it");
        Room.ToOthers(sender, new NotificationPosted(notice.Type, ParameterTable.From(new PlayerNotice(sender.Actor, sender.Region))));
    }

    static void Ignore(Player sender, IOperation sign)
    {
    }
}
