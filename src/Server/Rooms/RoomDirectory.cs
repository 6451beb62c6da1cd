using Microsoft.Data.Sqlite;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The worlds that are running. Players and builders of one world are in rooms of their own.</summary>
public sealed class RoomDirectory(GameServer server)
{
    // Long enough to come back to after a lost connection.
    const int KeepEmptyRoomFor = 10_000;

    readonly Dictionary<(int World, QBGameMode Mode, int Profile), Room> rooms = [];

    public Room Open(Session session)
    {
        // Everybody edits figures alone.
        int profile = session.Mode == QBGameMode.CharacterEditor ? session.Profile.Id : 0;
        if (!rooms.TryGetValue((session.WorldId, session.Mode, profile), out var room))
        {
            room = Create(session);
            rooms.Add((session.WorldId, session.Mode, profile), room);
        }
        return room;
    }

    public void Update()
    {
        foreach (var (key, room) in rooms)
        {
            try
            {
                room.Update();
                room.Save();
                if (room.Players.Count == 0 && room.Time - room.EmptySince > KeepEmptyRoomFor)
                    rooms.Remove(key);
            }
            catch (Exception exception) when (exception is not (OutOfMemoryException or SqliteException))
            {
                // A world that doesn't work any more takes its players out, and no other with it.
                server.Log($"{room.Record.Name} has to close. {exception}");
                rooms.Remove(key);
                foreach (var player in room.Players)
                    player.Connection.Disconnect(DisconnectCause.Logic);
            }
        }
    }

    Room Create(Session session)
    {
        var record = server.Worlds.Find(session.WorldId) ?? throw new Refusal("The world is gone");
        switch (session.Mode)
        {
            case QBGameMode.Edit:
                var world = server.Worlds.Load(record.Id);
                return new Room(server, record, session.Mode, world, server.Worlds.Follow(record.Id, world));
            case QBGameMode.CharacterEditor:
                return new Room(server, record, session.Mode, AvatarWorkshop.Create(), null);
            default:
                return new Room(server, record, session.Mode, server.Worlds.LoadForPlayers(record.Id), null);
        }
    }
}
