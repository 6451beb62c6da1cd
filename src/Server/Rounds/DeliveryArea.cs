using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Things that are carried to a place. One of each lies there until somebody takes it, and again as soon as he no longer holds it. Where a
/// carrier lets go of it, a copy lies for a while.
/// </summary>
sealed class DeliveryArea(Room room) : Area(room)
{
    const int CopyLifetime = 10_000;

    // Until a client says that the player holds what he was given.
    const int LongestWay = 3000;

    /// <summary>Who carries which original, or a copy of it, and since when.</summary>
    readonly Dictionary<Player, (WorldObjectNode Original, bool IsCopy, int Since)> carried = [];

    /// <summary>What players had before they took something else. Their clients will tell where they have left it.</summary>
    readonly Dictionary<Player, WorldObjectNode> exchanged = [];

    /// <summary>The copies that lie about, with their originals and the times at which they go.</summary>
    readonly Dictionary<WorldObjectNode, (WorldObjectNode Original, int End)> copies = [];

    public override void Register(OperationTable operations) =>
        operations.On<CloneTempWorldObjectWithOriginalReference>(Right.Present, Drop, new(1, 3));

    public override void OnJoined(Player player)
    {
        foreach (var (carrier, (original, isCopy, _)) in carried)
            if (!isCopy)
                player.Send(new PickupItemStateChanged(PickupItemState.Pickup, original.Id, carrier.Actor));
    }

    public override void OnLeaving(Player player) => Free(player);

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        copies.Remove(worldObject);
        foreach (var (carrier, (original, _, _)) in carried)
            if (original == worldObject)
                carried.Remove(carrier);
        foreach (var (carrier, original) in exchanged)
            if (original == worldObject)
                exchanged.Remove(carrier);
    }

    public override void OnRoundStarting()
    {
        foreach (var copy in copies.Keys.ToArray())
            Room.Remove(copy);
        carried.Clear();
        exchanged.Clear();
    }

    public override void Update()
    {
        foreach (var (copy, (_, end)) in copies)
            if (Room.Time - end >= 0)
                Room.Remove(copy);
        foreach (var (carrier, (_, _, since)) in carried)
            if (Room.Time - since > LongestWay && !Room.Get<PickupArea>().Holds(carrier, AvatarItemType.CollectTheItemCollectable))
                Free(carrier);
    }

    public bool Carries(Player player) => carried.ContainsKey(player);

    /// <summary>The player has come to a thing to be carried.</summary>
    /// <param name="visitor">With this world object.</param>
    public void Take(Player player, WorldObjectNode thing, int visitor)
    {
        bool isCopy = copies.TryGetValue(thing, out var copy);
        var original = isCopy ? copy.Original : thing;
        if (!isCopy && carried.Values.Any(other => other.Original == thing && !other.IsCopy))
            throw new Refusal($"{thing} is taken");
        if (carried.TryGetValue(player, out var former))
        {
            Free(player);
            exchanged[player] = former.Original;
        }
        Room.ToAll(new TriggerBoxStayBegun(thing.Id, visitor));
        carried[player] = (original, isCopy, Room.Time);
        if (isCopy)
            Room.Remove(thing);
        else
            Room.ToAll(new PickupItemStateChanged(PickupItemState.Pickup, thing.Id, player.Actor));
    }

    /// <summary>The player has come to a place where something is to be delivered.</summary>
    /// <inheritdoc cref="Take"/>
    public void Deliver(Player player, WorldObjectNode place, int visitor)
    {
        // The thing lies in what is to be carried, and that lies beside the place.
        if (!carried.TryGetValue(player, out var thing) || World.Find(thing.Original.GroupId)?.GroupId != place.GroupId)
            throw new Refusal("Carries nothing that belongs here");
        if (Blueprints.Settings(place.Data)?.GetValueOrDefault("doOnce") is true)
        {
            if (place.RunTimeData.GetValueOrDefault(LiveValue.IsActive) is false)
                throw new Refusal("Has got it already");
            place.RunTimeData[LiveValue.IsActive] = false;
        }
        Room.Get<LogicArea>().Deliver(place, visitor);
        Free(player);
    }

    void Drop(Player player, CloneTempWorldObjectWithOriginalReference wish)
    {
        var (position, rotation) = CheckPlace(wish.Position, wish.Rotation);
        if (!Room.Get<PaceArea>().IsNear(Find(player.Roles.activeSpawnRole), position))
            throw new Refusal("Nobody throws so far");
        WorldObjectNode original;
        if (carried.TryGetValue(player, out var thing) && thing.Original.Id == wish.Object)
        {
            original = thing.Original;
            Free(player);
        }
        else if (!exchanged.Remove(player, out original!) || original.Id != wish.Object)
        {
            throw new Refusal("Nobody lays down what he doesn't have");
        }
        var clone = World.Clone(original, player.Actor, previewOwner: 0, toRootGroup: true);
        var copy = Find(clone.FirstObject);
        (copy.Position, copy.Rotation) = (position, rotation);
        copy.RunTimeData[QBWorldObject.OriginalIdKey] = wish.Object;
        World.MakeTemporary(copy);
        copies.Add(copy, (original, Room.Time + CopyLifetime));
        Room.ToAll(new TempWorldObjectCloned(player.Actor, ToRootGroup: true, PreviewOwner: 0, position, rotation, [wish.Object, copy.Id],
            clone.FirstLink, clone.FirstObjectLink));
    }

    /// <summary>He no longer carries it: it lies where it belongs.</summary>
    public void Free(Player player)
    {
        exchanged.Remove(player);
        if (carried.Remove(player, out var thing) && !thing.IsCopy)
            Room.ToAll(new PickupItemStateChanged(PickupItemState.Listening, thing.Original.Id, 0));
    }
}
