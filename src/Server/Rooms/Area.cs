using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// One area of the game's rules in one running world. It says which operations it handles, and takes part in the life of
/// the room through the other calls, which do nothing unless it needs them.
/// </summary>
public abstract class Area(Room room)
{
    const float FarthestPlace = 100_000;

    protected Room Room { get; } = room;

    protected World World => Room.World;

    /// <summary>Called once, when the room opens.</summary>
    public virtual void Register(OperationTable operations)
    {
    }

    /// <summary>Puts this area's share into what a client learns when it is let in.</summary>
    public virtual void AddToAnswer(Player joiner, JoinAnswer answer)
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
    public virtual void AddToSetup(Player joiner, ModeSetup setup)
    {
    }

    /// <summary>Puts this area's share into what a joining player learns about somebody who is there already.</summary>
    public virtual void AddToUserRecord(Player other, PlayerRecord record)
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

    /// <summary>An object that nobody else holds, that is no part of anybody else's figure, and not for the owner alone.</summary>
    protected WorldObjectNode FindFree(Player player, int id)
    {
        var worldObject = Find(id);
        CheckFree(player, worldObject);
        return worldObject;
    }

    /// <summary>A free object that may be taken, moved and removed.</summary>
    protected WorldObjectNode FindMovable(Player player, int id)
    {
        var worldObject = FindFree(player, id);
        return World.IsFixture(worldObject) ? throw new Refusal($"The world needs {worldObject}") : worldObject;
    }

    /// <inheritdoc cref="FindFree"/>
    protected void CheckFree(Player player, WorldObjectNode worldObject)
    {
        var holder = World.WithGroups(worldObject).FirstOrDefault(part => part.OwnerActorNr > 0 && part.OwnerActorNr != player.Actor
            && (part == worldObject || part.Kind.KeptBy == Keeper.Player));
        if (holder != null)
            throw new Refusal($"{worldObject} belongs to {holder.OwnerActorNr}");
        if (worldObject.Kind.IsForOwner && !player.Has(Right.Own))
            throw new Refusal($"{worldObject} is the owner's", Refusal.NotAuthorised);
    }

    protected static void CheckIsNoFigure(WorldObjectNode worldObject)
    {
        if (worldObject.Kind.KeptBy == Keeper.Player)
            throw new Refusal("A figure stays with its player or its role");
    }

    /// <summary>Neither a figure nor something by which its group is what it is: that one goes as a whole.</summary>
    protected void CheckStandsAlone(WorldObjectNode worldObject)
    {
        CheckIsNoFigure(worldObject);
        if (World.IsPart(worldObject) || World.Find(worldObject.GroupId) is { } role && World.FigureOf(role) != null)
            throw new Refusal($"{worldObject} is a part of something");
    }

    /// <summary>A place that a client names.</summary>
    protected static (Vector3 Position, Quaternion Rotation) CheckPlace(Vector3 position, Quaternion rotation)
    {
        // A rotation that was never set.
        if (rotation == default)
            rotation = Quaternion.Identity;
        if (MathF.Abs(rotation.Length() - 1) > 0.01f)
            throw new Refusal($"{rotation} is no rotation");
        return (CheckPosition(position), rotation);
    }

    /// <inheritdoc cref="CheckPlace"/>
    protected static Vector3 CheckPosition(Vector3 position) =>
        position.Length() <= FarthestPlace ? position : throw new Refusal($"{position} is nowhere that a player could get");
}
