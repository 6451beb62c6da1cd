/*
 * Checks who receives chat messages, under which sender, and how much of a flood gets through.
 * Simulated clients on a test server post through Say, and Heard turns what a client has received
 * since joining into strings of actor, type and text. That list isn't reset between calls, so
 * later assertions include the earlier messages.
 */
using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class ChatTest
{
    [Fact]
    public void ChatMessage_Sent_HasRealSenderAndIntendedReceivers()
    {
        using var server = new TestServer(options => options.SampleWorld = TwoTeams);
        using var ann = Join(server, "Ann", QBTeam.Red);
        using var bob = Join(server, "Bob", QBTeam.Red);
        using var eve = Join(server, "Eve", QBTeam.Blue);
        using var guest = Join(server, null, QBTeam.Red);
        // Eve claims Ann's number, but the expected text carries Eve's, and the line break that
        // would fake a second line is gone.
        Say(eve, QBGameMsgType.Chat, "I'm Ann\n[Ann]: and I give up", ann.Actor);
        // Messages of different players arrive in any order.
        eve.Settle();
        Say(ann, QBGameMsgType.TeamChat, "To the flag!");
        Say(ann, QBGameMsgType.SayChat, "Psst");
        foreach (var forged in (QBGameMsgType[])[QBGameMsgType.AdminMsg, QBGameMsgType.Warning, QBGameMsgType.JoinFlowStatus])
            Say(eve, forged, "The server closes");
        // A text of only markup and a direction control character isn't expected to reach anyone.
        Say(eve, QBGameMsgType.Chat, "<size=99>\u202E");
        Say(guest, QBGameMsgType.Chat, "Guests only read");
        eve.Settle();
        guest.Settle();
        string forgery = $"{eve.Actor} Chat I'm Ann[Ann]: and I give up", order = $"{ann.Actor} TeamChat To the flag!",
            whisper = $"{ann.Actor} SayChat Psst";
        Assert.Equal([forgery, order, whisper], Heard(ann));
        Assert.Equal([forgery, order, whisper], Heard(bob));
        // Eve is on the Blue team, so the order to Red is missing.
        Assert.Equal([forgery, whisper], Heard(eve));

        // Players who are far away don't receive the message at all, so they can't read it with a modified client.
        eve.Stand(new(100, 10, 0));
        Say(ann, QBGameMsgType.SayChat, "Is she gone?");
        Assert.Equal(4, Heard(ann).Length);
        Assert.Equal(2, Heard(eve).Length);

        // Only one of the two entries may be passed on.
        eve.Send(new SetSayChatBubbleVisible(new() { { "V", true }, { "more", new string('x', 1000) } }));
        var sign = ann.Await<SayChatBubbleVisibleSet>();
        Assert.Equal((eve.Actor, 1), (sign.Actor, sign.Shown.Count));
    }

    [Fact]
    public void Chat_FloodedByPlayer_OthersReceiveFewMessages()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var eve = SimulatedClient.Join(server.Server, "Eve");
        for (int i = 0; i < 200; i++)
        {
            Say(eve, QBGameMsgType.Chat, new('x', 10_000));
            eve.Send(new SetSayChatBubbleVisible(new() { { "V", i % 2 == 0 } }));
        }
        eve.Ask(new UpdateGold());
        Say(ann, QBGameMsgType.Chat, "Who shouts?");
        string[] heard = Heard(ann);
        // Ann's own message is one of these, so 6 to 12 of Eve's 200 get through.
        Assert.InRange(heard.Length, 7, 13);
        Assert.EndsWith("Who shouts?", heard[^1]);
        Assert.InRange(ann.Received<SayChatBubbleVisibleSet>().Count(), 1, 40);
    }

    static void Say(SimulatedClient client, QBGameMsgType type, string text, int actor = 0) =>
        client.Send(new PostChatMsg(type, new(actor, text)));

    static string[] Heard(SimulatedClient client)
    {
        // Waiting for an answer first lets the messages sent before it arrive.
        client.Ask(new UpdateGold());
        return [.. client.Received<GameMsgPosted>().Select(news => (news.Type, Words: news.Message.Read<ChatMessageData>()))
            .Select(news => $"{news.Words.Actor} {news.Type} {news.Words.Text}")];
    }

    static World TwoTeams()
    {
        var world = SmallIsland.Create();
        world.Create(WorldObjectType.SpawnPointRed, world.Root.Id, new Vector3(0, 10, 0));
        return world;
    }

    static SimulatedClient Join(TestServer server, string? name, QBTeam team)
    {
        var client = SimulatedClient.Join(server.Server, name);
        client.Send(new SetTeam(team));
        // Waits until the team is set, because it decides who hears team chat.
        client.Ask(new UpdateGold());
        return client;
    }
}
