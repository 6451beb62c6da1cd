using Pavuro.Client.Inventory;

namespace Pavuro.Content;

sealed class InventoryContent : AreaContent
{
    internal override void FillScreens(ModeScreens screens)
    {
        InventoryNotices.AddTo(screens.Notices);
        var ring = new AudioSource { Clip = Assets.Sound("interface/purchase"), PlaysOnStart = false };
        screens.Add(ring);
        screens.Add(new PurchaseSoundManager { PurchaseSound = ring });
    }

    internal override void FillBuilding(EditModeScreens screens)
    {
        InventoryScreens.AddTo(screens);
        SettingsScreens.AddTo(screens);
    }

    internal override IEnumerable<Sample> Samples => BuildersWindows.Samples;
}
