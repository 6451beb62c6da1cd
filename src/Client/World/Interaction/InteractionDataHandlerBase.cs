namespace Pavuro.Client.World;

/// <summary>Takes the hits on the world object that it sits on.</summary>
public abstract class InteractionDataHandlerBase : QBComponent
{
    /// <summary>Whose hits go through it, where teams play.</summary>
    public abstract QBTeam Team { get; }

    /// <summary>Whether hits of that kind do anything to it.</summary>
    public virtual bool CanHandle(InteractionPackageType type, bool local) => true;

    /// <param name="local">
    /// Every client computes the hit by itself, as one by fire, and it counts for this client's copy. Otherwise it is one by the player at
    /// this machine, and the others have to hear of it.
    /// </param>
    /// <returns>False when it does nothing.</returns>
    public abstract bool HandleInteraction(InteractionData data, bool local);
}
