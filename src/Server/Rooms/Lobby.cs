using Microsoft.Data.Sqlite;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Receives clients, checks at the join who they are, and hands everything further to their room.</summary>
sealed class Lobby(GameServer server, RoomDirectory rooms) : IHostListener
{
    const short RenewTokens = -12;

    public void OnConnected(HostConnection connection) => server.Log($"{connection.RemoteEndPoint} connected");

    public void OnOperation(HostConnection connection, byte operationCode, ParameterTable parameters)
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

    void Join(HostConnection connection, ParameterTable parameters)
    {
        try
        {
            var session = server.Sessions.Redeem(parameters.Get<string>(167), out bool expired);
            if (expired)
            {
                connection.SendResponse((byte)QBOperationCodes.Join, RenewTokens);
                return;
            }
            if (session == null || parameters.Get<QBGameMode>(116) != session.Mode
                || (session.Mode != QBGameMode.CharacterEditor && parameters.Get<int>(86) != session.WorldId))
                throw new Refusal("Not the session that was handed out");
            var room = rooms.Open(session);
            if (session.Mode == QBGameMode.Edit && room.Record.OwnershipOf(session.Profile) == PlanetOwnership.None)
                throw new Refusal("May not build here", Refusal.NotAuthorised);

            var player = room.Enter(connection, session, parameters.Get<BuildTarget>(188));
            connection.Tag = player;
            player.Team = room.Get<TeamArea>().Choose();
            connection.SendResponse((byte)QBOperationCodes.Join, 0, JoinAnswer.For(player));
            server.Log($"{player} joined {room.Record.Name}");
        }
        catch (Exception exception) when (exception is not (OutOfMemoryException or SqliteException))
        {
            server.Log($"{connection.RemoteEndPoint} can't join. {(exception is Refusal or ParameterException ? exception.Message : exception)}");
            connection.SendResponse((byte)QBOperationCodes.Join, (exception as Refusal)?.ReturnCode ?? Refusal.Failed);
        }
    }
}
