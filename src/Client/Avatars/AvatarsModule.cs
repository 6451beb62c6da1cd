using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Handles the avatars of all players.</summary>
public sealed class AvatarsModule : GameModule
{
    public override void OnJoined(JoinAnswer answer)
    {
        Game.Set(new QBLocalObjectController(Game.WorldObjectClientManager));
        Game.World.TerrainRestored += static () => Game.LocalPlayer.PlayAvatar?.LeaveGround();
    }

    /// <summary>Other players' avatars have moved only now, and their blinking must follow them.</summary>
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
