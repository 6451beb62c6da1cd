/*
 * Fills the window with the accessory's name, rarity colors and a turning preview, and keeps the
 * caller's action until the player answers.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Asks whether to equip an accessory, and shows it.</summary>
public sealed class EquipConfirmation : Component
{
    Action whenYes = null!;

    public required Text Name { get; set; }

    /// <summary>Behind the accessory.</summary>
    public required RarityBackground Background { get; set; }

    public required OutfitPreviewer Previewer { get; set; }

    internal void Show(AccessoryData accessory, QBBody? body, Action whenYes)
    {
        (Name.Value, this.whenYes) = (TM._(accessory.Name), whenYes);
        Background.Show(accessory);
        ShopItemCell.ShowOn(Previewer, accessory, body);
        Previewer.IsTurning = true;
    }

    public void Answer(bool isYes)
    {
        // Closes the window for both answers, and before the action, because the shop's action
        // opens a waiting popup.
        FindAbove<IUIStack>()?.Close(Object);
        if (isYes)
            whenYes();
    }
}
