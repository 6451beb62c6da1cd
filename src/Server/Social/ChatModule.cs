using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Sends chat messages between players. The server determines the sender and the receivers, not the client.</summary>
sealed class ChatModule(Room room) : RoomModule(room)
{
    // More than clients allow, because delayed messages arrive together.
    static readonly RateLimit lineRate = new(1.5, 12), signRate = new(10, 40);

    /// <summary>In meters. How far both players can have moved since their clients last reported their positions.</summary>
    const float Gone = 20;

    public override void Register(OperationTable operations)
    {
        operations.On<PostChatMsg>(Permission.Present, Say, lineRate);
        operations.On<SetSayChatBubbleVisible>(Permission.Present, (sender, sign) =>
            Room.BroadcastExcept(sender,
                new SayChatBubbleVisibleSet(new() { { "V", !sender.Profile.IsGuest && sign.Shown.GetValueOrDefault("V") is true } },
                    sender.Actor)), signRate);
    }

    void Say(Player sender, PostChatMsg request)
    {
        if (sender.Profile.IsGuest)
            throw new RejectedException("Guests can't write", RejectedException.NotAuthorised);
        string text = ChatText.Clean(request.Words.Text);
        if (string.IsNullOrWhiteSpace(text))
            throw new RejectedException("The message is empty");
        var line = new GameMsgPosted(request.Type, ParameterTable.From(new ChatMessageData(sender.Actor, text)));
        switch (request.Type)
        {
            case QBGameMsgType.Chat:
                Room.Broadcast(line);
                break;
            case QBGameMsgType.TeamChat when Room.Get<TeamModule>().Present.Count > 1:
                SendTo(player => player.Team == sender.Team);
                break;
            // Each client determines exactly whether its player is close enough to hear it.
            case QBGameMsgType.SayChat:
                var place = PlaceOf(sender);
                SendTo(player => Vector3.Distance(PlaceOf(player), place) < ChatText.HearingDistance + Gone);
                break;
            default:
                throw new RejectedException($"Clients can't send {request.Type}");
        }

        void SendTo(Func<Player, bool> isMeant)
        {
            foreach (var listener in Room.Players.Where(player => player.IsPresent && isMeant(player)))
                listener.Send(line);
        }
    }

    Vector3 PlaceOf(Player player) => Pose.Of(FindAvatar(player), World).Position;
}
