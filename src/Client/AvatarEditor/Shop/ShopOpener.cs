using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Found above any element of a mode's screens: opens the accessory shop at a certain accessory.</summary>
public interface IAccessoryPopupHandler
{
    /// <param name="option">How the window affects those behind it.</param>
    void OpenInventoryAtItem(UIPushOption option, AccessoryData accessory);
}

/// <summary>Opens the shops of play mode. Attached to the root of its screens.</summary>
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
