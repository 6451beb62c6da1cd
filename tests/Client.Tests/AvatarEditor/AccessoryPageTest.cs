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
    const int StrawHat = 2;

    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void AccessoryPage_LeftWhileSliderIsDragged_SavesHeight()
    {
        Join();
        var requests = QBGameControllerBase.OperationRequests;
        requests.Purchase(new(QBProductType.Accessory, new(Accessory: StrawHat)));
        requests.SetAvatarAccessorySlot(QBGameControllerBase.LocalPlayer.Body!.Id, StrawHat, 0, 1);
        run.Until(static () => Hat is not null);
        Scenes.FindFirst<UIStack>()!.FindAbove<IAccessoryPopupHandler>()!
            .OpenInventoryAtItem(UIPushOption.Blocking, AccessoryDataManager.Find(StrawHat)!);
        run.Until(static () => Scenes.FindFirst<AccessoryPage>() is { Accessory: not null });
        run.Frames(2);

        var slider = Scenes.FindFirst<AccessoryPage>()!.Height;
        Input.FeedPointer(slider.Rect.ToScreen((slider.Rect.Min + slider.Rect.Max) / 2));
        Input.FeedKey(Key.MouseLeft, true);
        run.Frames(1);
        Input.FeedPointer(slider.Rect.ToScreen(slider.Rect.Max));
        run.Frames(1);
        Assert.Equal(slider.Max, Hat!.Offset);
        Input.FeedKey(Key.Escape, true);
        Input.FeedKey(Key.Escape, false);
        run.Frames(2);
        Assert.False(slider.Object.IsActive);
        Input.FeedKey(Key.MouseLeft, false);
        run.Settle();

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
        var accessory = AccessoryDataManager.Catalog!.Accessories.Values.First(
            static accessory => accessory is { Discount: > 0, IsFree: false });
        Scenes.FindFirst<UIStack>()!.FindAbove<IAccessoryPopupHandler>()!.OpenInventoryAtItem(UIPushOption.Blocking, accessory);
        run.Until(static () => Scenes.FindFirst<AccessoryPage>() is { Accessory: not null });
        var page = Scenes.FindFirst<AccessoryPage>()!;
        Assert.True(page.Buy.Price.Before.Object.IsActive);

        accessory.IsOwned = true;
        page.Show(accessory);
        Assert.False(page.Buy.Price.Before.Object.IsActive);
        Assert.Equal("", page.Buy.Price.Saved!.Value);
    }

    static WornAccessory? Hat => QBGameControllerBase.LocalPlayer.Body?.Accessories.Worn.FirstOrDefault(worn => worn.Asset == StrawHat);

    void Join()
    {
        run.Join();
        run.Until(static () => QBGameControllerBase.IsInitialized && AccessoryDataManager.Catalog is not null
            && Scenes.FindFirst<UIStack>() is { StackReady: true });
    }
}
