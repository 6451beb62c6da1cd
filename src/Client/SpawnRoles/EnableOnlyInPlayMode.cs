using Pavuro.Client.Session;

namespace Pavuro.Client.SpawnRoles;

/// <summary>Sits on a part of the screen that only concerns who plays: for anybody else it goes, until somebody shows it again.</summary>
public sealed class EnableOnlyInPlayMode : Component
{
    protected override void Update()
    {
        if (QBGameControllerBase.LocalPlayerOrNone is not { IsReady: true } player
            || !player.SpawnRoleDataMediator.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Playing))
            Object.ActiveSelf = false;
    }
}
