using Pavuro.Client.Session;

namespace Pavuro.Client.Roles;

/// <summary>Hides a screen element while the local player isn't playing. Other code shows it again.</summary>
public sealed class EnableOnlyInPlayMode : Component
{
    protected override void Update()
    {
        if (QBGameControllerBase.LocalPlayerOrNull is not { IsReady: true } player || !player.IsAlive)
            Object.ActiveSelf = false;
    }
}
