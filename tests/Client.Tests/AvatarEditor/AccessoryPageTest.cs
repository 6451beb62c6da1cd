/*
 * Runs the accessory shop in a real client session and checks its page, its page buttons and its
 * avatar preview. Tests first call Join, which waits for the catalog and the user interface, and
 * then OpenPage, which opens the shop at one accessory and returns once the page shows it. Input
 * is fed as raw pointer and key events, and the session moves on only when a test runs frames or
 * waits for a condition. Each test gets its own session, which ends in Dispose.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.AvatarEditor;

public sealed class AccessoryPageTest : IDisposable
{
    const int StrawHat = 2, Lighthouse = 11, Wings = 17;

    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void AccessoryPage_LeftWhileSliderIsDragged_SavesHeight()
    {
        Join();
        var requests = QBGameControllerBase.OperationRequests;
        requests.Purchase(new(QBProductType.Accessory, new(Accessory: StrawHat)));
        requests.SetAvatarAccessorySlot(QBGameControllerBase.LocalPlayer.Body!.Id, StrawHat, 0, 1);
        // The page can only change a hat that is worn, so the test waits until the purchase and
        // the slot change have reached the body.
        run.Until(static () => Hat is not null);
        var slider = OpenPage(AccessoryDataManager.Find(StrawHat)!).Page.Height;
        run.Frames(2);

        // The drag needs a frame between press and move, so that the slider first takes hold at
        // its middle and then follows the pointer to its end.
        Input.FeedPointer(slider.Rect.ToScreen((slider.Rect.Min + slider.Rect.Max) / 2));
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        Input.FeedPointer(slider.Rect.ToScreen(slider.Rect.Max));
        run.Frames(1);
        Assert.Equal(slider.Max, Hat!.Offset);
        // Escape closes the page while the mouse button is still down. The button is released only
        // after the slider is inactive, so saving can't depend on the slider seeing the release.
        Input.FeedKey(Key.Escape, true);
        Input.FeedKey(Key.Escape, false);
        run.Frames(2);
        Assert.False(slider.Object.IsActive);
        Input.FeedKey(Key.MouseLeft, false);
        run.Settle();

        // After joining again, the hat is built from what the server stored, which shows that the
        // height was saved and not just previewed.
        run.Leave();
        Join();
        run.Until(static () => Hat is not null);
        Assert.Equal(0.3f, Hat!.Offset);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void AccessoryPage_OwnedAccessoryWithDiscount_ShowsNoSavings()
    {
        Join();
        // A free accessory wouldn't do, because the test needs a reduced price with the former one
        // displayed beside it.
        var accessory = AccessoryDataManager.Catalog!.Accessories.Values.First(
            static accessory => accessory is { Discount: > 0, IsFree: false });
        var page = OpenPage(accessory).Page;
        Assert.True(page.Buy.Price.Before.Object.IsActive);

        // The catalog entry is changed directly, so the page must be shown again to pick up the
        // ownership.
        accessory.IsOwned = true;
        page.Show(accessory);
        Assert.False(page.Buy.Price.Before.Object.IsActive);
        Assert.Equal("", page.Buy.Price.Saved!.Value);
    }

    /// <summary>The buttons didn't work, because the shop opens with a category that has only one page.</summary>
    [Fact]
    public void AccessoryShop_CategoryWithTwoPages_TurnsPages()
    {
        Join();
        var shop = OpenPage(AccessoryDataManager.Find(StrawHat)!);
        shop.SelectTab((int)AccessoryCategoryClient.Hats);
        var turner = shop.PageButtons.GetBelow<InventoryTurnPage>()!;
        Assert.True(turner.Object.IsActive);
        Assert.True(turner.Get<Button>()!.Interactable);
    }

    [Fact]
    public void AccessoryPage_LeftAfterBackAccessory_ShowsFrontOfAvatar()
    {
        Join();
        // An accessory for the back turns the previewed avatar around, and closing the page must
        // undo that.
        var shop = OpenPage(AccessoryDataManager.Catalog!.Accessories.Values.First(
            static accessory => accessory.Slot == AccessorySlotType.Back));
        Assert.NotEqual(0, shop.Preview.Previewer.Turned);
        shop.ClosePage();
        Assert.Equal(0, shop.Preview.Previewer.Turned);
    }

    [Theory]
    [InlineData(Lighthouse)]
    [InlineData(Wings)]
    public void AccessoryPage_AccessoryRaisedAndEnlarged_StaysInPreview(int accessory)
    {
        Join();
        var shop = OpenPage(AccessoryDataManager.Find(accessory)!);
        var (page, previewer) = (shop.Page, shop.Preview.Previewer);
        (page.Height.Value, page.Size.Value) = (page.Height.Max, page.Size.Max);
        // The bounds are meaningful only when the accessory has finished loading. The two frames
        // after it let the preview adjust to the new height and size.
        run.Until(() => previewer.Body!.Accessories.IsComplete);
        run.Frames(2);
        var worn = previewer.Body!.Accessories.Attached.Values.Single();
        var (middle, min, max) = (worn.LocalBounds.Center, worn.LocalBounds.Min, worn.LocalBounds.Max);
        // The middle of the top and of both sides are converted from the accessory's own space to
        // the viewport, where 0 to 1 is the visible range on both axes.
        Assert.All([middle with { Y = max.Y }, middle with { X = min.X }, middle with { X = max.X }], end =>
        {
            var place = previewer.Eye!.WorldToViewport(worn.Transform.ToWorld(end));
            Assert.InRange(place.X, 0, 1);
            Assert.InRange(place.Y, 0, 1);
        });
    }

    /// <summary>
    /// Null while the player has no body or the body doesn't wear the hat, so tests can wait for
    /// it.
    /// </summary>
    static WornAccessory? Hat => QBGameControllerBase.LocalPlayer.Body?.Accessories.Worn.FirstOrDefault(worn => worn.Asset == StrawHat);

    AccessoryShop OpenPage(AccessoryData accessory)
    {
        Scenes.FindFirst<UIStack>()!.FindAbove<IAccessoryPopupHandler>()!.OpenInventoryAtItem(UIPushOption.Blocking, accessory);
        run.Until(static () => Scenes.FindFirst<AccessoryPage>() is { Accessory: not null });
        return Scenes.FindFirst<AccessoryShop>()!;
    }

    void Join()
    {
        run.Join();
        run.Until(static () => QBGameControllerBase.IsInitialized && AccessoryDataManager.Catalog is not null
            && Scenes.FindFirst<UIStack>() is { StackReady: true });
    }
}
