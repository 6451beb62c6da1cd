using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>
/// Passes this player's hits on a creature or gun on to everybody, himself included: nobody is ahead of the others. What every client
/// computes by itself, as explosions of such creatures are, leaves it alone.
/// </summary>
public sealed class ClientSideNPCInteractionHandler : InteractionDataHandlerBase
{
    public override QBTeam Team => OwnTeam;

    /// <summary>Whose side it takes.</summary>
    public QBTeam OwnTeam { get; set; } = QBTeam.None;

    public override bool CanHandle(InteractionPackageType type, bool local) => !local;

    public override bool HandleInteraction(InteractionData data, bool local)
    {
        if (local)
            return false;
        // Team mates only heal it, and flames do it no harm.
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
