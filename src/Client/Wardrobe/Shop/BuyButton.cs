using Pavuro.Client.Inventory;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Says what something costs. For players whose level is too low it is grey and says which one it takes.</summary>
public sealed class BuyButton : Component
{
    public required Button Button { get; set; }

    public required PriceLine Price { get; set; }

    public required Shine Shine { get; set; }

    public required LevelLock Lock { get; set; }

    public void Show(int cost, int discount, int level)
    {
        bool isLocked = Lock.Show(level);
        Price.Object.SetActive(!isLocked);
        Price.Show(cost, isLocked ? 0 : discount);
        Shine.Enabled = !isLocked;
        Styles.SetStyle(Button, ButtonStyle.RegularButton, isLocked ? ColorStyle.DisabledButton : ColorStyle.ButtonSuccess,
            SoundStyle.ButtonClick);
    }
}
