/*
 * Runs a whole game against a small island whose objects require the second tier, and checks the
 * tier page, the celebration window and the progress bar. xUnit creates the class anew for each
 * test, so each one starts its own game from the world that Game builds and ends it in Dispose.
 * The tests join first and wait until the game or its window stack is ready, because the pages are
 * looked up in the running scenes. Player data is mostly set directly through GamePassesManager,
 * without collecting crystals. Many tests end with TakeErrors, which also catches errors that no
 * other assertion would show.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.ProgressionScreens;

public sealed class TierPageTest : IDisposable
{
    /// <summary>
    /// Game is static, so it can be used in this initializer. It is handed over as a method, and
    /// the counts expected below depend on what it places.
    /// </summary>
    readonly RunningGame run = new(options => options.SampleWorld = Game);

    public void Dispose() => run.Dispose();

    [Fact]
    public void TierPage_ObjectsRequireTier_ListsThemByKindAndTeam()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        // Game places two levers for the red team and one without a team. They are one kind of
        // object, so only the team splits them into groups of 2 and 1.
        Assert.Equal([((QBTeam?)QBTeam.Red, 2), (QBTeam.None, 1)],
            TierItems.AccessOf(GamePassTier.Tier2).Select(kind => (kind.Team, kind.Things.Count)));
        // The loot is one gun spawner and one vehicle spawner, which are separate kinds with one
        // object each.
        Assert.Equal([1, 1], TierItems.LootOf(GamePassTier.Tier2).Select(kind => kind.Things.Count));
        Assert.Empty(TierItems.LootOf(GamePassTier.Tier1));

        GamePassesShop.Open(Scenes.FindFirst<NotificationController>()!, GamePassTier.Tier2);
        run.Frames(3);
        var buying = Scenes.FindFirst<GamePassesPurchaseButton>()!;
        // One card for access and one for loot make 2, and the experience has a card of its own.
        Assert.Equal((2, 1), (Scenes.FindFirst<GamePassesShop>()!.Object.GetAllBelow<TierUnlockedItemsRewardInfo>().Count,
            Scenes.FindFirst<GamePassesShop>()!.Object.GetAllBelow<GamePassesXpRewardInfo>().Count));
        // The second tier can't be bought yet, because the player doesn't have the first one.
        Assert.Equal((false, true), (buying.PurchaseButton.ActiveSelf, buying.DisabledPurchaseButton.ActiveSelf));
        // The player buys the first tier elsewhere, which includes its crystals.
        QBGameControllerBase.OperationRequests.Purchase(new(QBProductType.GamePassTier, new(Choice: (int)GamePassTier.Tier1)));
        // The page stays open during the purchase, so this also checks that it follows the new
        // tier without being opened again.
        run.Until(() => buying.PurchaseButton.ActiveSelf);
        Assert.Equal((false, "100"), (buying.DisabledPurchaseButton.ActiveSelf, buying.PriceText.Price.Value));
        // Bought crystals weren't collected, so progress bars don't animate them.
        TierUnlockedPopupController.Open(buying, GamePassTier.Tier1, wasPurchased: true, wasTempUnlocked: false);
        // One full segment counts as seen, although no bar has animated it.
        Assert.Equal(1, GameTierProgressBar.ShownProgress);
        // Cards can also count the objects that a tier unlocks.
        var celebration = Scenes.FindFirst<TierUnlockedPopupController>()!.Object.Copy().Get<TierUnlockedPopupController>()!;
        // Set on a copy and before Initialize, which writes the titles. The open window stays as
        // it is.
        celebration.CountsItems = true;
        celebration.Initialize(GamePassTier.Tier2, wasPurchased: false, wasTempUnlocked: false);
        // Loot is the gun and the vehicle (1 + 1), access the three levers (2 + 1).
        Assert.Equal(("x2 IN-GAME LOOT UNLOCKED!", "x3 IN-GAME ACCESS UNLOCKED!"),
            (celebration.LootCard.TitleText.Value, celebration.AccessCard.TitleText.Value));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Distant vehicles are inactive, and taken ones are gray. Neither applies to the preview on the page.</summary>
    [Fact]
    public void TierPage_VehicleInactiveOrTaken_ShowsItNormally()
    {
        run.Join();
        // The vehicle is the last kind of loot, after the gun.
        var spawner = (QBWorldObjectSpawnerVehicle)TierItems.LootOf(GamePassTier.Tier2)[^1].Things[0];
        // The search has to include inactive objects, since a distant vehicle would not be found
        // otherwise.
        var vehicle = spawner.SceneObject.GetBelow<VehicleVisualizationBase>(includeInactive: true)!;
        var body = vehicle.Object.GetBelow<MeshRenderer>(includeInactive: true)!;
        var gray = spawner.SceneObject.GetAllBelow<GreyOutObjectScript>(includeInactive: true).Find(part => part.PickupObject != null)!;
        // Brings about both states at once: gray as if taken, and inactive as if far away.
        gray.GreyOut();
        vehicle.Object.ActiveSelf = false;
        // Makes sure that the vehicle is gray beforehand. Otherwise the null expected below would
        // prove nothing.
        Assert.NotNull(body.OverrideMaterial);
        (bool, Material?) seen = default;
        // The state is recorded inside the callback, because ShowWhole changes the vehicle only
        // while that runs.
        spawner.ShowWhole(() => seen = (vehicle.Object.ActiveSelf, body.OverrideMaterial));
        Assert.Equal((true, null), seen);
        // Afterwards the vehicle in the world is inactive and gray again.
        Assert.Equal((false, gray.GrayMaterial), (vehicle.Object.ActiveSelf, body.OverrideMaterial));
    }

    [Fact]
    public void TierCelebration_RoundEndsWhileDead_ClosesAndStaysDue()
    {
        run.Join();
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        // Having the first tier with 10 crystals makes a celebration due that hasn't been shown
        // yet.
        GamePassesManager.UpdatePlayerPlanetData(new() { GamePassTier = GamePassTier.Tier1, ProgressionGamePoints = 10 });
        var step = Scenes.FindFirst<DeathUIController>()!.Object.GetBelow<TierUnlockedOnDeath>(includeInactive: true)!;
        bool goesOn = false;
        // TryShow returns true when it has something to show. The callback would continue with the
        // next step after death.
        Assert.True(step.TryShow(() => goesOn = true));
        run.Frames(3);
        Assert.NotNull(Scenes.FindFirst<TierUnlockedPopupController>());
        // Raises the event for the end of a round directly, while the celebration is open.
        QBGameControllerBase.Game.OnWinningConditionFulfilled.All!.Invoke(null);
        run.Frames(3);
        Assert.Null(Scenes.FindFirst<TierUnlockedPopupController>());
        // The window was closed by the round and not by the player, so the next step isn't started
        // and the celebration can still be shown later.
        Assert.Equal((false, true), (goesOn, TierUnlockedPopupController.IsDue));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void TierCelebration_PageOpenedAgain_IsNotRepeated()
    {
        run.Join();
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        GamePassesManager.UpdatePlayerPlanetData(new() { GamePassTier = GamePassTier.Tier2, ProgressionGamePoints = 20 });
        // The calls run from left to right. The first opens the page with the celebration, the
        // second only the page.
        Assert.Equal((2, 1), (Open(GamePassTier.Tier2), Open(GamePassTier.Tier1)));

        var bar = Scenes.FindFirst<GameTierProgressBar>()!;
        int gained = 0;
        bar.OnGain += amount => gained += amount;
        // A segment takes 10 crystals. From 5 to 15, the first one starts at 5 / 10 = 0.5 and ends
        // full, and the second ends at (15 - 10) / 10 = 0.5. The reported gains add up to 10.
        bar.ReplayGainEffect(5, 15);
        Assert.Equal((10, 0.5f, 1f, 0.5f), (gained, bar.Segments[0].Bar.Progress, bar.Segments[0].EndResultProgressBar.Progress,
            bar.Segments[1].EndResultProgressBar.Progress));
        Assert.Empty(run.TakeErrors());

        // Returns the number of windows that this opens.
        int Open(GamePassTier tier)
        {
            var stack = Scenes.FindFirst<UIStack>()!;
            GamePassesShop.Open(stack, tier);
            run.Frames(3);
            // The page itself counts as one window, and the celebration as the second.
            int opened = Scenes.FindFirst<TierUnlockedPopupController>() != null ? 2 : 1;
            // Closes both groups, so that a celebration left open can't be counted by the next
            // call.
            stack.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.Popup);
            run.Frames(2);
            return opened;
        }
    }

    /// <summary>Owners get no XP in their own games, and other players have a weekly limit.</summary>
    [Fact]
    public void TierExperience_GrantedByServer_IsMarkedAsReceived()
    {
        run.Join();
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        GamePassesManager.UpdatePlayerPlanetData(new() { GamePassTier = GamePassTier.Tier2, RewardedTiers = [GamePassTier.Tier1] });
        // Copies the card from the template of the page, so the page doesn't have to be opened.
        var card = Scenes.FindFirst<SharedWindows>()!.Windows.Select(window => window.Template.Get<GamePassesShop>()).OfType<GamePassesShop>()
            .First().XpRewardInfoTemplate.Copy().Get<GamePassesXpRewardInfo>()!;
        // The player has both tiers, but only the first is in RewardedTiers. Having a tier is not
        // enough to mark its experience as received.
        Assert.Equal((true, false), (IsReceived(GamePassTier.Tier1), IsReceived(GamePassTier.Tier2)));
        GamePassesManager.UpdatePlayerPlanetData(new() { EarnsExperience = false });
        // The card isn't initialized again, so it has to follow the change of the player data by
        // itself.
        Assert.Equal("Not in your own game", card.BonusAmount.Value);

        bool IsReceived(GamePassTier tier)
        {
            card.Initialize(tier);
            return card.Claimed.ActiveSelf;
        }
    }

    [Fact]
    public void RoundEnd_CrystalsCollected_AnimatesProgress()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Until(() => Scenes.FindFirst<GameTierProgressBarRoundEndController>() is not null);
        // The daily crystals arrive before this round.
        run.Until(() => GamePassesManager.PlayerPlanetData is { ProgressionGamePoints: > 0 });
        run.Settle();
        // Ends the round that is already running, so that the next one has a known start of 5
        // crystals.
        EndRound(milliseconds: 10_000);
        Have(5);
        BeginRound();
        run.Frames(3);
        Have(15);
        // The player has already seen the first tier being unlocked, in the menu or after dying.
        GameTierProgressBar.ShownProgress = TierProgressSegments.Of(12);
        var end = Scenes.FindFirst<GameTierProgressBarRoundEndController>()!;
        // The round brought 15 - 5 = 10 crystals, but 12 is already in the second segment. So the
        // first one has to be full from the start instead of replaying from 5.
        EndRound(milliseconds: 2500);
        run.Until(() => end.Panel.ActiveSelf);
        // The second segment heads for (15 - 10) / 10 = 0.5. Rounding to one decimal tolerates
        // that the animation has just begun.
        Assert.Equal((1f, 0f, 0.5f), (end.Bar.Segments[0].Bar.Progress, MathF.Round(end.Bar.Segments[1].Bar.Progress, 1),
            end.Bar.Segments[1].EndResultProgressBar.Progress));
        BeginRound();
        run.Until(() => !end.Panel.ActiveSelf);
        Assert.Empty(run.TakeErrors());

        static void BeginRound() => Change(QBGameStateType.Round, 60_000);

        // Reports the winner before the state changes, and both are needed to end a round here.
        static void EndRound(int milliseconds)
        {
            QBGameControllerBase.Game.OnWinningConditionFulfilled.All!.Invoke(null);
            Change(QBGameStateType.RoundEnded, milliseconds);
        }

        // Passes the state to the client's own listener, so the tests don't have to wait for the
        // server's rounds.
        static void Change(QBGameStateType state, int milliseconds) => QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(state,
            ServerTime.Milliseconds, milliseconds, fromSnapshot: false);

        // Sets both values alike, as for a player who hasn't lost any crystals.
        static void Have(int crystals) =>
            GamePassesManager.UpdatePlayerPlanetData(new() { HighScoreGamePoints = crystals, ProgressionGamePoints = crystals });
    }

    /// <summary>
    /// Builds the world for this class. A RequiredRank of 2 stands for GamePassTier.Tier2, and
    /// nothing here requires the first tier, so its lists are empty.
    /// </summary>
    static Server.World Game()
    {
        var world = SmallIsland.Create();
        // Out of reach of all players.
        for (int i = 0; i < 40; i++)
            world.Create(WorldObjectType.GamePoint, world.Root.Id, new(0, 500, 0));
        foreach (var team in (QBTeam[])[QBTeam.Red, QBTeam.Red, QBTeam.None])
            world.Create(WorldObjectType.UseLever, world.Root.Id, new(0, 40, 0),
                data: ObjectKinds.Of(WorldObjectType.UseLever).NewData(("RequiredRank", 2), ("team", (int)team)));
        world.Create(WorldObjectType.PickupItemSpawner, world.Root.Id, new(0, 50, 0),
            data: new() { { "itemType", (int)AvatarItemType.CenterGun }, { "variantId", 0 }, { "RequiredRank", 2 } });
        var spawner = ObjectKinds.Of(WorldObjectType.WorldObjectSpawnerVehicle);
        // The vehicle is created with its parts, since a test needs its renderer. The rank is then
        // set on the spawner itself.
        world.CreateWithParts(spawner, world.Root.Id, new(0, 60, 0), part => ItemModels.Of(world, part)).Data!["RequiredRank"] = 2;
        return world;
    }
}
