using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Objects that players carry to a target. Each is available until a player takes it, and again as soon as that player no longer holds it.
/// Where a carrier drops one, a copy appears for a while.
/// </summary>
sealed class DeliveryModule(Room room) : RoomModule(room)
{
    const int CopyLifetime = 10_000;

    /// <summary>In ms. Maximum time until a client reports that the player holds the object.</summary>
    const int MaxDelay = 3000;

    /// <summary>The original object of each carrier, whether they carry a copy of it, and since when.</summary>
    readonly Dictionary<Player, (WorldObjectNode Original, bool IsCopy, int Since)> carried = [];

    /// <summary>
    /// The objects that players carried before they took another one. Their clients still report where they dropped them.
    /// </summary>
    readonly Dictionary<Player, WorldObjectNode> exchanged = [];

    /// <summary>The objects that players have lost because their clients didn't report them in time.</summary>
    readonly Dictionary<Player, WorldObjectNode> overdue = [];

    /// <summary>The dropped copies, with their originals and the times when they disappear.</summary>
    readonly Dictionary<WorldObjectNode, (WorldObjectNode Original, int End)> copies = [];

    public override void Register(OperationTable operations) =>
        operations.On<CloneTempWorldObjectWithOriginalReference>(Permission.Present, Drop, new(1, 3));

    public override void OnJoined(Player player)
    {
        foreach (var (carrier, (original, isCopy, _)) in carried)
            if (!isCopy)
                player.Send(new PickupItemStateChanged(PickupItemState.Pickup, original.Id, carrier.Actor));
    }

    public override void OnLeaving(Player player)
    {
        Free(player);
        overdue.Remove(player);
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        copies.Remove(worldObject);
        foreach (var (carrier, (original, _, _)) in carried)
            if (original == worldObject)
                carried.Remove(carrier);
        foreach (var (carrier, original) in exchanged)
            if (original == worldObject)
                exchanged.Remove(carrier);
        foreach (var (carrier, original) in overdue)
            if (original == worldObject)
                overdue.Remove(carrier);
    }

    public override void OnRoundStarting()
    {
        foreach (var copy in copies.Keys.ToArray())
            Room.Remove(copy);
        carried.Clear();
        exchanged.Clear();
        overdue.Clear();
    }

    public override void Update()
    {
        foreach (var (copy, (_, end)) in copies)
            if (Room.Time - end >= 0)
                Room.Remove(copy);
        foreach (var (carrier, (original, isCopy, since)) in carried)
        {
            if (Room.Time - since <= MaxDelay || Room.Get<PickupModule>().Holds(carrier, AvatarItemType.CollectTheItemCollectable))
                continue;
            Free(carrier);
            if (!isCopy)
                overdue[carrier] = original;
        }
    }

    public bool Carries(Player player) => carried.ContainsKey(player);

    /// <summary>
    /// Called when a client reports that its player holds an object. If it was only busy, this counts as another touch. Returns whether the
    /// player carries one.
    /// </summary>
    public bool CheckHolds(Player player)
    {
        if (!Carries(player) && overdue.Remove(player, out var item) && !IsTaken(item) && Room.Get<HealthModule>().IsVisible(player)
            && Room.Get<MovementCheckModule>().IsNear(FindAvatar(player), item))
            Carry(player, item);
        return Carries(player);
    }

    /// <summary>Called when a player touches an object that can be carried.</summary>
    /// <param name="visitor">The player's object that touched it.</param>
    public void Take(Player player, WorldObjectNode item, int visitor)
    {
        bool isCopy = copies.TryGetValue(item, out var copy);
        var original = isCopy ? copy.Original : item;
        if (!isCopy && IsTaken(item))
            throw new RejectedException($"{item} is taken");
        if (carried.TryGetValue(player, out var former))
        {
            Free(player);
            exchanged[player] = former.Original;
        }
        Room.Broadcast(new TriggerBoxStayBegun(item.Id, visitor));
        if (isCopy)
        {
            carried[player] = (original, isCopy, Room.Time);
            Room.Remove(item);
        }
        else
        {
            Carry(player, item);
        }
    }

    /// <summary>Called when a player reaches a place where something can be delivered.</summary>
    /// <inheritdoc cref="Take"/>
    public void Deliver(Player player, WorldObjectNode place, int visitor)
    {
        // The original is inside the object to be carried, which is next to the target.
        if (!carried.TryGetValue(player, out var item) || World.Find(item.Original.GroupId)?.GroupId != place.GroupId)
            throw new RejectedException("The player carries nothing for this target");
        if (Blueprints.Settings(place.Data)?.GetValueOrDefault("doOnce") is true)
        {
            if (place.RunTimeData.GetValueOrDefault(LiveValue.IsActive) is false)
                throw new RejectedException("Already delivered");
            place.RunTimeData[LiveValue.IsActive] = false;
        }
        Room.Get<LogicModule>().Deliver(place, visitor);
        Free(player);
    }

    bool IsTaken(WorldObjectNode original) => carried.Values.Any(other => other.Original == original && !other.IsCopy);

    void Carry(Player player, WorldObjectNode original)
    {
        carried[player] = (original, IsCopy: false, Room.Time);
        Room.Broadcast(new PickupItemStateChanged(PickupItemState.Pickup, original.Id, player.Actor));
    }

    void Drop(Player player, CloneTempWorldObjectWithOriginalReference request)
    {
        var (position, rotation) = CheckPlace(request.Position, request.Rotation);
        if (!Room.Get<MovementCheckModule>().IsNear(FindAvatar(player), position))
            throw new RejectedException("The position is too far away");
        WorldObjectNode original;
        if (carried.TryGetValue(player, out var item) && item.Original.Id == request.Object)
        {
            original = item.Original;
            Free(player);
        }
        else if (!exchanged.Remove(player, out original!) || original.Id != request.Object)
        {
            throw new RejectedException($"The player isn't carrying object {request.Object}");
        }
        var clone = World.Clone(original, player.Actor, previewOwner: 0, toRootGroup: true);
        var copy = Find(clone.FirstObject);
        (copy.Position, copy.Rotation) = (position, rotation);
        copy.RunTimeData[QBWorldObject.OriginalIdKey] = request.Object;
        World.MakeTemporary(copy);
        copies.Add(copy, (original, Room.Time + CopyLifetime));
        Room.Broadcast(new TempWorldObjectCloned(player.Actor, ToRootGroup: true, PreviewOwner: 0, position, rotation,
            [request.Object, copy.Id],
            clone.FirstLink, clone.FirstObjectLink));
    }

    /// <summary>
    /// Called when a player dies, hides or leaves a vehicle. If their client doesn't show the object yet, they don't get it anymore.
    /// </summary>
    public void Interrupt(Player player)
    {
        if (Carries(player) && !Room.Get<PickupModule>().Holds(player, AvatarItemType.CollectTheItemCollectable))
            Free(player);
    }

    /// <summary>The player no longer carries the object. It returns to its original position.</summary>
    public void Free(Player player)
    {
        exchanged.Remove(player);
        if (carried.Remove(player, out var item) && !item.IsCopy)
            Room.Broadcast(new PickupItemStateChanged(PickupItemState.Listening, item.Original.Id, 0));
    }
}
