namespace Pavuro.Client.World;

/// <summary>Takes the hits on the world object that it sits on.</summary>
public abstract class InteractionDataHandlerBase : QBComponent
{
    /// <param name="local">Whether this player's client computed the hit.</param>
    public abstract void HandleInteraction(InteractionData data, bool local);
}
