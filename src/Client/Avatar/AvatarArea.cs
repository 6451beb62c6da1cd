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
        var players = Game.Players;
        for (int i = 0; i < players.Count; i++)
        {
            if (players[i].Find<SpawnRolesManager>() is { } roles
                && QBGameControllerBase.WOCM.GetWorldObjectClient(roles.SpawnRoleId) is QBAvatar avatar)
                avatar.ShowState();
        }
    }
}
