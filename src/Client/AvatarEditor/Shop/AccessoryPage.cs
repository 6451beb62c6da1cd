using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;

namespace Pavuro.Client.AvatarEditor;

/// <summary>
/// The page of a single accessory. The avatar beside it already wears it, with the height and size that the player chooses. These settings
/// are kept after buying it.
/// </summary>
public sealed class AccessoryPage : Component
{
    /// <summary>The number of button clicks from one end of a slider to the other.</summary>
    const int Steps = 12;

    AccessoryShop shop = null!;

    /// <summary>Null while the page is closed.</summary>
    public AccessoryData? Accessory { get; private set; }

    /// <summary>How the preview wears the accessory. Null while it wears the same as the player.</summary>
    public WornAccessory? Tried { get; private set; }

    public required Text Name { get; set; }

    public required OutfitPreviewer Previewer { get; set; }

    public required RarityBackground Background { get; set; }

    public required ShopItemBadge Label { get; set; }

    public required TimeLeft TimeLeft { get; set; }

    /// <summary>The height offset in meters.</summary>
    public required Slider Height { get; set; }

    /// <summary>The scale.</summary>
    public required Slider Size { get; set; }

    public required BuyButton Buy { get; set; }

    /// <summary>Equips or unequips an accessory that the player owns.</summary>
    public required Button Wear { get; set; }

    public required Text WearText { get; set; }

    bool IsWorn => Accessory is { } accessory && shop.Body?.Accessories.Wears(accessory.Id) == true;

    public void Show(AccessoryData accessory)
    {
        shop = FindAbove<AccessoryShop>()!;
        Accessory = accessory;
        Name.Value = TM._(accessory.Name).ToUpperInvariant();
        var worn = IsWorn ? shop.Body!.Accessories[accessory.Slot] : null;
        Tried = worn ?? new(accessory.Id, accessory.Slot, 0, 1, accessory.Url);
        Height.SetQuietly(Tried.Offset);
        Size.SetQuietly(Tried.Scale);
        ShopItemCell.ShowOn(Previewer, accessory, shop.Body);
        Previewer.IsTurning = true;
        Background.Show(accessory);
        ShowPrice(accessory);
        TimeLeft.Show(accessory.IsOwned ? null : accessory.TimeLimit);
        Buy.Object.SetActive(!accessory.IsOwned);
        Wear.Object.SetActive(accessory.IsOwned);
        WearText.Value = IsWorn ? TM._("Take off") : TM._("Put on");
        shop.ShowAvatar();
    }

    public void Leave() => (Accessory, Tried) = (null, null);

    /// <summary>Shows the price, or the required level.</summary>
    internal void ShowPrice(AccessoryData accessory)
    {
        Label.Show(accessory);
        // The savings are beside the button, so they stay visible when it is hidden.
        Buy.Show(accessory.Cost, accessory.IsOwned ? 0 : accessory.Discount, accessory.Level);
    }

    public void ChangeWear()
    {
        if (Accessory is not { } accessory || Tried is not { } tried)
            return;
        if (IsWorn)
            shop.TakeOff(accessory);
        else
            shop.PutOn(accessory, tried.Offset, tried.Scale);
        Leave();
        shop.ClosePage();
    }

    /// <summary>If the player cancels, the page closes.</summary>
    public void Purchase()
    {
        if (Accessory is not { } accessory || shop.BeginPurchase().OrNull() is not { } question)
            return;
        question.Initialize(shop, [accessory], accessory.TimeLimit, new(TM._(accessory.Name), "", () => accessory.Cost, Pay)
            { Discount = accessory.Discount, Level = accessory.Level, Declined = shop.ClosePage });

        void Pay() => question.Pay(new(QBProductType.Accessory, new(Accessory: accessory.Id)), shop.ClosePage);
    }

    /// <summary>Moves a slider by one step.</summary>
    /// <param name="direction">1 or -1.</param>
    public void Step(Slider slider, int direction)
    {
        slider.Value += direction * (slider.Max - slider.Min) / Steps;
        Send(slider);
    }

    protected override void OnCreate()
    {
        Height.Changed += height => Adjust(Tried! with { Offset = height });
        Size.Changed += size => Adjust(Tried! with { Scale = size });
        // The server is only notified when the slider is released.
        Height.Released += _ => Send(Height);
        Size.Released += _ => Send(Size);
    }

    void Send(Slider slider)
    {
        // The whole window may have closed.
        if (IsDestroyed || !IsWorn)
            return;
        var (requests, body, slot) = (QBGameControllerBase.OperationRequests, shop.Body!.Id, Accessory!.Slot);
        if (slider == Height)
            requests.UpdateAvatarAccessoryOffset(body, slot, slider.Value);
        else
            requests.UpdateAvatarAccessoryScale(body, slot, slider.Value);
    }

    void Adjust(WornAccessory tried)
    {
        Tried = tried;
        if (IsWorn)
            shop.Body!.Accessories.Wear([.. shop.Body.Accessories.Worn.Where(worn => worn.Slot != tried.Slot), tried]);
        shop.ShowAvatar();
    }
}
