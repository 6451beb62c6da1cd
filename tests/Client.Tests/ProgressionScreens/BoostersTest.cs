/*
 * Checks how boosters are activated by an ad or a purchase, survive death and later sessions, and
 * follow the owner's changes in open menus. Each test joins a running game whose world offers the
 * Speed booster, drives the windows or sends requests directly, and then waits with run.Until or
 * run.Settle for the outcome. Where the order of messages matters, the room is paused while the
 * client goes on, so that results arrive only after the paused block. Errors collected on the way
 * make a test fail at its end.
 */
using Pavuro.Client.Ads;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.ProgressionScreens;

public sealed class BoostersTest : IDisposable
{
    readonly RunningGame run = new(options => (options.SampleWorld, options.ShowsAds) = (Game, true));

    public void Dispose() => run.Dispose();

    [Fact]
    public void Booster_AdWatched_IsActivated()
    {
        run.Join();
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        // The fake network isn't ready at first, so the first attempt must end in a notification
        // and not in an ad.
        var network = new Network();
        ((AdManager)QBGameControllerBase.AdManager!).Network = network;
        Scenes.FindFirst<SharedWindows>()!.Open<BoostWindow>();
        run.Frames(3);
        var offer = Scenes.FindFirst<BoostWindow>()!.Object.GetBelow<BoostMenuItem>()!;
        Assert.True(offer.WatchAdButton.ActiveSelf && offer.BuyButton.ActiveSelf);

        offer.WatchAd();
        run.Until(() => Scenes.FindFirst<NotificationPopup>() != null);
        Assert.Equal(0, network.Shown);
        Scenes.FindFirst<NotificationPopup>()!.FindAbove<IUIStack>()!.Pop();

        network.IsThere = true;
        offer.WatchAd();
        run.Until(() => QBGameControllerBase.LocalPlayer.BoostController.IsBoostActive(BoostType.MovementSpeedFloatMultiplier));
        // Only the second attempt reached the network, and the ways to get the booster are hidden
        // while it is active.
        Assert.Equal((1, false), (network.Shown, offer.Ways.ActiveSelf));

        // The session can end during the ad.
        QBGameControllerBase.LocalPlayer.BoostController.RemoveAllBoosts();
        // Show now counts the ad but never reports its end, so the next Join happens while the
        // offer still waits for a result.
        network.Answers = false;
        offer.WatchAd();
        run.Frames(5);
        run.Join();
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The player stopped waiting for the first purchase. It arrives while they are reading the price again.</summary>
    [Fact]
    public void Booster_ArrivesBeforeSecondPurchase_IsPaidOnce()
    {
        run.Join();
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        Scenes.FindFirst<SharedWindows>()!.Open<BoostWindow>();
        run.Frames(3);
        var offer = Scenes.FindFirst<BoostWindow>()!.Object.GetBelow<BoostMenuItem>()!;
        PurchaseWindow question;
        // While the room is paused, the first purchase stays unanswered. That leaves time to give
        // up waiting and to open the question a second time.
        using (run.PauseRoom())
        {
            Ask();
            // The condition itself accepts, and does so again on each check until the waiting
            // popup appears.
            run.Until(() =>
            {
                question.Accept();
                return Scenes.FindFirst<PleaseWaitPopup>() is not null;
            });
            var wait = Scenes.FindFirst<PleaseWaitPopup>()!;
            // Without a delay, the button for leaving can be used as soon as the popup allows it.
            wait.CancelDelay = 0;
            run.Until(() => wait.LeaveButton.IsInteractable);
            wait.LeaveButton.Click();
            // Ask takes the first purchase popup it finds, so the old one must be gone before it
            // is called again.
            run.Until(() => question.IsDestroyed);
            Ask();
        }
        run.Until(() => QBGameControllerBase.LocalPlayer.BoostController.IsBoostActive(BoostType.MovementSpeedFloatMultiplier));
        // The booster is active by now, so accepting the second question must give a reason for
        // the refusal instead of buying again.
        run.Until(() =>
        {
            question.Accept();
            return question.Reason.Value == "You have it already.";
        });
        run.Settle();
        // One payment leaves 490 gold. A second one would have lowered it further.
        Assert.Equal(490, QBGameControllerBase.LocalPlayer.UserProfileData.Gold);
        Assert.Empty(run.TakeErrors());

        void Ask()
        {
            offer.Buy();
            question = Scenes.FindFirst<BoostPurchasePopup>()!.Window;
        }
    }

    /// <summary>The server forgot it together with the boosters that ended, so players lost it with the connection.</summary>
    [Fact]
    public void Booster_ArrivesAfterDeath_IsKept()
    {
        run.Join();
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var boosts = QBGameControllerBase.LocalPlayer.BoostController;
        // This booster is there to be lost: once the list of active boosters is empty, the death
        // has taken effect on the client.
        boosts.ActivateBoost(BoostType.JumpPowerFloatMultiplier);
        run.Frames(3);
        using (run.PauseRoom())
        {
            // Both requests are sent while the room is paused, the purchase first, so its result
            // can't reach the client before the death.
            QBGameControllerBase.OperationRequests.Purchase(new(QBProductType.GameBooster, new(Choice: "Speed")));
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
            run.Until(() => boosts.GetActiveBoosts().Count == 0);
        }
        run.Settle();
        // Joining again shows what the server has kept, not just what the client remembers. The
        // jump booster ended with the death and must not come back.
        run.Join();
        Assert.Equal([BoostType.MovementSpeedFloatMultiplier],
            QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts().Select(boost => boost.Type));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// The owner sets the booster to 50%, the player "Two" buys it, and the owner then stops
    /// offering it. Neither the buyer's booster nor the owner's setting may change through that.
    /// </summary>
    [Fact]
    public void Booster_NoLongerOffered_KeepsItsSettings()
    {
        run.Join(mode: QBGameMode.Edit);
        var (options, speed) = (QBGameOptionDataObject.Present!, QBGameOptionDataObject.Present!.FindBooster("Speed")!);
        ((PavuroSettingNumericBase<int>)speed.Setting).NumericValue = 50;
        options.UpdateSetting(speed);
        options.Submit();
        Publish();
        run.Join("Two");
        QBGameControllerBase.OperationRequests.Purchase(new(QBProductType.GameBooster, new(Choice: "Speed")));
        run.Until(() => QBGameControllerBase.LocalPlayer.UserProfileData.Gold == 490);

        run.Join(mode: QBGameMode.Edit);
        ShowSpeed().Offered.Value = false;
        Publish();
        // Players who have bought the booster still have it, and the server accepts their higher speed.
        run.Join("Two");
        Assert.Equal("+50% Speed", Assert.Single(QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts()).Description);
        // The limit is a factor: 50% more speed is 1 + 0.5 = 1.5. If it fell back to 1, the server
        // would no longer allow the speed that the player paid for.
        Assert.Equal(1.5f, run.AskRoom(room => room.Get<BoosterModule>().MaxOf("Speed")));
        run.Join(mode: QBGameMode.Edit);
        Assert.Equal((false, "+50% Speed"), (ShowSpeed().Offered.Value, ShowSpeed().Description.Value));
        Assert.Empty(run.TakeErrors());

        // Opens the menu anew on each call, so the values come from the current options and not
        // from an item of an earlier session.
        BoostEditMenuItem ShowSpeed()
        {
            Scenes.FindFirst<SharedWindows>()!.Open<BoostEditMenu>();
            run.Frames(3);
            return Scenes.FindFirst<BoostEditMenu>()!.Object.GetAllBelow<BoostEditMenuItem>()
                .First(item => item.Type == BoostType.MovementSpeedFloatMultiplier);
        }

        // Settles first, so that the changes just made have reached the room before it publishes.
        // AskRoom needs a result, hence the true that nobody reads.
        void Publish()
        {
            run.Settle();
            run.AskRoom(room =>
            {
                room.Publish(static () => { });
                return true;
            });
        }
    }

    /// <summary>The owner changes boosters and rules in another window, while this one shows them.</summary>
    [Fact]
    public void Options_ChangedInAnotherWindow_AreShownInOpenMenus()
    {
        run.Join(mode: QBGameMode.Edit);
        run.Until(() => Scenes.FindFirst<UIStack>() is { StackReady: true });
        var (windows, requests, options) =
            (Scenes.FindFirst<SharedWindows>()!, QBGameControllerBase.OperationRequests, QBGameOptionDataObject.Present!);
        windows.Open<GameSetupMenu>();
        run.Frames(3);
        var setup = Scenes.FindFirst<GameSetupMenu>()!;
        windows.Open<BoostEditMenu>();
        run.Frames(3);
        var item = Scenes.FindFirst<BoostEditMenu>()!.Object.GetAllBelow<BoostEditMenuItem>()
            .First(item => item.Type == BoostType.MovementSpeedFloatMultiplier);
        // The four values are: revival allowed, the hint about missing boosters shown, Speed
        // offered, and its description.
        Assert.Equal((true, false, true, "+10% Speed"), Shown());
        var revival = options.GameOptionSettingsManager.GetOptions.OfType<PavuroSettingBoolBase>()
            .First(option => option.Key == GameOptionSettingType.AllowRevive);
        revival.ValueBool = false;
        // The request goes around both menus, so they can only show the new value by following the
        // options themselves.
        requests.UpdateWorldObjectDataPartial(options.Id, PavuroSettingTools.GetSubTree(revival));
        SetSpeed(50);
        Assert.Equal((false, false, true, "+50% Speed"), Shown());

        // Settings that the owner is still editing in this window are kept, too.
        item.Edit();
        run.Frames(3);
        var popup = Scenes.FindFirst<BoostEditPopup>()!;
        // The popup was opened at 50%, and 30% is entered but not confirmed when the 70% arrive.
        // Confirming must then store 30%, the owner's own input.
        popup.OnSettingChanged(GameBoosterSettingWithGoldSetting.SettingKey, 30f);
        SetSpeed(70);
        popup.Confirm();
        run.Settle();
        Assert.Equal((false, false, true, "+30% Speed"), Shown());
        // Speed is the only booster in this world, so removing it must also bring up the hint that
        // there are none.
        requests.RemoveWorldObjectDataPartial(options.Id, PavuroSettingTools.GetSubTree(options.FindBooster("Speed")!));
        run.Settle();
        Assert.Equal((false, true, false), (setup.Revival.Value, setup.NoBoosts.ActiveSelf, item.Offered.Value));
        Assert.Empty(run.TakeErrors());

        (bool, bool, bool, string) Shown() => (setup.Revival.Value, setup.NoBoosts.ActiveSelf, item.Offered.Value, item.Description.Value);

        void SetSpeed(int percent)
        {
            var speed = options.FindBooster("Speed")!;
            ((PavuroSettingNumericBase<int>)speed.Setting).NumericValue = percent;
            requests.UpdateWorldObjectDataPartial(options.Id, PavuroSettingTools.GetSubTree(speed));
            run.Settle();
        }
    }

    /// <summary>
    /// Adds just the Speed booster with its default settings to the small island. The +10% and the
    /// single active booster expected above rest on this.
    /// </summary>
    static Server.World Game()
    {
        var world = SmallIsland.Create();
        world.SetData(world.FindOrCreate(WorldObjectType.GameOptionsDataObject),
            GameBoosterPrototypeSettingsManager.GetDefaultSettingsSubSet([GameBoosterSettingType.Speed]));
        return world;
    }

    /// <summary>
    /// Stands in for the ad provider. Tests choose through the fields whether an ad is there and
    /// whether it ever ends, and read how many were shown.
    /// </summary>
    sealed class Network : IAdNetwork
    {
        public bool IsThere, Answers = true;
        public int Shown;

        public bool IsReady(bool rewarded) => IsThere;

        /// <summary>
        /// A successful ad ends at once, inside this call, so the reward is reported before Show
        /// returns.
        /// </summary>
        public void Show(bool rewarded, Action<RewardedAdResult> ended)
        {
            Shown++;
            if (Answers)
                ended(RewardedAdResult.RewardUnlocked);
        }
    }
}
