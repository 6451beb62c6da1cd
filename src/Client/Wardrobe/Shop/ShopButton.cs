using System.Globalization;
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>
/// Opens the shop of things to wear, and says how much there is new to the player. A new bundle is shown to whoever knows the shop.
/// </summary>
public sealed class ShopButton : Component
{
    /// <summary>Red, with how many new things there are.</summary>
    public required SceneObject Dot { get; set; }

    public required Text Count { get; set; }

    public required Shine Shine { get; set; }

    public void Open() => FindAbove<IActivateUIElement>()?.Activate(ActivateUIElement.AvatarAccessoryShop);

    protected override void OnEnable()
    {
        if (AccessoryDataManager.Catalogue is not null)
            ShowNews();
    }

    protected override void Start()
    {
        Dot.SetActive(false);
        Shine.Enabled = false;
        if (QBGameControllerBase.IsTouristSession)
            return;
        AccessoryDataManager.WhenReady(() => LevelingManager.WhenReady(() =>
        {
            if (IsGone)
                return;
            ShowNews();
            AdvertiseBundle();
        }));
    }

    void ShowNews()
    {
        int count = AccessoryDataManager.Catalogue!.Accessories.Values.Count(
            accessory => HighlightManager.Find(accessory) is not null) + (FindNewBundle() is null ? 0 : 1);
        Count.Value = count.ToString(CultureInfo.InvariantCulture);
        Dot.SetActive(count > 0);
        Shine.Enabled = count > 0;
    }

    /// <summary>Whoever shapes his avatar isn't called away from it.</summary>
    void AdvertiseBundle()
    {
        if (FindNewBundle() is not { } news || QBGameControllerBase.GameMode == QBGameMode.CharacterEditor || !Object.IsActive
            || FirstTimeEventManager.State?.HasFirstTimeEventOccured(FirstTimeEvent.PM_AccessoryShop) != true || IsBlocked)
            return;
        HighlightManager.SetToSeen(news);
        FindAbove<IActivateUIElement>()?.Activate(ActivateUIElement.AvatarAccessoryShopBundles);
    }

    /// <summary>One of which he lacks something, and that his level lets him buy.</summary>
    static int? FindNewBundle()
    {
        var catalogue = AccessoryDataManager.Catalogue!;
        return LevelLock.IsTooHigh(catalogue.Bundle.Level) || AccessoryShelves.BundleOf(catalogue).All(accessory => accessory.IsOwned)
            ? null
            : HighlightManager.FindBundle(catalogue.Bundle);
    }

    bool IsBlocked => FindAbove<IUIStack>()?.IsUIElementBlocked(Object) == true;
}
