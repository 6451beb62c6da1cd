using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>Shows the player's current class on a screen.</summary>
public sealed class CurrentSpawnRolePreviewer : Component
{
    public required SpawnRolePreviewer Previewer { get; set; }

    /// <summary>Call this again whenever the class has changed.</summary>
    public void SetupPreviewer() =>
        Previewer.Show(QBGameControllerBase.WOCM.GetWorldObjectClient(
            QBGameControllerBase.SpawnRoleDataMediatorLocal.WoId.Value)?.SceneObject);

    /// <param name="name">Name of an animation, such as "Walk".</param>
    public void ChangeAnimation(string name) => Previewer.StartAnimation(name);
}
