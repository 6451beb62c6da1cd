using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Shows on a screen what the player is at present.</summary>
public sealed class CurrentSpawnRolePreviewer : Component
{
    public required SpawnRolePreviewer Previewer { get; set; }

    /// <summary>Anew whenever he has changed.</summary>
    public void SetupPreviewer() =>
        Previewer.Show(QBGameControllerBase.WOCM.GetWorldObjectClient(
            QBGameControllerBase.SpawnRoleDataMediatorLocal.WoId.Value)?.SceneObject);

    /// <param name="name">Of one of the figure's movements, such as "Walk".</param>
    public void ChangeAnimation(string name) => Previewer.StartAnimation(name);
}
