using Pavuro.Client.Inventory;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Shows the price of an item. If the player's level is too low, the button is gray and shows the required level.</summary>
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
