using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Inventory;

/// <summary>Something takes a higher level than the player has: shows both.</summary>
public sealed class LevelErrorPopup : Component
{
    public required LevelRequirementPanel Required { get; set; }

    public required LevelRequirementPanel Own { get; set; }

    public required PurchaseWindow Window { get; set; }

    public void Initialize(Sale sale)
    {
        Required.SetLevel(sale.Level);
        Own.SetLevel(QBGameControllerBase.LocalPlayer.Level);
        Window.Offer(sale with { Text = "", Explain = _ => TM.GetTextWithValues("From level {0} on", sale.Level) });
        Window.Refuse(QBPurchaseReturnCode.InsufficientLevel);
    }
}
