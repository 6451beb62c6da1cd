using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Sends chat messages between players. The server determines the sender and the receivers, not the client.</summary>
sealed class ChatModule(Room room) : RoomModule(room)
{
    // More than clients allow, because delayed messages arrive together.
    static readonly RateLimit lineRate = new(1.5, 12), signRate = new(10, 40);

    // In meters. How far both players can have moved since their clients last reported their positions.
    const float Gone = 20;

    public override void Register(OperationTable operations)
    {
        operations.On<PostChatMsg>(Permission.Present, Say, lineRate);
        operations.On<SetSayChatBubbleVisible>(Permission.Present, (sender, sign) =>
            Room.BroadcastExcept(sender,
                new SayChatBubbleVisibleSet(new() { { "V", !sender.Profile.IsGuest && sign.Shown.GetValueOrDefault("V") is true } },
                    sender.Actor)), signRate);
    }

    void Say(Player sender, PostChatMsg wish)
    {
        if (sender.Profile.IsGuest)
            throw new RejectedException("Guests can't write", RejectedException.NotAuthorised);
        string text = ChatText.Clean(wish.Words.Text);
        if (string.IsNullOrWhiteSpace(text))
            throw new RejectedException("The message is empty");
        var line = new GameMsgPosted(wish.Type, ParameterTable.From(new ChatMessageData(sender.Actor, text)));
        switch (wish.Type)
        {
            case QBGameMsgType.Chat:
                Room.Broadcast(line);
                break;
            case QBGameMsgType.TeamChat when Room.Get<TeamModule>().Present.Count > 1:
                Tell(player => player.Team == sender.Team);
                break;
            // Each client determines exactly whether its player is close enough to hear it.
            case QBGameMsgType.SayChat:
                var place = PlaceOf(sender);
                Tell(player => Vector3.Distance(PlaceOf(player), place) < ChatText.HearingDistance + Gone);
                break;
            default:
                throw new RejectedException($"Clients can't send {wish.Type}");
        }

        void Tell(Func<Player, bool> isMeant)
        {
            foreach (var listener in Room.Players.Where(player => player.IsPresent && isMeant(player)))
                listener.Send(line);
        }
    }

    Vector3 PlaceOf(Player player) => Pose.Of(Find(player.Roles.activeSpawnRole), World).Position;
}
