using Pavuro.Client.Ranks;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Found above any part of a mode's screens: opens the shop of things to wear where one of them lies.</summary>
public interface IAccessoryPopupHandler
{
    /// <param name="option">How it stands to whatever is open already.</param>
    void OpenInventoryAtItem(UIPushOption option, AccessoryData accessory);
}

/// <summary>Opens the shops of play for whoever asks for one. Sits at the root of the screens of play.</summary>
public sealed class ShopOpener : Component, IActivateUIElement, IAccessoryPopupHandler
{
    public void Activate(ActivateUIElement element)
    {
        if (FindAbove<SharedWindows>() is not { } windows)
            return;
        if (element == ActivateUIElement.AvatarAccessoryShop)
            windows.Open<AccessoryShop>();
        else if (element == ActivateUIElement.AvatarAccessoryShopBundles)
            windows.Open<AccessoryShop>(static shop => shop.StartingTab = AccessoryCategoryClient.Bundles);
        else if (element == ActivateUIElement.BoosterMenu)
            windows.Open<BoostWindow>();
    }

    public void OpenInventoryAtItem(UIPushOption option, AccessoryData accessory) =>
        FindAbove<SharedWindows>()?.Open<AccessoryShop>(shop => shop.StartingAccessory = accessory, option: option);
}
