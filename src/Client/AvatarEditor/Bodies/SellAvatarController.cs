/*
 * Offers one of the player's avatars in the shop under a chosen name, or withdraws it. Start takes
 * a picture and fills in the current offer, so Body must be set before. Selling uploads the
 * picture first and then sends the listing request, with a waiting popup until either step fails
 * or the answer comes. Answers may arrive after the window has closed, so the callbacks use a
 * stack and popup creator that were looked up beforehand.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Lets players put an avatar up for sale, update the offer, or remove it.</summary>
public sealed class SellAvatarController : Component
{
    /// <summary>
    /// Owned by this window. Null until the picture has been taken, and until then Sell does
    /// nothing.
    /// </summary>
    Texture? picture;
    /// <summary>
    /// The state that was last displayed, which Update compares with the current one.
    /// </summary>
    bool wasLevelTooLow;

    public QBBody Body { get; set; } = null!;

    public required RawImage Picture { get; set; }

    public required InputField NameField { get; set; }

    public required Button SellButton { get; set; }

    public required Text SellButtonText { get; set; }

    public required Button RemoveButton { get; set; }

    /// <summary>The price for other players.</summary>
    public required PriceLine Price { get; set; }

    /// <summary>The reason why the avatar can't be sold.</summary>
    public required Text Obstacle { get; set; }

    static QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>
    /// Looked up on each use by the body's world object id, and null if there is no entry for it.
    /// </summary>
    QbAvatarMetaData? Avatar => Game.AvatarMetaDataWoMap.TryGetValue(Body.Id, out var avatar) ? avatar : null;

    public void Sell()
    {
        string name = NameField.Value.Trim();
        // Checks again what the button requires, and also the picture, which the button doesn't
        // take into account.
        if (picture == null || Avatar is not { CanBeSoldOnMarketPlace: true } avatar || name.Length == 0)
            return;
        var (stack, popups, body) = (FindAbove<IUIStack>()!, FindAbove<IModalPopupCreator>()!, Body);
        var waiting = popups.Create().Object;
        // The listing request is only sent once the upload has succeeded. A failed upload goes
        // straight to the failure message.
        DataUploadManager.UploadData(picture.EncodePng(), () => QBGameControllerBase.OperationRequests
            .AddAvatarToAvatarShopInventory(body.Id, name, answer => ShowResult(answer.IsDone)), () => ShowResult(false));

        void ShowResult(bool isDone)
        {
            stack.Close(waiting);
            if (isDone)
                stack.Close(Object);
            // The order matters: success comes first, then the level, then general failures. A
            // failed update by a player whose level is too low therefore shows the required level
            // instead of "Failed to update Avatar."
            popups.Create((isDone, avatar.IsOnMarketPlace) switch
            {
                (true, false) => TM._("Avatar is now available in your shop."),
                (true, true) => TM._("Avatar updated in your shop."),
                _ when IsLevelTooLow => LevelText,
                (false, true) => TM._("Failed to update Avatar."),
                _ => TM._("Failed to put Avatar in your shop."),
            }, "");
        }
    }

    public void Remove()
    {
        var (stack, popups) = (FindAbove<IUIStack>()!, FindAbove<IModalPopupCreator>()!);
        var waiting = popups.Create().Object;
        QBGameControllerBase.OperationRequests.DeleteAvatarFromShopInventory(Body.Id, answer =>
        {
            stack.Close(waiting);
            // The player may have closed the window in the meantime. The result still pops up, but
            // the buttons are left alone.
            if (answer.IsDone && !IsDestroyed)
                ShowOffer(isListed: false);
            popups.Create(answer.IsDone ? TM._("Avatar removed from your shop.") : TM._("Failed to remove Avatar from your shop."), "");
        });
    }

    protected override void Start()
    {
        // The window is only being previewed.
        if (Body == null)
            return;
        Picture.Enabled = false;
        AvatarPictures.TakeBare(Body, ShowPicture);
        NameField.Value = Avatar?.Name ?? "";
        Price.Show(Avatar?.PriceGold ?? 0);
        ShowOffer(Avatar is { IsOnMarketPlace: true });
        NameField.Changed += _ => ShowWhetherPossible();
        // Sets the initial state for the name filled in above, since the handler only reacts to
        // later changes.
        ShowWhetherPossible();
        if (!IsLevelTooLow && NameField.Value.Length == 0)
            NameField.Activate();
    }

    /// <summary>The player's level may arrive while the window is open.</summary>
    protected override void Update()
    {
        // Refreshes only when the result flips, not on every frame.
        if (Body != null && wasLevelTooLow != IsLevelTooLow)
            ShowWhetherPossible();
    }

    protected override void OnDestroy() => picture.OrNull()?.Destroy();

    /// <summary>
    /// Reaching the level is enough: if 10 is required, 9 is too low and 10 is not.
    /// </summary>
    static bool IsLevelTooLow => QBGameControllerBase.LocalPlayer.Level < Game.MarketPlaceLevel;

    static string LevelText => string.Format(TM._("You need to be level {0} to place avatar in shop"), Game.MarketPlaceLevel);

    void ShowPicture(Texture taken)
    {
        // The window closed before the picture was ready. OnDestroy has already run, so the
        // texture has to be destroyed here.
        if (IsDestroyed)
        {
            taken.Destroy();
            return;
        }
        Picture.Texture = picture = taken;
        Picture.Enabled = true;
    }

    void ShowOffer(bool isListed)
    {
        SellButtonText.Value = isListed ? TM._("Update") : TM._("Sell");
        RemoveButton.Object.SetActive(isListed);
    }

    void ShowWhetherPossible()
    {
        wasLevelTooLow = IsLevelTooLow;
        // A name of only spaces counts as empty, as it does in Sell.
        SellButton.Interactable = Avatar is { CanBeSoldOnMarketPlace: true } && !wasLevelTooLow && NameField.Value.Trim().Length > 0;
        Obstacle.Value = IsLevelTooLow ? LevelText : "";
        Obstacle.Object.SetActive(IsLevelTooLow);
    }
}
