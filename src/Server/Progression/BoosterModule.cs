using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Sells boosters, which improve something for players for a while, at a price that the owner has set. A booster lasts for one life, or
/// longer if the player keeps it on death. Players who lose the connection keep it, too, if they return soon.
/// </summary>
sealed class BoosterModule(Room room) : RoomModule(room)
{
    /// <summary>In ms. The server can stop at any moment, and players who return soon keep their boosters.</summary>
    const int SaveInterval = 60_000;

    WorldObjectNode options = null!;
    Dictionary<string, float>? offered;

    /// <summary>The bought boosters that each player has now.</summary>
    readonly Dictionary<Player, HashSet<string>> held = [];

    int lastSave = room.Time;

    ProgressStore Store => Room.Server.Get<ProgressStore>();

    GameBoosterSettingsManager Settings => new(options.Data!);

    public override void Register(OperationTable operations)
    {
        options = World.FindOrCreate(WorldObjectType.GameOptionsDataObject);
        Room.Get<PurchaseModule>().Sell(QBProductType.GameBooster, Offer);
        operations.On<LoseBoosters>(Permission.Present, Lose, new(1, 20));
    }

    public override void AddToSetup(Player joiner, ModeSetup setup)
    {
        if (setup is not PlayModeSetup play)
            return;
        play.Boosters = [.. Store.Find(joiner.Profile, Room.Record).Boosters.Where(booster => booster.Value > DateTime.UtcNow)
            .Select(booster => booster.Key)];
        held[joiner] = [.. play.Boosters];
        // The player may have paid for boosters that are no longer offered.
        foreach (string booster in play.Boosters)
            if (MaxOf(booster) == 1 && Settings.Find(booster) is { } former)
                offered![booster] = TimesOf(former);
    }

    public override void OnLeaving(Player player)
    {
        if (held.Remove(player, out var kept))
            Prolong(player, kept);
    }

    public override void Update()
    {
        if (Room.Time - lastSave < SaveInterval)
            return;
        lastSave = Room.Time;
        foreach (var (player, boosters) in held)
            Prolong(player, boosters);
    }

    /// <summary>The time to return with the boosters begins again, because they don't end while the player lives.</summary>
    void Prolong(Player player, HashSet<string> boosters)
    {
        if (boosters.Count > 0)
            Store.Change(player.Profile, Room.Record, progress =>
            {
                // The player may have died in another window.
                foreach (string booster in boosters.Where(progress.Boosters.ContainsKey))
                    progress.Boosters[booster] = DateTime.UtcNow.AddSeconds(GameBoosterPrototypeSettingsManager.DefaultValTimeSeconds);
            });
    }

    /// <summary>
    /// The maximum factor of a booster. Boosters without a strength double the value. The factor applies to everybody, because only the
    /// clients know who got a booster for an ad. It doesn't change during play, but builders can try out what they have just set, and
    /// continue with it after they no longer offer it.
    /// </summary>
    public float MaxOf(string booster)
    {
        if (Room.Mode != QBGameMode.Play)
            return TimesOf(Settings.Find(booster)!);
        offered ??= Settings.ActiveSettingsList.ToDictionary(setting => setting.Key, TimesOf);
        return offered.GetValueOrDefault(booster, 1);
    }

    static float TimesOf(GameBoosterSettingWithGoldSetting booster) => booster.Strength > 0 ? 1 + booster.Strength / 100 : 2;

    void Lose(Player sender, LoseBoosters request)
    {
        string[] kept = request.Kept ?? [];
        held.GetValueOrDefault(sender)?.IntersectWith(kept);
        if (!sender.Profile.IsGuest && Store.Find(sender.Profile, Room.Record).Boosters.Keys.Except(kept).ToArray() is { Length: > 0 } lost)
            Store.Change(sender.Profile, Room.Record, progress => Array.ForEach(lost, booster => progress.Boosters.Remove(booster)));
    }

    Offer Offer(Player buyer, Product request)
    {
        var booster = Room.Mode != QBGameMode.Play
            ? null
            : Settings.ActiveSettingsList.Find(offered => offered.Key.Equals(request.Choice));
        if (booster == null)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold);
        // The response may not have reached the player the first time, or they are buying it in a second window.
        bool isPaid = Store.Find(buyer.Profile, Room.Record).Boosters.GetValueOrDefault(booster.Key) > DateTime.UtcNow;
        return new($"{booster.Key} in {Room.Record.Id}", isPaid ? 0 : booster.GoldPrice.NumericValue, () =>
        {
            if (!isPaid)
                Store.Change(buyer.Profile, Room.Record,
                    progress => progress.Boosters[booster.Key] = DateTime.UtcNow.AddSeconds(booster.BoostTime.NumericValue));
            return null;
        }, () => held[buyer].Add(booster.Key), Room.Get<EarningsModule>().Game((report, shares) =>
            report.AddGameBoosterGoldRevenue(shares.OfRegular, shares.OfMember, booster.Key, shares.Makers)));
    }
}

public sealed partial class ProgressRecord
{
    /// <summary>The boosters that the player has bought, and until when they can return with them, in UTC.</summary>
    public Dictionary<string, DateTime> Boosters { get; set; } = [];
}
