using Pavuro.Client.Session;

namespace Pavuro.Client.SpawnRoles;

/// <summary>Who waits for the bodies that roles can have.</summary>
public static class SpawnRoleBodies
{
    sealed class Kept
    {
        public EventHandler<ReceivedItemFromQueryEventArgs>? ReceivedAvatarBodiesFromQuery;
    }

    extension(QBNetworkGame game)
    {
        /// <summary>The bodies, as world packages.</summary>
        public ref EventHandler<ReceivedItemFromQueryEventArgs>? ReceivedAvatarBodiesFromQuery => ref game.Get<Kept>().ReceivedAvatarBodiesFromQuery;
    }
}
