using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Passes this player's hits on a logic object on to everybody. What hurts by itself, as fire does, leaves it alone.</summary>
public sealed class ClientSideLogicInteractionHandler : InteractionDataHandlerBase
{
    public override QBTeam Team => QBTeam.Server;

    public override bool CanHandle(InteractionPackageType type, bool local) => !local;

    public override bool HandleInteraction(InteractionData data, bool local)
    {
        if (!CanHandle(data.InteractionType, local))
            return false;
        WorldObjectParent!.SendInteraction(data);
        return true;
    }
}
