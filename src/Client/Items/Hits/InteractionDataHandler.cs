/*
 * Routes a hit on the object this component belongs to: a local one is applied here at once,
 * others go out through SendInteraction if the teams allow it.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Receives hits on avatars and vehicles. The client of their owner applies them.</summary>
public sealed class InteractionDataHandler : InteractionDataHandlerBase
{
    public override QBTeam Team => QBGameControllerBase.Game.TeamManager.GetTeamFromActorNr(WorldObjectParent!.OwnerActorNr);

    public override bool HandleInteraction(InteractionData data, bool local)
    {
        // Weapons with HitsOwnTeam skip the team check and leave the shooter's spawn protection in
        // place.
        if (local)
            WorldObjectParent!.ReceiveInteractionPackage(data, null);
        else if (Weapon.Of(data.InteractionType) is { HitsOwnTeam: true })
            WorldObjectParent!.SendInteraction(data);
        else if (QBGameControllerBase.Game.TeamManager.TeamCount < 2 || QBGameControllerBase.LocalPlayer.Team != Team)
        {
            WorldObjectParent!.SendInteraction(data);
            // Attacking another player ends the attacker's spawn protection.
            if (WorldObjectParent.OwnerActorNr != QBGameControllerBase.LocalPlayer.ActorNr)
                QBGameControllerBase.LocalPlayer.PlayAvatar?.InteractableLocal
                    .RemoveModifier(AvatarModifierPackageType.SpawnProtection, -1);
        }
        // True even if a team mate's hit was dropped, so callers can't tell from it whether
        // anything was sent.
        return true;
    }
}
