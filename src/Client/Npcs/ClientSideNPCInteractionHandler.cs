using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>
/// Sends the local player's hits on a creature or gun to all clients, including this one, so that all apply them in the same order. Ignores
/// effects that every client computes itself, such as explosions of creatures.
/// </summary>
public sealed class ClientSideNPCInteractionHandler : InteractionDataHandlerBase
{
    public override QBTeam Team => OwnTeam;

    /// <summary>The team of the creature or gun.</summary>
    public QBTeam OwnTeam { get; set; } = QBTeam.None;

    public override bool CanHandle(InteractionPackageType type, bool local) => !local;

    public override bool HandleInteraction(InteractionData data, bool local)
    {
        if (local)
            return false;
        // Team mates can only heal it, and flames have no effect.
        if (data.InteractionType == InteractionPackageType.HealRayHit)
            WorldObjectParent!.SendInteraction(data);
        else if (data.InteractionType != InteractionPackageType.FlamethrowerHit
            && !QBGameControllerBase.LocalPlayer.IsOnSameTeam(WorldObjectParent!))
        {
            WorldObjectParent!.SendInteraction(data);
            MainCameraManager.Instance.PlayPlingSound();
            QBGameControllerBase.PlayModeUI?.GetCrossHair()?.ShowHasHitEffect();
        }
        return true;
    }
}
