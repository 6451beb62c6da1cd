/*
 * Checks that a server with extensions turned off neither sends them nor puts up with a client
 * that keeps sending them. Each test starts its own server, joins a simulated client and looks at
 * answers, received state or the connection. The first test also runs with extensions on, as a
 * contrast.
 */
using Pavuro.Model;

namespace Pavuro.Server.Tests;

/// <summary>Tests a server that only speaks the standard protocol.</summary>
public class StandardProtocolTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Server_ClientJoins_SendsExtensionsOnlyIfEnabled(bool usesExtensions)
    {
        using var server = new TestServer(options => options.UsesExtensions = usesExtensions);
        // Both values are set before Ann joins, so they belong to the state she is sent. Only the
        // first may be held back.
        server.Ask(QBGameMode.Play, room => room.World.Root.RunTimeData[LiveValue.Deaths] = room.World.Root.RunTimeData["health"] = 1);
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        var setup = (PlayModeSetup)ann.Setup!;
        var values = ann.World.WorldObjects[ann.World.RootIdWo].RunTimeData;
        Assert.Equal([usesExtensions, usesExtensions, usesExtensions, usesExtensions],
            [ann.JoinAnswer!.UsesExtensions == true, setup.DayStart != null, setup.Boosters != null, values.ContainsKey(LiveValue.Deaths)]);
        Assert.Equal(1, values["health"]);
    }

    [Fact]
    public void Server_ClientSendsSeveralExtensions_DisconnectsClient()
    {
        using var server = new TestServer(options => options.UsesExtensions = false);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // As long as the server hasn't announced them, nothing leaves the client.
        for (int i = 0; i < 10; i++)
            Assert.False(ann.Peer.Send(new SetEditedObject(0)));
        // An answer to a standard request proves that the connection is still open.
        ann.Ask(new UpdateGold());

        // Lifts the client's own block, so the next message really reaches the server. One is
        // tolerated, as UpdateGold is still answered, but three more end the connection.
        ann.Peer.UsesExtensions = true;
        ann.Send(new SetEditedObject(0));
        ann.Ask(new UpdateGold());
        for (int i = 0; i < 3; i++)
            ann.Send(new SetEditedObject(0));
        ann.Until(() => !ann.Peer.IsConnected);
    }

    /// <summary>Only the response to a successful removal names the object, and new models needn't have any response.</summary>
    [Fact]
    public void Server_RejectsBuilder_RespondsWithoutExtensions()
    {
        using var server = new TestServer(options => options.UsesExtensions = false);
        using var ann = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        ann.Send(new RequestBuiltInItem(BuiltInItem.CubeModel, -5, new(1, 21, 0), 0, true, new(1, 2, 3), default, new(1)));
        // Skip(1) permits one parameter. A second one would be an extension.
        Assert.Empty(ann.Ask(new UnregisterWorldObject(-5)).Parameters.Skip(1));
        Assert.DoesNotContain(ann.Responses, response => response.Code == QBOperationCodes.RequestBuiltInItem);
    }
}
