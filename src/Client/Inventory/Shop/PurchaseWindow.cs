using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Inventory;

/// <summary>
/// The question before anything is paid for, the same wherever players buy: what it is, what it costs and what they have. What is in the
/// way stands there as long as it holds. Sits on the window that knows what is sold and shows its picture.
/// </summary>
public sealed class PurchaseWindow : Component
{
    /// <summary>Seconds in which nobody can have read a price: pressing the same key or place twice buys nothing.</summary>
    const float ReadingSeconds = 0.3f;

    Sale? sale;
    QBPurchaseReturnCode refusal;
    (int Price, int Gold) shown = (-1, -1);
    float readSince;

    public required Text Name { get; set; }

    public required Text Text { get; set; }

    /// <summary>Why he can't buy it.</summary>
    public required Text Reason { get; set; }

    public required SceneObject BuyButton { get; set; }

    /// <summary>Stands in its place, with the same price, for who can't.</summary>
    public required SceneObject BlockedButton { get; set; }

    /// <summary>For who lacks some, where it is sold.</summary>
    public required SceneObject GoldButton { get; set; }

    public required Text No { get; set; }

    /// <summary>Takes this window's place when the player's level is too low.</summary>
    public LevelErrorPopup? TooLowLevelTemplate { get; set; }

    static int Gold => QBGameControllerBase.LocalPlayer.UserProfileData.Gold;

    static bool IsGoldSold => QBGameControllerBase.GameSessionData is { purchaseGoldURL.Length: > 0 };

    /// <summary>Whatever he pays, he can't have it.</summary>
    bool IsOver => refusal is not (QBPurchaseReturnCode.Success or QBPurchaseReturnCode.Failed or QBPurchaseReturnCode.InsufficientFunds);

    /// <summary>Asks him. Where a level may be in the way, the window lies on the stack already.</summary>
    public void Offer(Sale sale)
    {
        this.sale = sale;
        (Name.Value, Text.Value) = (sale.Name, sale.Text);
        Text.Object.SetActive(sale.Text.Length > 0);
        Show();
        if (QBGameControllerBase.LocalPlayer.Level < sale.Level)
            Refuse(QBPurchaseReturnCode.InsufficientLevel);
    }

    /// <summary>Tells about something that he has already.</summary>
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

    /// <summary>For <see cref="Sale.Pay"/>. The window stays until the server has agreed, and otherwise says why not.</summary>
    /// <param name="ask">Sends the wish to the server.</param>
    /// <param name="bought">Told what was paid, also when the window has gone meanwhile.</param>
    public void Pay(Action<QBNetworkGame.OperationRequests> ask, Action<int> bought)
    {
        var (price, stack) = (sale!.Price, FindAbove<IUIStack>()!);
        GoldPurchase.Start(this, price, ask, () =>
        {
            Close();
            bought(price);
        }, refused: Refuse, givenUp: Close);

        void Close()
        {
            if (IsGone)
                return;
            // While it fades nobody has to read what he lacks for a second one.
            Enabled = false;
            stack.Close(Object);
        }
    }

    internal void Refuse(QBPurchaseReturnCode code)
    {
        refusal = code;
        // Where he seems to have the level only the server knows better.
        if (code == QBPurchaseReturnCode.InsufficientLevel && QBGameControllerBase.LocalPlayer.Level < sale!.Level
            && TooLowLevelTemplate.OrNone() is { } template)
        {
            var (stack, popup) = (FindAbove<IUIStack>()!, template.Object.Copy());
            stack.Close(Object);
            stack.Push(popup, UIPushOption.Blocking, null, UIGroupFlags.Popup);
            popup.Get<LevelErrorPopup>()!.Initialize(sale!);
            return;
        }
        // His purse isn't what it seemed here.
        if (code == QBPurchaseReturnCode.InsufficientFunds)
            QBGameControllerBase.OperationRequests.RequestUpdateGoldResponse();
        Show();
    }

    /// <summary>What it costs may change while he reads, and so may what he has.</summary>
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
        Reason.Value = IsOver || lack <= 0 ? sale.Explain(refusal) : ExplainLack(lack);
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

/// <summary>Something that a player may buy.</summary>
/// <param name="Text">Says in a paragraph what he has of it; may be empty. The price stands on the button.</param>
/// <param name="Cost">In gold, without the discount.</param>
/// <param name="Pay">Called when he has said yes: see <see cref="PurchaseWindow.Pay"/>.</param>
public sealed record Sale(string Name, string Text, Func<int> Cost, Action Pay)
{
    /// <summary>In percent.</summary>
    public int Discount { get; init; }

    /// <summary>The one that it takes.</summary>
    public int Level { get; init; }

    /// <summary>Called when he has thought better of it, or couldn't have it.</summary>
    public Action? Declined { get; init; }

    /// <summary>Says why the server refuses, in the player's language; nothing for success.</summary>
    public Func<QBPurchaseReturnCode, string> Explain { get; init; } = ModalPopupCreator.Explain;

    public int Price
    {
        get
        {
            int cost = Cost();
            return cost - WearPrices.Saving(cost, Discount);
        }
    }
}
