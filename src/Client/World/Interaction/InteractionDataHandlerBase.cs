namespace Pavuro.Client.World;

/// <summary>Handles hits on its world object.</summary>
public abstract class InteractionDataHandlerBase : QBComponent
{
    /// <summary>Hits by this team have no effect in team games.</summary>
    public abstract QBTeam Team { get; }

    /// <summary>Whether hits of this type have an effect.</summary>
    public virtual bool CanHandle(InteractionPackageType type, bool local) => true;

    /// <param name="local">
    /// True if every client computes the hit itself, such as fire damage; it then applies to this client's copy. False for a hit by the
    /// local player, which must be sent to the others.
    /// </param>
    /// <returns>False if the hit has no effect.</returns>
    public abstract bool HandleInteraction(InteractionData data, bool local);
}
