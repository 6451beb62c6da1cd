using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Items that players can pick up. The first player gets the item, and it respawns later. Players can only hold items that they have picked
/// up.
/// </summary>
sealed class PickupModule(Room room) : RoomModule(room)
{
    const int UsualRespawnSeconds = 15;

    /// <summary>In ms. If two players take an item at almost the same time, both get it, because both clients already show it.</summary>
    const int SameMoment = 2000;

    /// <summary>In ms. How long shots can still hit after their weapon was put away.</summary>
    const int MaxFlight = 8000;

    /// <summary>When each pickup was taken, and by which player.</summary>
    readonly Dictionary<WorldObjectNode, (int Time, int Actor)> taken = [];

    readonly List<WorldObjectNode> due = [];

    /// <summary>Items that an avatar or vehicle has received but doesn't hold yet, by the id of that object.</summary>
    readonly Dictionary<int, HashSet<AvatarItemType>> given = [];

    /// <summary>When each player last put away each item.</summary>
    readonly Dictionary<(int Actor, AvatarItemType Item), int> laidDown = [];

    /// <summary>Items that players held when they died, and haven't received again since.</summary>
    readonly HashSet<(int Actor, AvatarItemType Item)> lost = [];

    /// <summary>The remaining hits in each player's magazines.</summary>
    readonly Dictionary<(int Actor, AvatarItemType Item), int> loaded = [];

    static DataDictionary EmptyHand => new() { [HeldItem.Type] = (int)AvatarItemType.Hand };

    public override void OnJoined(Player player)
    {
        foreach (var pickup in taken.Keys)
            player.Send(new PickupItemStateChanged(PickupItemState.Pickup, pickup.Id, player.Actor));
    }

    public override void OnLeaving(Player player)
    {
        foreach (var entry in laidDown.Keys.Where(entry => entry.Actor == player.Actor).ToArray())
            laidDown.Remove(entry);
        foreach (var entry in loaded.Keys.Where(entry => entry.Actor == player.Actor).ToArray())
            loaded.Remove(entry);
        lost.RemoveWhere(entry => entry.Actor == player.Actor);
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

    /// <summary>Whether the player holds an item, or held it when a shot that is still on its way was fired.</summary>
    public bool Has(Player player, AvatarItemType item) =>
        laidDown.TryGetValue((player.Actor, item), out int time) && Room.Time - time < MaxFlight
        || Holds(player, item);

    /// <summary>Whether the player has anything that can cause damage.</summary>
    public bool IsArmed(Player player) =>
        laidDown.Any(entry => entry.Key.Actor == player.Actor && Room.Time - entry.Value < MaxFlight && IsTool(entry.Key.Item))
        || HoldersOf(player).Any(holder => ItemOf(holder) is { } item && IsTool(item));

    /// <summary>How strongly the player's own weapons can push them.</summary>
    public float Recoil(Player player) => ItemKinds.Weapons.Where(weapon => weapon.Impulse > 0 && Has(player, weapon.Type))
        .Select(weapon => weapon.Impulse).DefaultIfEmpty().Max();

    public bool Holds(Player player, AvatarItemType item) => HoldersOf(player).Any(holder => ItemOf(holder) == item);

    /// <summary>Whether the player has died since they had the item. Only shots from before can still hit.</summary>
    public bool HasLost(Player player, AvatarItemType item) => lost.Contains((player.Actor, item)) && !Holds(player, item);

    /// <summary>Empties the player's hands, for example when they die.</summary>
    public void Empty(Player player)
    {
        if (player.Avatar is not { } avatar)
            return;
        LayDown(player, avatar);
        lost.UnionWith(laidDown.Keys.Where(entry => entry.Actor == player.Actor));
        if (avatar.RunTimeData.ContainsKey(LiveValue.CurrentItem))
            avatar.RunTimeData[LiveValue.CurrentItem] = EmptyHand;
    }

    /// <summary>Puts away what the player holds, or the weapon of a vehicle that they leave. Shots may still be on their way.</summary>
    public void LayDown(Player player, WorldObjectNode holder)
    {
        if (ItemOf(holder) is not { } item)
            return;
        laidDown[(player.Actor, item)] = Room.Time;
        // The vehicle's weapon was loaded for its driver.
        if (SeatModule.IsVehicle(holder) && Weapon.Of(item) is { } weapon)
            Load(player, weapon);
    }

    /// <summary>Called when a player touches a pickup. Everybody is notified, including the player, even if they come too late.</summary>
    /// <param name="taker">The player's object that touched it.</param>
    public void Take(Player player, WorldObjectNode pickup, int taker)
    {
        if (!Room.Get<MovementCheckModule>().IsNear(World.Find(taker)!, pickup) || !Room.Get<HealthModule>().IsVisible(player))
        {
            // The client may show that the player has the item.
            if (!taken.ContainsKey(pickup))
                player.Send(new PickupItemStateChanged(PickupItemState.Listening, pickup.Id, 0));
            throw new RejectedException($"{pickup} is out of reach");
        }
        if (IsThereFor(player, pickup))
            Give(player, taker, ItemKinds.Of((AvatarItemType)pickup.GetSetting<int>("itemType")));
        taken.TryAdd(pickup, (Room.Time, player.Actor));
        Room.Broadcast(new PickupItemStateChanged(PickupItemState.Pickup, pickup.Id, player.Actor));
    }

    /// <summary>Checks what one of the player's objects holds, as reported by the client.</summary>
    /// <param name="holder">The player's avatar, or a vehicle with a weapon.</param>
    public void CheckHolds(Player player, WorldObjectNode holder, DataDictionary before, DataDictionary item)
    {
        int? type = item.GetValueOrDefault(HeldItem.Type) as int?, former = before.GetValueOrDefault(HeldItem.Type) as int?;
        bool isGiven = type != null && given.GetValueOrDefault(holder.Id)?.Remove((AvatarItemType)type) == true;
        // Players who take the same item again get new ammo.
        if (type == former && (HeldItem.ReadNumber(item, HeldItem.UpdateItemState) & HeldItem.ResetAmmo) == 0)
            return;
        if (former != null && type != former)
            laidDown[(player.Actor, (AvatarItemType)former)] = Room.Time;
        if (type == null)
            return;
        var kind = ItemKinds.Of((AvatarItemType)type);
        // The laser pointer is only for builders, and objects to deliver are only for their carriers.
        if (kind.Type == AvatarItemType.LaserPointer && holder.WorldObjectType != WorldObjectType.BuildModeAvatar
            || kind.Type == AvatarItemType.CollectTheItemCollectable && !Room.Get<DeliveryModule>().CheckHolds(player)
            || !kind.ComesByItself && !isGiven)
        {
            // The client already shows the item, for example if another player was faster. It has dropped any object to deliver.
            bool hasDropped = former == (int)AvatarItemType.CollectTheItemCollectable && !Room.Get<DeliveryModule>().Carries(player);
            var held = !hasDropped ? HashtableFunctions.DeepCopyHashTable(before) : SeatModule.IsVehicle(holder) ? [] : EmptyHand;
            held[HeldItem.UpdateItemState] = HeldItem.ReadNumber(held, HeldItem.UpdateItemState) & ~HeldItem.ResetAmmo;
            held[HeldItem.Rejected] = item;
            player.Send(new WorldObjectRunTimeDataUpdated(0, holder.Id, new() { [LiveValue.CurrentItem] = held }));
            throw new RejectedException($"The player hasn't received {kind.Type}");
        }
    }

    /// <summary>Called when a weapon of the player has hit. Returns whether it was loaded.</summary>
    public bool HasShot(Player player, Weapon weapon)
    {
        if (weapon.Magazine == 0 || Room.Server.SkipsCheatChecks || player.Avatar is not { } avatar
            || avatar.Data?.GetValueOrDefault(AvatarAttributeSettingType.AvatarSettings) is DataDictionary skills
                && skills.ContainsKey(AvatarAttributeSettingType.EndlessAmmo)
            // Vehicles are loaded again for each driver.
            || HoldersOf(player).Any(holder => holder != avatar && ItemOf(holder) == weapon.Type))
            return true;
        int left = loaded.GetValueOrDefault((player.Actor, weapon.Type));
        loaded[(player.Actor, weapon.Type)] = Math.Max(0, left - 1);
        return left > 0;
    }

    void Give(Player player, int taker, ItemKind kind)
    {
        if (kind.Effect is { } effect)
        {
            Room.Get<EffectModule>().Begin(player.Actor, effect.Begins);
            // Mutants can't be hurt, so their clients ignore hits that were already on their way.
            if (effect.Heals || effect.Begins == AvatarModifierPackageType.Mutant)
                Room.Get<HealthModule>().Heal(player);
            return;
        }
        // Players with a jetpack use their own hands.
        if (!World.Find(taker)!.RunTimeData.ContainsKey(LiveValue.CurrentItem))
            taker = player.Roles.activeSpawnRole;
        if (!given.TryGetValue(taker, out var all))
            given.Add(taker, all = []);
        all.Add(kind.Type);
        lost.Remove((player.Actor, kind.Type));
        if (kind is Weapon weapon)
            Load(player, weapon);
    }

    public void Load(Player player, Weapon weapon)
    {
        int full = (int)(weapon.Magazine * Room.Get<BoosterModule>().MaxOf(GameBoosterSettingType.Ammo) * weapon.MaxHits
            / (weapon.HasFuel ? weapon.Interval : 1));
        // Earlier shots may still hit.
        loaded[(player.Actor, weapon.Type)] = full + Math.Min(full, loaded.GetValueOrDefault((player.Actor, weapon.Type)));
    }

    static bool IsTool(AvatarItemType item) => ItemKinds.Of(item) is Weapon || item == AvatarItemType.CubeGun;

    /// <summary>The player's avatar, and the vehicle that it is in.</summary>
    IEnumerable<WorldObjectNode> HoldersOf(Player player)
    {
        if (player.Avatar is not { } avatar)
            yield break;
        yield return avatar;
        if (World.Find(avatar.GroupId) is { } vehicle && SeatModule.IsVehicle(vehicle))
            yield return vehicle;
    }

    static AvatarItemType? ItemOf(WorldObjectNode holder) =>
        holder.RunTimeData.GetValueOrDefault(LiveValue.CurrentItem) is DataDictionary held ? HeldItem.ReadType(held) : null;

    bool IsThereFor(Player player, WorldObjectNode pickup) =>
        !taken.TryGetValue(pickup, out var first) || first.Actor != player.Actor && Room.Time - first.Time < SameMoment;

    void Offer(WorldObjectNode pickup) => Room.Broadcast(new PickupItemStateChanged(PickupItemState.Listening, pickup.Id, 0));
}
