using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>How everybody reaches figures.</summary>
public static class AvatarAccess
{
    extension(QBNetworkGame game)
    {
        public QBLocalObjectController PlayerController => game.Require<QBLocalObjectController>();
    }

    extension(QBLocalPlayer player)
    {
        /// <summary>Null when it isn't there.</summary>
        public QBBody? Body => QBGameControllerBase.WOCM.GetWorldObjectClient<QBBody>(player.DefaultBodyWoId);

        /// <summary>The avatar that he is; null for a builder, and before it stands in the world.</summary>
        public QBAvatarLocal? PlayAvatar =>
            QBGameControllerBase.WOCM.GetWorldObjectClient(player.SpawnRoleDataMediator.WoId.Value) as QBAvatarLocal;
    }

    extension(GameEventManager events)
    {
        public AvatarCommandsPlayModeManager AvatarCommandsPlayMode => events.Get<AvatarCommandsPlayModeManager>();

        public AvatarCommandsBuildModeManager AvatarCommandsBuildMode => events.Get<AvatarCommandsBuildModeManager>();
    }
}
