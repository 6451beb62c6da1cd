using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Access to avatars and their commands.</summary>
public static class AvatarsAccess
{
    extension(QBNetworkGame game)
    {
        public QBLocalObjectController PlayerController => game.Require<QBLocalObjectController>();
    }

    extension(QBLocalPlayer player)
    {
        /// <summary>Null if it doesn't exist.</summary>
        public QBBody? Body => QBGameControllerBase.WOCM.GetWorldObjectClient<QBBody>(player.DefaultBodyWoId);

        /// <summary>The player's current avatar; null for builders, and until the avatar exists.</summary>
        public QBAvatarLocal? PlayAvatar =>
            QBGameControllerBase.WOCMOrNull?.GetWorldObjectClient(player.SpawnRoleDataMediator.WoId.Value) as QBAvatarLocal;
    }

    extension(GameEventManager events)
    {
        public AvatarCommandsPlayModeManager AvatarCommandsPlayMode => events.Get<AvatarCommandsPlayModeManager>();

        public AvatarCommandsBuildModeManager AvatarCommandsBuildMode => events.Get<AvatarCommandsBuildModeManager>();
    }
}
