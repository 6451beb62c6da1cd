using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Tracks the progress of players in this game: the crystals that they collect, and the tiers that they reach, buy, try for a while, or
/// test as builders.
/// </summary>
sealed class TierModule(Room room) : RoomModule(room)
{
    /// <summary>In ms. Builders see the effect of new crystals within a second.</summary>
    const int CheckInterval = 1000;

    const int MaxGamePoints = 1_000_000;

    // All other players are notified of each change.
    static readonly RateLimit rate = new(2, 20);

    /// <summary>
    /// The progress that clients were last sent. Builders make no progress in the game that they build, and choose their tiers freely.
    /// </summary>
    readonly Dictionary<Player, PlayerPlanetData> known = [];

    /// <summary>The object with the owner's settings for tiers.</summary>
    WorldObjectNode settings = null!;

    PlayerTierStateCalculator thresholds = new();
    int gamePoints = -1;
    int lastCheck = room.Time - CheckInterval;

    bool IsGame => Room.Mode == QBGameMode.Play;

    ProgressStore Store => Room.Server.Get<ProgressStore>();

    public override void Register(OperationTable operations)
    {
        settings = World.FindOrCreate(WorldObjectType.GamePassProgressionDataObject);
        if (!TierRewards.AreGood(settings.Data!))
            World.SetData(settings, settings.Kind.NewData());
        Look();
        Room.Get<PurchaseModule>().Sell(QBProductType.GamePassTier, OfferTier);
        operations.On<SetGamePassTier>(Permission.Build, SetTier, rate);
        operations.On<TogglePreviewTier>(Permission.Present, TogglePreview, rate);
        // The client itself remembers what the player has seen.
        operations.On<SetGamePassTierToSeen>(Permission.Present, static (_, _) => { });
        operations.On<ClaimGamePointWelcomeReward>(Permission.Present, Welcome, rate);
        operations.On<ResetPlayerPlanetData>(Permission.Administrate, (sender, _) =>
        {
            Change(sender, progress => progress.Game = new());
            SendProgress(sender);
        }, new(1, 20));
    }

    public override void SendLists(Player joiner)
    {
        if (Room.Mode == QBGameMode.CharacterEditor)
            return;
        // If the disk is full, the player gets these at a later visit.
        Room.TrySave(() =>
        {
            // The player may have collected enough before there were tiers.
            var progress = ProgressOf(joiner);
            if (thresholds.GetUnlockedTier(progress.ProgressionGamePoints, progress.GamePassTier) != progress.GamePassTier)
                Change(joiner, _ => { });
            // Rewards that exceeded last week's limit.
            Reward(joiner, progress.GamePassTier);
        });
        joiner.Send(new GamePassProgressionSent(new() { PlayerPlanetData = Read(joiner), PlayerTierStateCalculator = thresholds }));
    }

    public override void AddToUserRecord(Player other, PlayerRecord record) => record.PlanetData = WhatOthersKnow(other);

    public override void OnLeaving(Player player) => known.Remove(player);

    public override void Update()
    {
        if (Room.Time - lastCheck < CheckInterval)
            return;
        lastCheck = Room.Time;
        if (Room.Mode != QBGameMode.Edit || !Look())
            return;
        Room.Broadcast(new PlayerTierStateCalculatorChanged(thresholds));
        foreach (var player in Room.Players.Where(player => player.IsPresent))
            SendProgress(player);
    }

    /// <summary>The player's progress, as far as their client knows it.</summary>
    public PlayerPlanetData ProgressOf(Player player) => known.GetValueOrDefault(player) ?? Read(player);

    /// <summary>Called when the player has collected or achieved something.</summary>
    public void Give(Player player, int points)
    {
        if (player.Profile.IsGuest || !IsGame)
            return;
        Change(player, progress =>
        {
            progress.Game.HighScoreGamePoints += points;
            progress.Game.ProgressionGamePoints += points;
        });
        Room.Server.AfterCommit(() => SendProgressEverywhere(player));
    }

    /// <summary>Changes the player's saved progress, with the tier and the rewards that follow from it.</summary>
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
        // Owners could otherwise create gold for themselves.
        if (!IsGame || player.Profile.IsGuest || Room.Record.IsGameOf(player.Profile) || reached == GamePassTier.Tier0)
            return;
        for (var tier = GamePassTier.Tier1; tier <= reached; tier++)
            Room.Get<RewardModule>().Give(player, XPRewardType.TierUnlockedReward, TierRewards.Of(settings.Data!)[tier], ReasonOf(tier));
    }

    string ReasonOf(GamePassTier tier) => $"{tier} in {Room.Record.Id}";

    PlayerPlanetData Read(Player player)
    {
        var before = known.GetValueOrDefault(player);
        var progress = IsGame ? Store.Find(player.Profile, Room.Record).Game : before ?? new();
        progress.PreviewGamePassTier = before?.PreviewGamePassTier > progress.GamePassTier
            ? before.PreviewGamePassTier
            : GamePassTier.Tier0;
        progress.EarnsExperience = !Room.Record.IsGameOf(player.Profile);
        progress.RewardedTiers = [.. Enum.GetValues<GamePassTier>().Where(tier => IsGame && tier <= progress.GamePassTier
            && Room.Server.Get<RewardStore>().Has(player.Profile, ReasonOf(tier)))];
        // With more crystals, the player may have passed others.
        progress.Rank = before?.HighScoreGamePoints == progress.HighScoreGamePoints
            ? before.Rank
            : Room.Get<HighScoreModule>().RankOf(player);
        return known[player] = progress;
    }

    void SendProgress(Player player)
    {
        player.Send(new PlayerPlanetDataChanged(Read(player)));
        Room.BroadcastExcept(player, new PlayerPlanetDataRemoteChanged(WhatOthersKnow(player), player.Actor));
    }

    /// <summary>The player may be in this game twice.</summary>
    void SendProgressEverywhere(Player player)
    {
        SendProgress(player);
        int world = Room.Record.Id;
        Room.Server.Players.PostTo(player.Profile.Id, other =>
        {
            if (other != player && other.Room.Record.Id == world)
                other.Room.Get<TierModule>().SendProgress(other);
        });
    }

    PlayerPlanetDataRemote WhatOthersKnow(Player player) => new(ProgressOf(player).HighScoreGamePoints, ProgressOf(player).GamePassTier);

    void SetTier(Player sender, SetGamePassTier request)
    {
        if (!Enum.IsDefined(request.Tier))
            throw new RejectedException($"No tier {request.Tier}");
        (ProgressOf(sender).GamePassTier, ProgressOf(sender).PreviewGamePassTier) = (request.Tier, GamePassTier.Tier0);
        SendProgress(sender);
    }

    void TogglePreview(Player sender, TogglePreviewTier request)
    {
        var progress = ProgressOf(sender);
        progress.PreviewGamePassTier = progress.PreviewGamePassTier > progress.GamePassTier || progress.GamePassTier == GamePassTier.Tier3
            ? GamePassTier.Tier0 : progress.GamePassTier + 1;
        // Even if nothing has changed, because the client waits for it.
        SendProgress(sender);
    }

    /// <summary>Gives some points for returning, once a day.</summary>
    void Welcome(Player sender, ClaimGamePointWelcomeReward request)
    {
        if (!IsGame || sender.Profile.IsGuest || thresholds.WelcomeReward == 0)
            throw new RejectedException("No welcome reward is available here");
        Change(sender, progress =>
        {
            var claims = progress.Game.PlayerPlanetMetaData;
            if (claims.DailyWelcomeRewardClaimedToday())
                throw new RejectedException("Already claimed today");
            (claims.WelcomeRewardClaimed, claims.LastDailyWelcomeRewardClaim) = (true, DateTime.UtcNow);
            progress.Game.HighScoreGamePoints += thresholds.WelcomeReward;
            progress.Game.ProgressionGamePoints += thresholds.WelcomeReward;
        });
        SendProgressEverywhere(sender);
    }

    Offer OfferTier(Player buyer, Product request)
    {
        if (!IsGame || request.Choice is not int number || number is < (int)GamePassTier.Tier1 or > (int)GamePassTier.Tier3)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold);
        var tier = (GamePassTier)number;
        // The player may have made progress in another window meanwhile.
        var progress = Store.Find(buyer.Profile, Room.Record).Game;
        var state = thresholds.GetTierPricingState(progress.ProgressionGamePoints, progress.GamePassTier)[tier];
        if (state.TierLockState != TierLockState.PurchaseUnlock)
            throw new PurchaseRejectedException(state.TierLockState == TierLockState.Unlocked
                ? QBPurchaseReturnCode.AlreadyPurchased
                : QBPurchaseReturnCode.ProductSubtypeNotSold);
        return new($"{tier} in {Room.Record.Id}", state.RemainingGoldPriceRequired, () =>
        {
            Change(buyer, change => change.Game.UpdateWithPurchase(state.RemainingGamePointRequired, tier));
            return null;
        }, () => SendProgressEverywhere(buyer),
            Room.Get<EarningsModule>().Game((report, shares) =>
                report.AddTierGoldRevenue(shares.OfRegular, shares.OfMember, tier, shares.Makers)));
    }

    /// <summary>Computes what tiers require from the points in the world. Returns false if they are unchanged.</summary>
    bool Look()
    {
        int before = gamePoints;
        gamePoints = (int)Math.Min(World.Objects.Sum(thing => (long)ModeObjects.GamePointsOf(thing)), MaxGamePoints);
        if (gamePoints == before)
            return false;
        thresholds = Thresholds.Of(gamePoints);
        SetEnabled(gamePoints > 0);
        return true;
    }

    /// <summary>Tiers are switched on when there is something to collect.</summary>
    void SetEnabled(bool isEnabled)
    {
        const string Key = GamePassProgressionDataObjectShared.EnabledKey;
        if (isEnabled.Equals(settings.Data!.GetValueOrDefault(Key)))
            return;
        var data = HashtableFunctions.DeepCopyHashTable(settings.Data!);
        data[Key] = isEnabled;
        World.SetData(settings, data);
        Room.Broadcast(new WorldObjectDataChanged(settings.Id, new() { [Key] = isEnabled }));
    }
}
