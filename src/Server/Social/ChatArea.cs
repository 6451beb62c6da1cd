using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>What players write to each other. Who says it, and to whom, stands here and not in what a client sends.</summary>
sealed class ChatArea(Room room) : Area(room)
{
    // More than clients let through: what was held up on its way comes all at once.
    static readonly Rate lineRate = new(1.5, 12), signRate = new(10, 40);

    // In metres. As far can both have gone since their clients last told where they are.
    const float Gone = 20;

    public override void Register(OperationTable operations)
    {
        operations.On<PostChatMsg>(Right.Present, Say, lineRate);
        operations.On<SetSayChatBubbleVisible>(Right.Present, (sender, sign) =>
            Room.ToOthers(sender,
                new SayChatBubbleVisibleSet(new() { { "V", !sender.Profile.IsGuest && sign.Shown.GetValueOrDefault("V") is true } },
                    sender.Actor)), signRate);
    }

    void Say(Player sender, PostChatMsg wish)
    {
        if (sender.Profile.IsGuest)
            throw new Refusal("Guests only read", Refusal.NotAuthorised);
        string text = ChatText.Clean(wish.Words.Text);
        if (string.IsNullOrWhiteSpace(text))
            throw new Refusal("Says nothing");
        var line = new GameMsgPosted(wish.Type, ParameterTable.From(new ChatWords(sender.Actor, text)));
        switch (wish.Type)
        {
            case QBGameMsgType.Chat:
                Room.ToAll(line);
                break;
            case QBGameMsgType.TeamChat when Room.Get<TeamArea>().Present.Count > 1:
                Tell(player => player.Team == sender.Team);
                break;
            // Who of these stands near enough to hear it, each client knows best.
            case QBGameMsgType.SayChat:
                var place = PlaceOf(sender);
                Tell(player => Vector3.Distance(PlaceOf(player), place) < ChatText.HearingDistance + Gone);
                break;
            default:
                throw new Refusal($"{wish.Type} is not for clients to say");
        }

        void Tell(Func<Player, bool> isMeant)
        {
            foreach (var listener in Room.Players.Where(player => player.IsPresent && isMeant(player)))
                listener.Send(line);
        }
    }

    Vector3 PlaceOf(Player player) => Pose.Of(Find(player.Roles.activeSpawnRole), World).Position;
}
