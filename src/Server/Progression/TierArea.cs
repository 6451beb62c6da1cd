using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// How far players come in this game: the points that they collect, and the tiers that they reach, buy, try for a while, or test as
/// builders.
/// </summary>
sealed class TierArea(Room room) : Area(room)
{
    // Builders see within a second what their crystals are good for.
    const int LookInterval = 1000;

    const int MostGamePoints = 1_000_000;

    // All others hear of each change.
    static readonly Rate rate = new(2, 20);

    /// <summary>
    /// As each was told last. Builders have come nowhere in a game that isn't one yet; they set their tiers as they like.
    /// </summary>
    readonly Dictionary<Player, PlayerPlanetData> known = [];

    /// <summary>What the owner has set about tiers.</summary>
    WorldObjectNode settings = null!;

    PlayerTierStateCalculator thresholds = new();
    int gamePoints = -1;
    int lookedAt = room.Time - LookInterval;

    bool IsGame => Room.Mode == QBGameMode.Play;

    ProgressStore Store => Room.Server.Get<ProgressStore>();

    public override void Register(OperationTable operations)
    {
        settings = World.FindOrCreate(WorldObjectType.GamePassProgressionDataObject);
        if (!TierRewards.AreGood(settings.Data!))
            World.SetData(settings, settings.Kind.NewData());
        Look();
        Room.Get<PurchaseArea>().Sell(QBProductType.GamePassTier, OfferTier);
        operations.On<SetGamePassTier>(Right.Build, SetTier, rate);
        operations.On<TogglePreviewTier>(Right.Present, TogglePreview, rate);
        // What he has seen his client remembers.
        operations.On<SetGamePassTierToSeen>(Right.Present, static (_, _) => { });
        operations.On<ClaimGamePointWelcomeReward>(Right.Present, Welcome, rate);
        operations.On<ResetPlayerPlanetData>(Right.Administrate, (sender, _) =>
        {
            Change(sender, progress => progress.Game = new());
            Tell(sender);
        }, new(1, 20));
    }

    public override void SendLists(Player joiner)
    {
        if (Room.Mode == QBGameMode.CharacterEditor)
            return;
        // He may have collected enough before there were tiers.
        var progress = ProgressOf(joiner);
        if (thresholds.GetUnlockedTier(progress.ProgressionGamePoints, progress.GamePassTier) != progress.GamePassTier)
            Change(joiner, _ => { });
        // What didn't fit into the last week.
        Reward(joiner, progress.GamePassTier);
        joiner.Send(new GamePassProgressionTold(new() { PlayerPlanetData = Read(joiner), PlayerTierStateCalculator = thresholds }));
    }

    public override void AddToUserRecord(Player other, PlayerRecord record) => record.PlanetData = WhatOthersKnow(other);

    public override void OnLeaving(Player player) => known.Remove(player);

    public override void Update()
    {
        if (Room.Time - lookedAt < LookInterval)
            return;
        lookedAt = Room.Time;
        if (Room.Mode != QBGameMode.Edit || !Look())
            return;
        Room.ToAll(new PlayerTierStateCalculatorChanged(thresholds));
        foreach (var player in Room.Players.Where(player => player.IsPresent))
            Tell(player);
    }

    /// <summary>How far the player has come, as he may know it.</summary>
    public PlayerPlanetData ProgressOf(Player player) => known.GetValueOrDefault(player) ?? Read(player);

    /// <summary>The player has collected or achieved something.</summary>
    public void Give(Player player, int points)
    {
        if (player.Profile.IsGuest || !IsGame)
            return;
        Change(player, progress =>
        {
            progress.Game.HighScoreGamePoints += points;
            progress.Game.ProgressionGamePoints += points;
        });
        Room.Server.Afterwards(() => TellEverywhere(player));
    }

    /// <summary>Changes for good how far he has come, with all that follows from it.</summary>
    void Change(Player player, Action<ProgressRecord> change) => Store.Change(player.Profile, Room.Record, progress =>
    {
        var before = progress.Game.GamePassTier;
        change(progress);
        progress.Game.GamePassTier = thresholds.GetUnlockedTier(progress.Game.ProgressionGamePoints, progress.Game.GamePassTier);
        if (progress.Game.GamePassTier > before)
            Reward(player, progress.Game.GamePassTier);
    });

    /// <summary>Grants the XP of all tiers up to this one that the player hasn't received yet.</summary>
    void Reward(Player player, GamePassTier reached)
    {
        // Whoever makes a game would print his own gold.
        if (!IsGame || player.Profile.IsGuest || player.Profile.Id == Room.Record.Owner || reached == GamePassTier.Tier0)
            return;
        for (var tier = GamePassTier.Tier1; tier <= reached; tier++)
            Room.Get<RewardArea>().Give(player, XPRewardType.TierUnlockedReward, TierRewards.Of(settings.Data!)[tier], ReasonOf(tier));
    }

    string ReasonOf(GamePassTier tier) => $"{tier} in {Room.Record.Id}";

    PlayerPlanetData Read(Player player)
    {
        var before = known.GetValueOrDefault(player);
        var progress = IsGame ? Store.Find(player.Profile, Room.Record).Game : before ?? new();
        progress.PreviewGamePassTier = before?.PreviewGamePassTier > progress.GamePassTier
            ? before.PreviewGamePassTier
            : GamePassTier.Tier0;
        progress.EarnsExperience = player.Profile.Id != Room.Record.Owner;
        progress.RewardedTiers = [.. Enum.GetValues<GamePassTier>().Where(tier => IsGame && tier <= progress.GamePassTier
            && Room.Server.Get<RewardStore>().Has(player.Profile, ReasonOf(tier)))];
        // With more crystals he may have left others behind him.
        progress.Rank = before?.HighScoreGamePoints == progress.HighScoreGamePoints
            ? before.Rank
            : Room.Get<HighScoreArea>().RankOf(player);
        return known[player] = progress;
    }

    void Tell(Player player)
    {
        player.Send(new PlayerPlanetDataChanged(Read(player)));
        Room.ToOthers(player, new PlayerPlanetDataRemoteChanged(WhatOthersKnow(player), player.Actor));
    }

    /// <summary>He may have come into the game twice.</summary>
    void TellEverywhere(Player player)
    {
        Tell(player);
        int world = Room.Record.Id;
        Room.Server.Players.Reach(player.Profile.Id, other =>
        {
            if (other != player && other.Room.Record.Id == world)
                other.Room.Get<TierArea>().Tell(other);
        });
    }

    PlayerPlanetDataRemote WhatOthersKnow(Player player) => new(ProgressOf(player).HighScoreGamePoints, ProgressOf(player).GamePassTier);

    void SetTier(Player sender, SetGamePassTier wish)
    {
        if (!Enum.IsDefined(wish.Tier))
            throw new Refusal($"No tier {wish.Tier}");
        (ProgressOf(sender).GamePassTier, ProgressOf(sender).PreviewGamePassTier) = (wish.Tier, GamePassTier.Tier0);
        Tell(sender);
    }

    void TogglePreview(Player sender, TogglePreviewTier wish)
    {
        var progress = ProgressOf(sender);
        progress.PreviewGamePassTier = progress.PreviewGamePassTier > progress.GamePassTier || progress.GamePassTier == GamePassTier.Tier3
            ? GamePassTier.Tier0 : progress.GamePassTier + 1;
        // Also where nothing has changed: he waits for it.
        Tell(sender);
    }

    /// <summary>Some points for coming back, once a day.</summary>
    void Welcome(Player sender, ClaimGamePointWelcomeReward wish)
    {
        if (!IsGame || sender.Profile.IsGuest || thresholds.WelcomeReward == 0)
            throw new Refusal("Nobody is welcomed here");
        Change(sender, progress =>
        {
            var claims = progress.Game.PlayerPlanetMetaData;
            if (claims.DailyWelcomeRewardClaimedToday())
                throw new Refusal("Has it already");
            (claims.WelcomeRewardClaimed, claims.LastDailyWelcomeRewardClaim) = (true, DateTime.UtcNow);
            progress.Game.HighScoreGamePoints += thresholds.WelcomeReward;
            progress.Game.ProgressionGamePoints += thresholds.WelcomeReward;
        });
        TellEverywhere(sender);
    }

    Offer OfferTier(Player buyer, Product wish)
    {
        if (!IsGame || wish.Choice is not int number || number is < (int)GamePassTier.Tier1 or > (int)GamePassTier.Tier3)
            throw new PurchaseRefusal(QBPurchaseReturnCode.ProductSubtypeNotSold);
        var tier = (GamePassTier)number;
        // He may have come further in another window meanwhile.
        var progress = Store.Find(buyer.Profile, Room.Record).Game;
        var state = thresholds.GetTierPricingState(progress.ProgressionGamePoints, progress.GamePassTier)[tier];
        if (state.TierLockState != TierLockState.PurchaseUnlock)
            throw new PurchaseRefusal(state.TierLockState == TierLockState.Unlocked
                ? QBPurchaseReturnCode.AlreadyPurchased
                : QBPurchaseReturnCode.ProductSubtypeNotSold);
        return new($"{tier} in {Room.Record.Id}", state.RemainingGoldPriceRequired, () =>
        {
            Change(buyer, change => change.Game.UpdateWithPurchase(state.RemainingGamePointRequired, tier));
            return null;
        }, () => TellEverywhere(buyer),
            Room.Get<EarningsArea>().Game((report, shares) =>
                report.AddTierGoldRevenue(shares.OfRegular, shares.OfMember, tier, shares.Makers)));
    }

    /// <summary>What there is to collect decides what tiers take. False when it is still the same.</summary>
    bool Look()
    {
        int before = gamePoints;
        gamePoints = (int)Math.Min(World.Objects.Sum(thing => (long)ModeObjects.GamePointsOf(thing)), MostGamePoints);
        if (gamePoints == before)
            return false;
        thresholds = Thresholds.Of(gamePoints);
        SetEnabled(gamePoints > 0);
        return true;
    }

    /// <summary>Owners switch tiers on by giving their players something to collect.</summary>
    void SetEnabled(bool isEnabled)
    {
        const string Key = GamePassProgressionDataObjectShared.EnabledKey;
        if (isEnabled.Equals(settings.Data!.GetValueOrDefault(Key)))
            return;
        var data = HashtableFunctions.DeepCopyHashTable(settings.Data!);
        data[Key] = isEnabled;
        World.SetData(settings, data);
        Room.ToAll(new WorldObjectDataChanged(settings.Id, new() { [Key] = isEnabled }));
    }
}
