using System.Globalization;
using Pavuro.Client.Accessories;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>
/// Opens the accessory shop and shows the number of new accessories. Opens the shop automatically for a new bundle, if the player already
/// knows it.
/// </summary>
public sealed class ShopButton : Component
{
    /// <summary>The level for which the news are shown. Null until they are known.</summary>
    int? shownLevel;

    /// <summary>Shows the number of new accessories.</summary>
    public required SceneObject Dot { get; set; }

    public required Text Count { get; set; }

    public required Shine Shine { get; set; }

    public void Open() => FindAbove<IActivateUIElement>()?.Activate(ActivateUIElement.AvatarAccessoryShop);

    protected override void OnEnable()
    {
        if (AccessoryDataManager.Catalog is not null)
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
            if (IsDestroyed)
                return;
            ShowNews();
            AdvertiseBundle();
        }));
    }

    /// <summary>Levels bring new accessories.</summary>
    protected override void Update()
    {
        if (shownLevel is { } level && level != QBGameControllerBase.LocalPlayer.Level)
            ShowNews();
    }

    void ShowNews()
    {
        shownLevel = QBGameControllerBase.LocalPlayer.Level;
        int count = AccessoryDataManager.Catalog!.Accessories.Values.Count(
            accessory => HighlightManager.Find(accessory) is not null) + (FindNewBundle() is null ? 0 : 1);
        Count.Value = count.ToString(CultureInfo.InvariantCulture);
        Dot.SetActive(count > 0);
        Shine.Enabled = count > 0;
    }

    /// <summary>Doesn't interrupt players in the avatar editor.</summary>
    void AdvertiseBundle()
    {
        if (FindNewBundle() is not { } news || QBGameControllerBase.GameMode == QBGameMode.CharacterEditor || !Object.IsActive
            || FirstTimeEventManager.State?.HasFirstTimeEventOccured(FirstTimeEvent.PM_AccessoryShop) != true || IsBlocked)
            return;
        HighlightManager.SetToSeen(news);
        FindAbove<IActivateUIElement>()?.Activate(ActivateUIElement.AvatarAccessoryShopBundles);
    }

    /// <summary>Returns a new bundle if the player's level is sufficient and they don't own all of its accessories.</summary>
    static int? FindNewBundle()
    {
        var catalog = AccessoryDataManager.Catalog!;
        return LevelLock.IsTooHigh(catalog.Bundle.Level) || AccessoryCategories.BundleOf(catalog).All(accessory => accessory.IsOwned)
            ? null
            : HighlightManager.FindBundle(catalog.Bundle);
    }

    bool IsBlocked => FindAbove<IUIStack>()?.IsUIElementBlocked(Object) == true;
}
