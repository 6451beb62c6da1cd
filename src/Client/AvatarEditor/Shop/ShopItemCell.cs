using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;

namespace Pavuro.Client.AvatarEditor;

/// <summary>
/// An accessory in a list: a preview on the player's avatar, and the price. Owned accessories can be equipped and unequipped here.
/// </summary>
public sealed class ShopItemCell : Component, IPointerEnter, IPointerExit
{
    /// <summary>The scale while the pointer is over it, the duration of the animation, and how long it stays enlarged afterwards.</summary>
    const float Grown = 1.15f, GrowSeconds = 0.1f, StaySeconds = 1.5f;

    AccessoryData accessory = null!;
    int? news;
    float grownUntil;

    public required OutfitPreviewer Previewer { get; set; }

    public required RarityBackground Background { get; set; }

    public required ShopItemBadge Label { get; set; }

    /// <summary>Below the preview. Hidden in bundles, which only have a total price.</summary>
    public required SceneObject Strip { get; set; }

    public required PriceLine Price { get; set; }

    /// <summary>Marks new accessories until the player has opened them.</summary>
    public required SceneObject Dot { get; set; }

    public required TimeLeft TimeLeft { get; set; }

    public required LevelLock Lock { get; set; }

    public required Toggle Worn { get; set; }

    public void Show(AccessoryData accessory, QBBody? body, bool isInBundle)
    {
        this.accessory = accessory;
        news = HighlightManager.Find(accessory);
        Background.Show(accessory);
        Label.Show(accessory, withPrice: !isInBundle);
        Dot.SetActive(news is not null);
        TimeLeft.Show(accessory.IsOwned || isInBundle ? null : accessory.TimeLimit);
        Strip.SetActive(!isInBundle);
        bool isLocked = Lock.Show(accessory.IsOwned ? 0 : accessory.Level);
        Price.Object.SetActive(!accessory.IsOwned && !isLocked);
        Price.Show(accessory.Cost, accessory.Discount);
        Worn.Object.SetActive(accessory.IsOwned);
        Worn.SetQuietly(body?.Accessories.Wears(accessory.Id) == true);
        ShowOn(Previewer, accessory, body);
    }

    /// <summary>Shows an avatar that wears only this accessory.</summary>
    internal static void ShowOn(OutfitPreviewer previewer, AccessoryData accessory, QBBody? body)
    {
        previewer.View = OutfitView.Of(accessory.Slot);
        previewer.Show(body?.Component as QBBodyObject);
        previewer.Wear([new(accessory.Id, accessory.Slot, 0, 1, accessory.Url)]);
        // Particle effects are most visible while the avatar is walking.
        if (accessory.Slot == AccessorySlotType.Torso)
            previewer.ShowEffects();
    }

    public void Open()
    {
        if (news is { } seen)
            HighlightManager.SetToSeen(seen);
        FindAbove<AccessoryShop>()?.OpenPage(accessory);
        FindAbove<NewItemsPopup>()?.Open(accessory);
    }

    public void OnPointerEnter(PointerEvent e) => (Previewer.IsTurning, grownUntil) = (true, float.PositiveInfinity);

    public void OnPointerExit(PointerEvent e) =>
        (Previewer.IsTurning, Previewer.Turned, grownUntil) = (false, 0, Time.Now + StaySeconds);

    protected override void Update()
    {
        float step = (Grown - 1) / GrowSeconds * Time.Delta;
        Previewer.Zoom = Math.Clamp(Previewer.Zoom + (Time.Now < grownUntil ? step : -step), 1, Grown);
    }

    protected override void OnCreate() => Worn.Changed += wears =>
    {
        if (FindAbove<AccessoryShop>() is not { } shop)
            return;
        if (wears)
            shop.PutOn(accessory);
        else
            shop.TakeOff(accessory);
    };
}
