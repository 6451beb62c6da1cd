using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The players' figures.</summary>
public sealed class AvatarArea : GameArea
{
    public override void OnJoined(JoinAnswer answer) => Game.Set(new QBLocalObjectController(Game.WorldObjectClientManager));

    /// <summary>Others' figures have moved only now, and their flashes shall not stay behind.</summary>
    public override void LateUpdate()
    {
        var players = Game.QBPlayerContainer.Values;
        for (int i = 0; i < players.Count; i++)
        {
            if (players[i].SpawnRolesManager is { } roles
                && QBGameControllerBase.WOCM.GetWorldObjectClient(roles.SpawnRoleId) is QBAvatar avatar)
                avatar.ShowState();
        }
    }
}

/// <summary>How everybody reaches figures.</summary>
public static class AvatarAccess
{
    extension(QBNetworkGame game)
    {
        /// <summary>Null before the client has joined.</summary>
        public QBLocalObjectController PlayerController => game.Find<QBLocalObjectController>()!;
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
