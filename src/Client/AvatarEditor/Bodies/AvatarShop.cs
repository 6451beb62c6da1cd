/*
 * Fills a page with avatars from the shop repository and leads the player from a small preview to
 * a purchase. Each avatar's data is unpacked into a package that the shop owns, and the previews
 * only borrow the body inside it. Pressing an item makes the shop push a popup, which asks for
 * confirmation in a further window and pays through it. After payment the avatar leaves the
 * repository, the shop closes, and the avatar row receives the new body. Turning a page destroys
 * the old packages and unpacks new ones.
 */
using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Sells avatars made by other players, several on each page. They rotate.</summary>
public sealed class AvatarShop : Component
{
    /// <summary>
    /// Owns the packages behind the bodies on the current page. Bodies taken from them must not be
    /// used after Clear.
    /// </summary>
    readonly List<PavuroPackageClient> packages = [];
    TabState page = null!;

    public required InventoryController Inventory { get; set; }

    public required AvatarShopPreviewItem ItemTemplate { get; set; }

    public required AvatarPurchasePopup PopupTemplate { get; set; }

    /// <summary>The page controls, if there are several pages.</summary>
    public required SceneObject PageButtons { get; set; }

    public required Text Pages { get; set; }

    /// <summary>Visible if there are no avatars for sale.</summary>
    public required SceneObject Empty { get; set; }

    public int SlotsPerPage { get; set; } = 6;

    /// <summary>
    /// The popup's Start reads the item and body, so they are set right after copying. The body
    /// still belongs to this shop's packages.
    /// </summary>
    public void Open(AvatarShopPreviewItem item)
    {
        var popup = PopupTemplate.Object.Copy().Get<AvatarPurchasePopup>()!;
        (popup.Item, popup.Body, popup.Shop) = (item.Item, item.Body, this);
        FindAbove<IUIStack>()?.Push(popup.Object, UIPushOption.Blocking, null, UIGroupFlags.InventoryUISubMenu, opener: Object);
    }

    protected override void Start()
    {
        page = new(TM._("Avatars"), SlotsPerPage);
        Inventory.Initialize(SlotsPerPage);
        // The page has to turn before Show, which reads the current page and its slot range.
        Inventory.OnPageTurned = direction =>
        {
            page.UpdatePage(direction);
            Show();
        };
        Show();
    }

    protected override void OnDestroy() => Clear();

    void Show()
    {
        Clear();
        var avatars = QBGameControllerBase.Game.AvatarShopRepository.Items;
        // The repository is read anew each time and may have shrunk after a purchase, so the count
        // is updated before the page is set again.
        page.SlotCount = avatars.Count;
        page.SetPage(page.CurrentPage);
        Inventory.Open(0, page);
        PageButtons.SetActive(page.MaxPages > 1);
        Pages.Value = $"{page.CurrentPage}/{page.MaxPages}";
        Empty.SetActive(avatars.Count == 0);
        // Counts only avatars that could be read, so a broken one leaves no gap. If the second of
        // six fails, the third takes slot 1 and the page shows five.
        int index = 0;
        foreach (var avatar in avatars.Skip(page.SlotRange.First).Take(SlotsPerPage))
        {
            if (Unpack(avatar).OrNull() is not { } body)
                continue;
            var item = ItemTemplate.Object.Copy().Get<AvatarShopPreviewItem>()!;
            Inventory.AddObject(item.Object, index++);
            item.Show(avatar, body);
        }
    }

    /// <summary>The data comes from other players. Avatars that can't be read aren't offered.</summary>
    QBBodyObject? Unpack(AvatarRepositoryItem avatar)
    {
        try
        {
            var package = new PavuroPackageClient(new BytePacker(avatar.Data), readRuntimeValues: false);
            // Listed before it is initialized, so that Clear also destroys a package whose later
            // steps throw.
            packages.Add(package);
            package.InventoryInitialize();
            package.Root!.SceneObject.SetActive(false);
            // A root of another type makes the cast throw, which rejects the avatar like any other
            // unreadable data.
            return (QBBodyObject)package.Root.Component!;
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            Log.Warning($"Couldn't show the avatar {avatar.Name}: {exception.Message}");
            return null;
        }
    }

    void Clear()
    {
        packages.ForEach(package => package.Destroy());
        packages.Clear();
    }
}

/// <summary>A slowly rotating avatar in the shop.</summary>
public sealed class AvatarShopPreviewItem : Component
{
    /// <summary>
    /// A full turn takes about 39 seconds (360 / 9.3).
    /// </summary>
    const float DegreesPerSecond = 9.3f;

    public required OutfitPreviewer Previewer { get; set; }

    public required Text Price { get; set; }

    public required Text Name { get; set; }

    public AvatarRepositoryItem Item { get; private set; } = null!;

    public QBBodyObject Body { get; private set; } = null!;

    public void Show(AvatarRepositoryItem item, QBBodyObject body)
    {
        (Item, Body) = (item, body);
        Price.Value = Digits.AmountOf(item.PriceGold);
        Name.Value = item.Title;
        Previewer.Show(body);
    }

    public void OnPressed() => FindAbove<AvatarShop>()?.Open(this);

    protected override void Update() => Previewer.Turned += DegreesPerSecond * Time.Delta;
}

/// <summary>Shows a large preview of an avatar with its price. After buying it, the player uses it immediately.</summary>
public sealed class AvatarPurchasePopup : Component
{
    const float DegreesPerSecond = 15;

    public AvatarRepositoryItem Item { get; set; } = null!;

    public QBBodyObject Body { get; set; } = null!;

    public AvatarShop Shop { get; set; } = null!;

    public required OutfitPreviewer Previewer { get; set; }

    public required PriceLine Price { get; set; }

    public required Text Name { get; set; }

    /// <summary>Asks for confirmation before the avatar is bought.</summary>
    public required PurchaseWindow QuestionTemplate { get; set; }

    /// <summary>
    /// The question gets its own preview of the same body. Its window is passed on to Buy, because
    /// the payment runs through it.
    /// </summary>
    public void Purchase()
    {
        var question = QuestionTemplate.Object.Copy();
        FindAbove<IUIStack>()?.Push(question, UIPushOption.Blocking, null, UIGroupFlags.Popup, opener: Object);
        question.GetBelow<OutfitPreviewer>()!.Show(Body);
        var window = question.Get<PurchaseWindow>()!;
        window.Offer(new(TM._("Purchase Avatar?"), Item.Title, () => Item.PriceGold, () => Buy(window)));
    }

    protected override void Start()
    {
        Price.Show(Item.PriceGold);
        Name.Value = Item.Title;
        // Avatars may have an empty title, in which case the name's object is hidden.
        Name.Object.SetActive(Item.Title.Length > 0);
        Previewer.Show(Body);
    }

    protected override void Update() => Previewer.Turned += DegreesPerSecond * Time.Delta;

    void Buy(PurchaseWindow window)
    {
        // Looked up before paying, because the callback closes the shop and still needs both
        // afterwards.
        var (stack, row) = (FindAbove<IUIStack>()!, FindAbove<DesktopAvatarEditModeController>()!.Row);
        window.Pay(new(QBProductType.Avatar, new(Avatar: Item.AvatarID)), _ =>
        {
            QBGameControllerBase.Game.AvatarShopRepository.Remove(Item);
            stack.Close(Shop.Object);
            // The purchased avatar arrives as a new body, separate from the previewed one. It
            // joins the row before its picture is taken, and the picture is destroyed here once it
            // has been handed to the upload.
            row.AwaitBody(body =>
            {
                row.Add(body);
                var picture = AvatarPictures.TakeWhole(body);
                AvatarPictureDialog.Upload(row, picture, TM._("New avatar purchased!"));
                picture.Destroy();
            }, isRequested: true);
        });
    }
}
