using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// A feature of the game in one room. It registers handlers for its operations, and can override the other methods, which do nothing by
/// default.
/// </summary>
public abstract class RoomModule(Room room)
{
    const float MaxDistance = 100_000;

    protected Room Room { get; } = room;

    protected World World => Room.World;

    /// <summary>Called once, when the room opens.</summary>
    public virtual void Register(OperationTable operations)
    {
    }

    /// <summary>Adds this module's part to the response to a join request.</summary>
    public virtual void AddToAnswer(Player joiner, JoinAnswer answer)
    {
    }

    /// <summary>Sends a joining player the lists that the client needs before the world is built.</summary>
    public virtual void SendLists(Player joiner)
    {
    }

    /// <summary>
    /// Creates the objects that a joining player brings along. They are part of the snapshot, and the other players receive them too.
    /// </summary>
    public virtual void OnJoining(Player joiner)
    {
    }

    /// <summary>Adds this module's part to the setup event for a joining player.</summary>
    public virtual void AddToSetup(Player joiner, ModeSetup setup)
    {
    }

    /// <summary>Adds this module's part to the data that a joining client receives about another player.</summary>
    public virtual void AddToUserRecord(Player other, PlayerRecord record)
    {
    }

    /// <summary>Called when the player has received the world. From now on, the player receives all events.</summary>
    public virtual void OnJoined(Player player)
    {
    }

    /// <summary>Called before a player leaves, possibly before they received the world. The other clients still know the player.</summary>
    public virtual void OnLeaving(Player player)
    {
    }

    /// <summary>Called when a round starts. Everything that belongs to the previous round is void.</summary>
    public virtual void OnRoundStarting()
    {
    }

    public virtual void OnRemoving(WorldObjectNode worldObject)
    {
    }

    /// <summary>Called about 100 times a second.</summary>
    public virtual void Update()
    {
    }

    /// <summary>Finds an object by an id from a client.</summary>
    protected WorldObjectNode Find(int id) => World.Find(id) ?? throw new RejectedException($"No object {id}");

    /// <summary>Finds the player's active avatar.</summary>
    protected static WorldObjectNode FindAvatar(Player player) => player.Avatar ?? throw new RejectedException($"{player} has no avatar");

    /// <summary>Finds an object that the player owns.</summary>
    protected WorldObjectNode FindOwn(Player player, int id)
    {
        var worldObject = Find(id);
        return worldObject.OwnerActorNr == player.Actor
            ? worldObject : throw new RejectedException($"{worldObject} belongs to {worldObject.OwnerActorNr}");
    }

    /// <summary>
    /// Finds an object that no other player owns, that isn't part of another player's avatar, and that isn't reserved for the world's
    /// owner.
    /// </summary>
    protected WorldObjectNode FindFree(Player player, int id)
    {
        var worldObject = Find(id);
        CheckFree(player, worldObject);
        return worldObject;
    }

    /// <summary>Finds a free object that may be taken, moved and removed.</summary>
    protected WorldObjectNode FindMovable(Player player, int id)
    {
        var worldObject = FindFree(player, id);
        return World.IsFixture(worldObject) ? throw new RejectedException($"The world needs {worldObject}") : worldObject;
    }

    /// <inheritdoc cref="FindFree"/>
    protected void CheckFree(Player player, WorldObjectNode worldObject)
    {
        if (BelongsToOther(player, worldObject))
            throw new RejectedException($"{worldObject} belongs to {worldObject.OwnerActorNr}");
        CheckEditable(player, worldObject);
    }

    /// <summary>
    /// Rejects changes of other players' avatars, and of objects that are reserved for the world's owner. Objects that another builder is
    /// moving can be changed: otherwise settings and cubes would be lost without notice.
    /// </summary>
    protected void CheckEditable(Player player, WorldObjectNode worldObject)
    {
        var avatar = World.SelfAndAncestors(worldObject)
            .FirstOrDefault(part => part.Kind.EditableBy == EditAuthority.Player && BelongsToOther(player, part));
        if (avatar != null)
            throw new RejectedException($"{worldObject} belongs to {avatar.OwnerActorNr}");
        if (worldObject.Kind.IsForOwner && !player.Has(Permission.Own))
            throw new RejectedException($"{worldObject} is reserved for the owner", RejectedException.NotAuthorised);
    }

    static bool BelongsToOther(Player player, WorldObjectNode worldObject) =>
        worldObject.OwnerActorNr > 0 && worldObject.OwnerActorNr != player.Actor;

    protected static void CheckIsNoAvatar(WorldObjectNode worldObject)
    {
        if (worldObject.Kind.EditableBy == EditAuthority.Player)
            throw new RejectedException("Avatars stay with their player or class");
    }

    /// <summary>Rejects avatars, their bodies, and the essential parts of a group, which can only be changed as a whole.</summary>
    protected void CheckStandsAlone(WorldObjectNode worldObject)
    {
        CheckIsNoAvatar(worldObject);
        if (World.IsPart(worldObject) || World.Find(worldObject.GroupId) is { } group
            && (World.BodyOf(group) != null || group.Kind.EditableBy == EditAuthority.Player))
            throw new RejectedException($"{worldObject} is part of another object");
    }

    /// <summary>Checks a position and rotation from a client.</summary>
    protected static (Vector3 Position, Quaternion Rotation) CheckPlace(Vector3 position, Quaternion rotation)
    {
        // The rotation was never set.
        if (rotation == default)
            rotation = Quaternion.Identity;
        if (MathF.Abs(rotation.Length() - 1) > 0.01f)
            throw new RejectedException($"Invalid rotation {rotation}");
        return (CheckPosition(position), rotation);
    }

    /// <inheritdoc cref="CheckPlace"/>
    protected static Vector3 CheckPosition(Vector3 position) =>
        position.Length() <= MaxDistance ? position : throw new RejectedException($"Invalid position {position}");
}
