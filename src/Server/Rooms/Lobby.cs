using Microsoft.Data.Sqlite;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Receives clients, checks at the join who they are, and hands everything further to their room.</summary>
sealed class Lobby(GameServer server) : IHostListener
{
    const short RenewTokens = -12;

    // A client joins as soon as it is connected.
    const int JoinWithin = 30_000;

    readonly Queue<(HostConnection Connection, int Since)> waiting = new();

    public void OnConnected(HostConnection connection) => waiting.Enqueue((connection, server.Time));

    /// <summary>Sends away who only takes up room.</summary>
    public void Update()
    {
        while (waiting.TryPeek(out var first) && server.Time - first.Since > JoinWithin)
        {
            waiting.Dequeue();
            if (first.Connection.Tag == null)
                first.Connection.Disconnect(DisconnectCause.ServerTimeout);
        }
    }

    public void OnOperation(HostConnection connection, byte operationCode, MessageBody parameters)
    {
        if (connection.Tag is Player player)
            player.Room.Handle(player, operationCode, parameters);
        else if (operationCode == (byte)QBOperationCodes.Join)
            Join(connection, parameters);
        else
            connection.Disconnect(DisconnectCause.Logic);
    }

    public void OnDisconnected(HostConnection connection)
    {
        if (connection.Tag is not Player player)
            return;
        server.Log($"{player} left");
        player.Room.Leave(player);
    }

    void Join(HostConnection connection, MessageBody parameters)
    {
        try
        {
            var wish = parameters.Read<JoinGame>();
            var session = server.Sessions.Redeem(wish.Token, out bool expired);
            if (expired)
            {
                connection.Answer((byte)QBOperationCodes.Join, RenewTokens);
                return;
            }
            if (session == null || wish.GameMode != session.Mode
                || (session.Mode != QBGameMode.CharacterEditor && wish.World != session.WorldId))
                throw new Refusal("Not the session that was handed out");
            var room = server.Rooms.Open(session);
            if (session.Mode == QBGameMode.Edit && room.Record.OwnershipOf(session.Profile) == PlanetOwnershipType.None)
                throw new Refusal("May not build here", Refusal.NotAuthorised);

            var player = room.Enter(connection, session, wish.BuildTarget);
            connection.Tag = player;
            player.Team = room.Get<TeamArea>().Choose();
            connection.Answer<JoinGame, JoinAnswer>(0, Admission.Of(player));
            server.Log($"{player} joined {room.Record.Name}");
        }
        catch (Exception exception) when (exception is not (OutOfMemoryException or SqliteException or MalformedMessageException))
        {
            object reason = exception is Refusal or ParameterException ? exception.Message : exception;
            server.Log($"{connection.RemoteEndPoint} can't join. {reason}");
            connection.Answer((byte)QBOperationCodes.Join, (exception as Refusal)?.ReturnCode ?? Refusal.Failed);
        }
    }
}
