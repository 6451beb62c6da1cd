using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// The confirmation before every purchase. It shows the item, the price and the player's gold. If the player can't buy the item, the reason
/// is shown as long as it applies. Attached to the window that shows the item's image.
/// </summary>
public sealed class PurchaseWindow : Component
{
    /// <summary>Minimum seconds for reading a price. Pressing the same key or position twice must not buy anything.</summary>
    const float ReadingSeconds = 0.3f;

    Sale? sale;
    QBPurchaseReturnCode rejection;
    (int Price, int Gold) shown = (-1, -1);
    float readSince;

    public required Text Name { get; set; }

    public required Text Text { get; set; }

    /// <summary>The reason why the player can't buy it.</summary>
    public required Text Reason { get; set; }

    public required SceneObject BuyButton { get; set; }

    /// <summary>Replaces the buy button, with the same price, if the player can't buy it.</summary>
    public required SceneObject BlockedButton { get; set; }

    /// <summary>Shown if the player doesn't have enough gold, and gold can be bought.</summary>
    public required SceneObject GoldButton { get; set; }

    public required Text No { get; set; }

    /// <summary>Replaces this window if the player's level is too low.</summary>
    public LevelErrorPopup? TooLowLevelTemplate { get; set; }

    static int Gold => QBGameControllerBase.LocalPlayer.UserProfileData.Gold;

    static bool IsGoldSold => QBGameControllerBase.GameSessionData is { purchaseGoldURL.Length: > 0 };

    /// <summary>Whether the purchase is impossible for reasons other than the price.</summary>
    bool IsOver => rejection is not (QBPurchaseReturnCode.Success or QBPurchaseReturnCode.Failed or QBPurchaseReturnCode.InsufficientFunds);

    /// <summary>Shows the offer. If it may require a higher level, the window must already be on the stack.</summary>
    public void Offer(Sale sale)
    {
        this.sale = sale;
        (Name.Value, Text.Value) = (sale.Name, sale.Text);
        Text.Object.SetActive(sale.Text.Length > 0);
        Show();
        if (QBGameControllerBase.LocalPlayer.Level < sale.Level)
            Refuse(QBPurchaseReturnCode.InsufficientLevel);
    }

    /// <summary>Shows an item that the player already owns.</summary>
    public void Describe(string name, string text)
    {
        (Name.Value, Text.Value, No.Value) = (name, text, TM._("OK"));
        foreach (var part in (SceneObject[])[Reason.Object, BuyButton, BlockedButton, GoldButton])
            part.SetActive(false);
    }

    public void Accept()
    {
        if (Time.Now - readSince >= ReadingSeconds)
            sale!.Pay();
    }

    public void Decline()
    {
        FindAbove<IUIStack>()?.Close(Object);
        sale?.Declined?.Invoke();
    }

    public void GetGold()
    {
        BrowserCommGotoRequests.GotoPurchaseGold();
        Decline();
    }

    /// <summary>For use in <see cref="Sale.Pay"/>. The window closes after a successful purchase, otherwise it shows the reason.</summary>
    /// <param name="bought">Called with the paid price, even if the window was closed in the meantime.</param>
    public void Pay(PurchaseProduct request, Action<int> bought)
    {
        var (price, stack) = (sale!.Price, FindAbove<IUIStack>()!);
        GoldPurchase.Start(this, price, request, () =>
        {
            Close();
            bought(price);
        }, refused: Refuse, givenUp: Close);

        void Close()
        {
            if (IsDestroyed)
                return;
            // Otherwise the window would show that there isn't enough gold for a second one while it fades out.
            Enabled = false;
            stack.Close(Object);
        }
    }

    internal void Refuse(QBPurchaseReturnCode code)
    {
        rejection = code;
        // If the level seems sufficient here, only the server knows the reason.
        if (code == QBPurchaseReturnCode.InsufficientLevel && QBGameControllerBase.LocalPlayer.Level < sale!.Level
            && TooLowLevelTemplate.OrNull() is { } template)
        {
            var (stack, popup) = (FindAbove<IUIStack>()!, template.Object.Copy());
            stack.Close(Object);
            stack.Push(popup, UIPushOption.Blocking, null, UIGroupFlags.Popup);
            popup.Get<LevelErrorPopup>()!.Initialize(sale!);
            return;
        }
        if (code == QBPurchaseReturnCode.AlreadyPurchased)
            sale!.BoughtElsewhere?.Invoke();
        // The gold known on this client was wrong.
        if (code == QBPurchaseReturnCode.InsufficientFunds)
            QBGameControllerBase.OperationRequests.RequestUpdateGoldResponse();
        Show();
    }

    /// <summary>The price and the player's gold can change while the window is open.</summary>
    protected override void Update()
    {
        if (sale is not null && shown != (sale.Price, Gold))
            Show();
    }

    void Show()
    {
        int price = sale!.Price, lack = price - Gold;
        if (price != shown.Price)
            readSince = Time.Now;
        shown = (price, Gold);
        Reason.Value = IsOver || lack <= 0 ? sale.Explain(rejection) : ExplainLack(lack);
        Reason.Object.SetActive(Reason.Value.Length > 0);
        bool isBlocked = IsOver || lack > 0;
        BuyButton.SetActive(!isBlocked);
        BlockedButton.SetActive(isBlocked);
        GoldButton.SetActive(lack > 0 && !IsOver && IsGoldSold);
        No.Value = isBlocked ? TM._("OK") : TM._("Not now");
        foreach (var button in (SceneObject[])[BuyButton, BlockedButton])
            button.GetBelow<PriceLine>(includeInactive: true)!.Show(sale.Cost(), sale.Discount);
    }

    static string ExplainLack(int lack) => IsGoldSold ? TM.GetTextWithValues("You need {0} more gold.", Digits.AmountOf(lack))
        : TM.GetTextWithValues("You need {0} more gold. Each new level brings you some.", Digits.AmountOf(lack));
}

/// <summary>An item that a player can buy.</summary>
/// <param name="Text">One paragraph about the item's benefits; may be empty. The price is on the button.</param>
/// <param name="Cost">In gold, without the discount.</param>
/// <param name="Pay">Called after the confirmation. See <see cref="PurchaseWindow.Pay"/>.</param>
public sealed record Sale(string Name, string Text, Func<int> Cost, Action Pay)
{
    /// <summary>In percent.</summary>
    public int Discount { get; init; }

    /// <summary>The required level.</summary>
    public int Level { get; init; }

    /// <summary>Called if the player already has the item, for example from another window of the game.</summary>
    public Action? BoughtElsewhere { get; init; }

    /// <summary>Called when the player declines or can't buy the item.</summary>
    public Action? Declined { get; init; }

    /// <summary>Returns the translated reason for a rejection, or an empty string for success.</summary>
    public Func<QBPurchaseReturnCode, string> Explain { get; init; } = ModalPopupCreator.Explain;

    public int Price
    {
        get
        {
            int cost = Cost();
            return cost - AccessoryPrices.Saving(cost, Discount);
        }
    }
}
