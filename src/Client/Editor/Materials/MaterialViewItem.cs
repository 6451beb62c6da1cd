/*
 * Shows one material as a slot in the selection window and leads to a purchase if it is locked. A
 * click on a usable material goes up the hierarchy to the IMaterialClicked handler. A click on a
 * locked one opens a popup, which records the unlock in the shared repository and then calls back
 * into the slot, so that a purchase ends in the same selection as a plain click.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>A material that players can select, or buy first.</summary>
public sealed class MaterialViewItem : Component
{
    const float UnavailableAlpha = 0.1f;

    byte id;

    public required RawImage Picture { get; set; }

    public required SceneObject LockedImage { get; set; }

    public required SceneObject SelectedBackground { get; set; }

    public required ToolTip ToolTip { get; set; }

    public required MaterialPurchasePopup PopupTemplate { get; set; }

    QBMaterial Material => QBMaterialRepository.Current.GetMaterial(id);

    /// <summary>Members can use all materials.</summary>
    bool IsLocked => !Material.IsUnlocked
        && !QBGameControllerBase.LocalPlayer.SubscriptionRules.HasBenefit(SubscriptionBenefit.FreeBuildingMaterials);

    public void Initialize(byte id, bool isSelected)
    {
        this.id = id;
        Picture.Texture = Material.ButtonTexture;
        // An unavailable material is only dimmed to a tenth of its opacity. It still takes clicks,
        // and OnClick answers them with a message.
        Picture.Color = Color.White.WithAlpha(Material.IsAvailable ? 1 : UnavailableAlpha);
        LockedImage.SetActive(IsLocked);
        SelectedBackground.SetActive(isSelected);
        ToolTip.SetText(Material.Name);
    }

    public void OnClick()
    {
        // The lock is tested first, so availability only matters for materials that the player may
        // already use.
        if (IsLocked)
            OnInfoClick();
        else if (Material.IsAvailable)
            FindAbove<IMaterialClicked>()?.OnMaterialClicked(id);
        else
            FindAbove<IModalPopupCreator>()?.Create(TM._("Destructible material only available for terrain"), "");
    }

    public void OnInfoClick()
    {
        var popup = PopupTemplate.Object.Copy().Get<MaterialPurchasePopup>()!;
        var stack = FindAbove<IUIStack>();
        // Clears the submenu group before the push, so that another click replaces an open popup
        // instead of stacking a second one.
        stack?.PopGroups(UIGroupFlags.InventoryUISubMenu);
        stack?.Push(popup.Object, UIPushOption.Blocking, null, UIGroupFlags.InventoryUISubMenu, Object);
        popup.Initialize(id, OnBought);
    }

    void OnBought()
    {
        // The player may have closed the window in the meantime.
        if (IsDestroyed)
            return;
        LockedImage.SetActive(false);
        // Repeats the click. The popup has stored the unlock by now, so this gets past the lock
        // and selects the material.
        OnClick();
    }
}

/// <summary>Describes a material, and sells it to players who don't own it.</summary>
public sealed class MaterialPurchasePopup : Component
{
    public required InventoryItemPreviewer Previewer { get; set; }

    public required PurchaseWindow Window { get; set; }

    public void Initialize(byte id, Action bought)
    {
        var (material, about) = (QBMaterialRepository.Current.GetMaterial(id), MaterialDescription.MaterialDescriptions[id]);
        Previewer.Show(material.Mesh!);
        if (material.IsUnlocked)
            Window.Describe(about.Name, about.Description);
        else
            Window.Offer(new(about.Name, about.Description, () => material.UnlockPriceGold, Purchase) { BoughtElsewhere = Unlock });

        void Purchase() => Window.Pay(new(QBProductType.MaterialUnlock, new(Material: id)), _ =>
        {
            // Must come before the callback: the slot checks the lock again there and would
            // otherwise open another popup.
            Unlock();
            bought();
        });

        // Also serves as BoughtElsewhere, where it runs without the slot's callback, so that the
        // material is unlocked but not selected.
        void Unlock() => QBMaterialRepository.Current.SetMaterialUnlocked(id, true);
    }
}
