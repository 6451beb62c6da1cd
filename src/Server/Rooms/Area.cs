using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// One area of the game's rules in one running world. It says which operations it handles, and takes part in the life of
/// the room through the other calls, which do nothing unless it needs them.
/// </summary>
public abstract class Area(Room room)
{
    protected Room Room { get; } = room;

    protected World World => Room.World;

    /// <summary>Called once, when the room opens.</summary>
    public virtual void Register(OperationTable operations)
    {
    }

    /// <summary>Sends a joining player the lists that its client needs before the world is built.</summary>
    public virtual void SendLists(Player joiner)
    {
    }

    /// <summary>Makes the objects that a joining player brings along. They are in the snapshot, and the others get them too.</summary>
    public virtual void OnJoining(Player joiner)
    {
    }

    /// <summary>Puts this area's share into the set-up of a joining player's mode.</summary>
    public virtual void AddToSetup(Player joiner, ParameterTable setup)
    {
    }

    /// <summary>Puts this area's share into what a joining player learns about somebody who is there already.</summary>
    public virtual void AddToUserRecord(Player other, ParameterTable record)
    {
    }

    /// <summary>The player is in: everybody knows it, and from here on it hears everything.</summary>
    public virtual void OnJoined(Player player)
    {
    }

    /// <summary>The player is about to go, perhaps before it was in; the others still know it.</summary>
    public virtual void OnLeaving(Player player)
    {
    }

    /// <summary>A round begins: everything that belongs to the one before is void.</summary>
    public virtual void OnRoundStarting()
    {
    }

    public virtual void OnRemoving(WorldObjectNode worldObject)
    {
    }

    /// <summary>Called some hundred times a second.</summary>
    public virtual void Update()
    {
    }

    /// <summary>The object of an id that came from a client.</summary>
    protected WorldObjectNode Find(int id) => World.Find(id) ?? throw new Refusal($"No object {id}");

    /// <summary>An object that the player is the owner of.</summary>
    protected WorldObjectNode FindOwn(Player player, int id)
    {
        var worldObject = Find(id);
        return worldObject.OwnerActorNr == player.Actor
            ? worldObject : throw new Refusal($"{worldObject} belongs to {worldObject.OwnerActorNr}");
    }
}
