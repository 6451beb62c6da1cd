using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Who is there: the list for a joiner, and the news of everybody who comes and goes.</summary>
sealed class PlayerArea(Room room) : Area(room)
{
    const byte ActorOfNotification = 9;
    const byte RegionOfNotification = 12;

    public override void Register(OperationTable operations)
    {
        operations.On(QBOperationCodes.LevelChanged, Right.Present, LevelChanged);
        operations.On(QBOperationCodes.Notification, Right.Present, Notify);
        // Signs of life and statistics: nothing here counts them.
        operations.On(QBOperationCodes.SyncronizePing, Right.Present, Ignore);
        operations.On(QBOperationCodes.StartSessionTime, Right.Present, Ignore);
        operations.On(QBOperationCodes.IncrementStatRequest, Right.Present, Ignore);
        operations.On(QBOperationCodes.ClientLog, Right.Present, WriteLog);
    }

    public override void AddToSetup(Player joiner, ParameterTable setup)
    {
        if (Room.Mode == QBGameMode.CharacterEditor)
            return;
        var users = new OrderedDictionary<int, object>();
        foreach (var player in Room.Players.Where(player => player.IsPresent))
            users.Add(player.Actor, Room.DescribeTo(player));
        setup.Add(Param.Users, users);
    }

    public override void AddToUserRecord(Player other, ParameterTable record)
    {
        record.Add(Param.ProfileId, other.Profile.Id);
        record.Add(Param.Level, other.Profile.Level);
        record.Add(Param.Language, other.Region);
        record.Add(Param.IsReady, true);
        record.Add(Param.PlanetData, JsonText.Of(new { highScoreGamePoints = 0, gamePassTier = 0 }));
        record.Add(Param.UserProfile, JsonText.Of(other.Profile.User));
        record.Add(Param.BuildTarget, other.BuildTarget);
    }

    public override void OnJoined(Player player)
    {
        Room.ToOthers(player, QBEventCodes.Join, new()
        {
            { Param.ProfileId, player.Profile.Id }, { Param.Actor, player.Actor }, { Param.Language, player.Region },
            { Param.BuildTarget, player.BuildTarget }, { Param.Team, (int)player.Team },
            { Param.UserProfile, JsonText.Of(player.Profile.User) },
        });
        Room.Get<FigureArea>().ShowTo(Room.Players.Where(other => other != player), player);
        Room.ToAll(QBEventCodes.SetActorReady, new() { { Param.Actor, player.Actor } });
    }

    public override void OnLeaving(Player player)
    {
        if (player.IsPresent)
            Room.ToOthers(player, QBEventCodes.Leave, new() { { Param.Actor, player.Actor } });
    }

    // The client says when, but not which level: that stands in the account.
    void LevelChanged(Player sender, ParameterTable parameters) =>
        Room.ToOthers(sender, QBEventCodes.LevelChanged, new() { { Param.Actor, sender.Actor }, { Param.Level, sender.Profile.Level } });

    void Notify(Player sender, ParameterTable parameters)
    {
        var type = parameters.Get<NotificationType>(Param.NotificationType);
        if (type != NotificationType.PlayerJoined || sender.Profile.IsGuest)
            throw new Refusal($"{type} is not for clients to say");
        var about = new ParameterTable { { ActorOfNotification, sender.Actor }, { RegionOfNotification, sender.Region } };
        Room.ToOthers(sender, QBEventCodes.NotificationEvent, new() { { Param.NotificationType, type }, { Param.Notification, about } });
    }

    void WriteLog(Player sender, ParameterTable parameters) => Room.LogOf(sender, parameters.Get<string>(Param.LogText));

    static void Ignore(Player sender, ParameterTable parameters)
    {
    }
}
