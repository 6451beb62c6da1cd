/*
 * Compares the level a sale requires with the player's own, and shows the sale as blocked.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Inventory;

/// <summary>Shown if an item requires a higher level: displays both levels.</summary>
public sealed class LevelErrorPopup : Component
{
    public required LevelRequirementPanel Required { get; set; }

    public required LevelRequirementPanel Own { get; set; }

    public required PurchaseWindow Window { get; set; }

    public void Initialize(Sale sale)
    {
        Required.SetLevel(sale.Level);
        Own.SetLevel(QBGameControllerBase.LocalPlayer.Level);
        // Explain ignores the code, so the reason names the required level. Window must have no
        // TooLowLevelTemplate, or Refuse would open yet another popup.
        Window.Offer(sale with { Text = "", Explain = _ => TM.GetTextWithValues("From level {0} on", sale.Level) });
        Window.Refuse(QBPurchaseReturnCode.InsufficientLevel);
    }
}
