using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// What lies about to be picked up: the first who comes gets it, and after a while it is there again. Nobody holds what he didn't pick up.
/// </summary>
sealed class PickupArea(Room room) : Area(room)
{
    const int UsualRespawnSeconds = 15;

    // Whoever grabs for a thing in the same moment as somebody else gets it, too: he holds it already.
    const int SameMoment = 2000;

    // Shots may be on their way for so long after their weapon was laid down.
    const int LongestFlight = 8000;

    // From a pickup to where the server knows its taker to be: he may be running.
    const float Reach = 10;

    /// <summary>When each was taken, and by whom.</summary>
    readonly Dictionary<WorldObjectNode, (int Time, int Actor)> taken = [];

    readonly List<WorldObjectNode> due = [];

    /// <summary>What was given to whom, or to what he drives, and isn't in his hand yet.</summary>
    readonly Dictionary<int, HashSet<AvatarItemType>> given = [];

    /// <summary>Who has laid down what, and when.</summary>
    readonly Dictionary<(int Actor, AvatarItemType Item), int> laidDown = [];

    /// <summary>Who has died with what in his hands, and hasn't had it again since.</summary>
    readonly HashSet<(int Actor, AvatarItemType Item)> lost = [];

    /// <summary>How many hits are left in whose magazines.</summary>
    readonly Dictionary<(int Actor, AvatarItemType Item), int> loaded = [];

    public override void OnJoined(Player player)
    {
        foreach (var pickup in taken.Keys)
            player.Send(new PickupItemStateChanged(PickupItemState.Pickup, pickup.Id, player.Actor));
    }

    public override void OnLeaving(Player player)
    {
        foreach (var thing in laidDown.Keys.Where(thing => thing.Actor == player.Actor).ToArray())
            laidDown.Remove(thing);
        foreach (var thing in loaded.Keys.Where(thing => thing.Actor == player.Actor).ToArray())
            loaded.Remove(thing);
        lost.RemoveWhere(thing => thing.Actor == player.Actor);
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        taken.Remove(worldObject);
        given.Remove(worldObject.Id);
    }

    public override void OnRoundStarting()
    {
        foreach (var pickup in taken.Keys)
            Offer(pickup);
        taken.Clear();
        given.Clear();
    }

    public override void Update()
    {
        foreach (var (pickup, (time, _)) in taken)
            if (Room.Time - time >= 1000 * (pickup.Data?.GetValueOrDefault("respawnTime") is int seconds and > 0
                ? seconds
                : UsualRespawnSeconds))
                due.Add(pickup);
        foreach (var pickup in due)
        {
            taken.Remove(pickup);
            Offer(pickup);
        }
        due.Clear();
    }

    public static bool IsPickup(WorldObjectNode worldObject) =>
        worldObject.WorldObjectType is WorldObjectType.PickupItemSpawner or WorldObjectType.PickupCubeGun;

    /// <summary>Whether the player holds such a thing, or did when he may have fired it.</summary>
    public bool Has(Player player, AvatarItemType item) =>
        laidDown.TryGetValue((player.Actor, item), out int time) && Room.Time - time < LongestFlight
        || Holds(player, item);

    /// <summary>Whether he has anything that could damage something.</summary>
    public bool IsArmed(Player player) =>
        laidDown.Any(thing => thing.Key.Actor == player.Actor && Room.Time - thing.Value < LongestFlight && IsTool(thing.Key.Item))
        || HoldersOf(player).Any(holder => ItemOf(holder) is { } item && IsTool(item));

    /// <summary>How hard what he has can push him himself.</summary>
    public float Recoil(Player player) => ItemKinds.Weapons.Where(weapon => weapon.Impulse > 0 && Has(player, weapon.Type))
        .Select(weapon => weapon.Impulse).DefaultIfEmpty().Max();

    public bool Holds(Player player, AvatarItemType item) => HoldersOf(player).Any(holder => ItemOf(holder) == item);

    /// <summary>Whether he has died since he had it: only what he fired before can still hit.</summary>
    public bool HasLost(Player player, AvatarItemType item) => lost.Contains((player.Actor, item)) && !Holds(player, item);

    /// <summary>Who dies has nothing in his hands any more.</summary>
    public void Empty(Player player)
    {
        if (World.Find(player.Roles.activeSpawnRole) is not { } figure)
            return;
        LayDown(player, figure);
        lost.UnionWith(laidDown.Keys.Where(thing => thing.Actor == player.Actor));
        if (figure.RunTimeData.ContainsKey(LiveValue.CurrentItem))
            figure.RunTimeData[LiveValue.CurrentItem] = new DataDictionary { [HeldItem.Type] = (int)AvatarItemType.Hand };
    }

    /// <summary>What he holds isn't his any more, or what is mounted on the vehicle that he leaves. Shots may be on their way.</summary>
    public void LayDown(Player player, WorldObjectNode holder)
    {
        if (ItemOf(holder) is not { } item)
            return;
        laidDown[(player.Actor, item)] = Room.Time;
        // That was loaded for whoever drives.
        if (SeatArea.IsVehicle(holder) && Weapon.Of(item) is { } weapon)
            Load(player, weapon);
    }

    /// <summary>Everybody hears of it, the taker as well; also one who comes too late.</summary>
    /// <param name="taker">Something of his that has come there.</param>
    public void Take(Player player, WorldObjectNode pickup, int taker)
    {
        if (Vector3.Distance(Pose.Of(pickup, World).Position, Pose.Of(World.Find(taker)!, World).Position) > Reach
            || !Room.Get<HealthArea>().IsThere(player))
        {
            // He may think that he has it.
            if (!taken.ContainsKey(pickup))
                player.Send(new PickupItemStateChanged(PickupItemState.Listening, pickup.Id, 0));
            throw new Refusal($"{pickup} is out of his reach");
        }
        if (IsThereFor(player, pickup))
            Give(player, taker, ItemKinds.Of((AvatarItemType)pickup.GetSetting<int>("itemType")));
        taken.TryAdd(pickup, (Room.Time, player.Actor));
        Room.ToAll(new PickupItemStateChanged(PickupItemState.Pickup, pickup.Id, player.Actor));
    }

    /// <summary>A player says what something of his holds now.</summary>
    /// <param name="holder">His avatar, or a vehicle with a weapon.</param>
    public void CheckHolds(Player player, WorldObjectNode holder, DataDictionary before, DataDictionary item)
    {
        int? type = item.GetValueOrDefault(HeldItem.Type) as int?, former = before.GetValueOrDefault(HeldItem.Type) as int?;
        bool isGiven = type != null && given.GetValueOrDefault(holder.Id)?.Remove((AvatarItemType)type) == true;
        if (type == former)
            return;
        if (former != null)
            laidDown[(player.Actor, (AvatarItemType)former)] = Room.Time;
        if (type == null)
            return;
        var kind = ItemKinds.Of((AvatarItemType)type);
        // A builder's pointer, and what is carried to a place.
        if (kind.Type == AvatarItemType.LaserPointer && holder.WorldObjectType != WorldObjectType.BuildModeAvatar
            || kind.Type == AvatarItemType.CollectTheItemCollectable && !Room.Get<DeliveryArea>().Carries(player))
            throw new Refusal($"Nobody has given him a {kind.Type}");
        if (kind.ComesByItself)
            return;
        if (!isGiven)
            throw new Refusal($"Nobody has given him a {kind.Type}");
    }

    /// <summary>A weapon of the player's has hit something, and what hits has to have been loaded.</summary>
    public bool HasShot(Player player, Weapon weapon)
    {
        if (weapon.Magazine == 0 || Room.Server.TrustsScripts || World.Find(player.Roles.activeSpawnRole) is not { } figure
            || figure.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) is DataDictionary skills
                && skills.ContainsKey(AvatarAttributeSettingType.EndlessAmmo)
            // Vehicles are loaded anew for each driver.
            || HoldersOf(player).Any(holder => holder != figure && ItemOf(holder) == weapon.Type))
            return true;
        int left = loaded.GetValueOrDefault((player.Actor, weapon.Type));
        loaded[(player.Actor, weapon.Type)] = Math.Max(0, left - 1);
        return left > 0;
    }

    void Give(Player player, int taker, ItemKind kind)
    {
        if (kind.Effect is { } effect)
        {
            Room.Get<EffectArea>().Begin(player.Actor, effect.Begins);
            if (effect.Heals)
                Room.Get<HealthArea>().Heal(player);
            return;
        }
        if (!given.TryGetValue(taker, out var all))
            given.Add(taker, all = []);
        all.Add(kind.Type);
        lost.Remove((player.Actor, kind.Type));
        if (kind is Weapon weapon)
            Load(player, weapon);
    }

    public void Load(Player player, Weapon weapon)
    {
        int full = (int)(weapon.Magazine * Room.Get<BoosterArea>().MostOf(GameBoosterSettingType.Ammo) * weapon.MostHits
            / (weapon.HasFuel ? weapon.Interval : 1));
        // What he fired before may still hit.
        loaded[(player.Actor, weapon.Type)] = full + Math.Min(full, loaded.GetValueOrDefault((player.Actor, weapon.Type)));
    }

    static bool IsTool(AvatarItemType item) => ItemKinds.Of(item) is Weapon || item == AvatarItemType.CubeGun;

    /// <summary>As whom he plays, and what he sits in.</summary>
    IEnumerable<WorldObjectNode> HoldersOf(Player player)
    {
        if (World.Find(player.Roles.activeSpawnRole) is not { } figure)
            yield break;
        yield return figure;
        if (World.Find(figure.GroupId) is { } vehicle && SeatArea.IsVehicle(vehicle))
            yield return vehicle;
    }

    static AvatarItemType? ItemOf(WorldObjectNode holder) =>
        holder.RunTimeData.GetValueOrDefault(LiveValue.CurrentItem) is DataDictionary held ? HeldItem.ReadType(held) : null;

    bool IsThereFor(Player player, WorldObjectNode pickup) =>
        !taken.TryGetValue(pickup, out var first) || first.Actor != player.Actor && Room.Time - first.Time < SameMoment;

    void Offer(WorldObjectNode pickup) => Room.ToAll(new PickupItemStateChanged(PickupItemState.Listening, pickup.Id, 0));
}
