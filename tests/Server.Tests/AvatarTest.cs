using Pavuro.Model;

namespace Pavuro.Server.Tests;

public class AvatarTest
{
    [Fact]
    public void Everybody_sees_what_somebody_wears_wherever_he_is_and_who_comes_late_too()
    {
        using var server = new TestServer();
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        using var bob = SimulatedClient.Join(server.Server, "Bob");
        using var builder = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);

        Dress(server, ann,
            wears => wears.AddRange([new(12, AccessorySlotType.Head, 0.1f, 1, "hat"), new(7, AccessorySlotType.Back, 0, 1.5f, "wings")]));
        Assert.Equal(2, Worn(bob.Await<WorldObjectDataChanged>().Data).Length);
        builder.Await<WorldObjectDataChanged>(change => Worn(change.Data).Length == 2);
        Dress(server, ann, wears => wears.RemoveAt(1));
        bob.Await<WorldObjectDataRemoved>();

        using var late = SimulatedClient.Join(server.Server);
        Assert.Equal([new(12, AccessorySlotType.Head, 0.1f, 1, "hat")], Worn(BodyOf(late, ann.Figure).Data));
        Assert.Throws<Refusal>(() => server.Ask(QBGameMode.Play,
            room => room.Get<AvatarArea>().AvatarOf(room.Players.First(player => player.Actor == bob.Actor), BodyOf(late, ann.Figure).Id)));

        server.Restart();
        using var again = SimulatedClient.Join(server.Server, "Ann");
        Assert.Single(Worn(BodyOf(again, again.Figure).Data));
    }

    static void Dress(TestServer server, SimulatedClient player, Action<List<WornAccessory>> change) => server.Ask(QBGameMode.Play, room =>
    {
        var avatars = room.Get<AvatarArea>();
        avatars.Dress(avatars.AvatarOf(room.Players.First(other => other.Actor == player.Actor), BodyOf(player, player.Figure).Id), change);
        return true;
    });

    static QBWorldObject BodyOf(SimulatedClient client, int figure) =>
        client.World.WorldObjects.Values.First(part => part.GroupId == figure && part.WorldObjectType == WorldObjectType.Blueprint);

    static WornAccessory[] Worn(DataDictionary? body) => [.. WornAccessory.Read(WornAccessory.DataIn(body))];
}
