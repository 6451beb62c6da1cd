using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Who is there: the list for a joiner, and the news of everybody who comes and goes.</summary>
sealed class PlayerArea(Room room) : Area(room)
{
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
        setup.Add(13, users);
    }

    public override void AddToUserRecord(Player other, ParameterTable record)
    {
        record.Add(11, other.Profile.Id);
        record.Add(169, other.Profile.Level);
        record.Add(154, other.Region);
        record.Add(210, true);
        record.Add(223, JsonText.Of(new { highScoreGamePoints = 0, gamePassTier = 0 }));
        record.Add(224, JsonText.Of(other.Profile.User));
        record.Add(188, other.BuildTarget);
    }

    public override void OnJoined(Player player)
    {
        Room.ToOthers(player, QBEventCodes.Join, new()
        {
            { 11, player.Profile.Id }, { 254, player.Actor }, { 154, player.Region }, { 188, player.BuildTarget }, { 89, (int)player.Team },
            { 224, JsonText.Of(player.Profile.User) },
        });
        Room.Get<FigureArea>().ShowTo(Room.Players.Where(other => other != player), player);
        Room.ToAll(QBEventCodes.SetActorReady, new() { { 254, player.Actor } });
    }

    public override void OnLeaving(Player player) => Room.ToOthers(player, QBEventCodes.Leave, new() { { 254, player.Actor } });

    // The client says when, but not which level: that stands in the account.
    void LevelChanged(Player sender, ParameterTable parameters) =>
        Room.ToOthers(sender, QBEventCodes.LevelChanged, new() { { 254, sender.Actor }, { 169, sender.Profile.Level } });

    void Notify(Player sender, ParameterTable parameters)
    {
        var type = parameters.Get<NotificationType>(199);
        if (type != NotificationType.PlayerJoined || sender.Profile.IsGuest)
            throw new Refusal($"{type} is not for clients to say");
        Room.ToOthers(sender, QBEventCodes.NotificationEvent,
            new() { { 199, type }, { 200, new ParameterTable { { 9, sender.Actor }, { 12, sender.Region } } } });
    }

    void WriteLog(Player sender, ParameterTable parameters)
    {
        string message = parameters.Get<string>(146);
        Room.Server.Log($"{sender} logs: {message[..Math.Min(message.Length, 500)].ReplaceLineEndings(" ")}");
    }

    static void Ignore(Player sender, ParameterTable parameters)
    {
    }
}
