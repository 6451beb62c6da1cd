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
    // The template names these.

    /// <summary>Red, with how many new things there are.</summary>
    public SceneObject Dot { get; set; } = null!;

    public Text Count { get; set; } = null!;

    public Shine Shine { get; set; } = null!;

    public void Open() => FindAbove<IActivateUIElement>()?.Activate(ActivateUIElement.AvatarAccessoryShop);

    protected override void OnEnable()
    {
        if (AccessoryDataManager.Catalogue is not null)
            ShowCount();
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
            ShowCount();
            AdvertiseBundle();
        }));
    }

    void ShowCount()
    {
        int count = AccessoryDataManager.Catalogue!.Accessories.Values.Count(
            accessory => HighlightManager.Find(HighlightType.Accessory, accessory) is not null);
        Count.Value = count.ToString(CultureInfo.InvariantCulture);
        Dot.SetActive(count > 0);
        Shine.Enabled = count > 0;
    }

    void AdvertiseBundle()
    {
        var catalogue = AccessoryDataManager.Catalogue!;
        var news = HighlightManager.Of<HighlightAccessoryBundle>(HighlightType.AccessoryBundle)
            .FirstOrDefault(news => news.Target.BundleId == catalogue.Bundle.Id);
        if (news.Target is null || AccessoryShelves.BundleOf(catalogue).All(accessory => accessory.IsOwned))
            return;
        Shine.Enabled = true;
        if (!Object.IsActive || FirstTimeEventManager.State?.HasFirstTimeEventOccured(FirstTimeEvent.PM_AccessoryShop) != true || IsBlocked)
            return;
        HighlightManager.SetToSeen(news.Id);
        FindAbove<IActivateUIElement>()?.Activate(ActivateUIElement.AvatarAccessoryShopBundles);
    }

    bool IsBlocked => FindAbove<IUIStack>()?.IsUIElementBlocked(Object) == true;
}
