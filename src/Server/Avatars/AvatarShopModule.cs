/*
 * Sells the bodies of StartingBodies.ForSale and those that players put up, under one range of
 * ids: the former count from 1, the latter from 1001, because their table's sequence starts at
 * 1000. SendLists shows a joining player what is left to buy, and Sell looks the id up again when
 * a purchase comes in, since offers can change in between.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Sells complete avatars. Some come with the game, and players offer others.</summary>
sealed class AvatarShopModule(Room room) : RoomModule(room)
{
    const int PriceOfHouse = 250, MaxShown = 100, MaxNameLength = 100, PictureSize = 512;

    /// <summary>Maximum bytes of packages in one message.</summary>
    const int BatchSize = 200_000;

    static readonly RateLimit offering = new(0.2, 10);

    AvatarOfferStore Offers => Room.Server.Get<AvatarOfferStore>();

    public override void Register(OperationTable operations)
    {
        Room.Get<PurchaseModule>().Sell(QBProductType.Avatar, Sell);
        operations.Answer<AddAvatarToAvatarShopInventory>(Permission.Shape, Offer, offering);
        operations.Answer<DeleteAvatarFromShopInventory>(Permission.Shape, (sender, request) =>
        {
            var avatar = Room.Get<AvatarEditorModule>().Find(sender, request.Avatar).Value;
            Offers.Withdraw(avatar.Id);
            Room.Get<AvatarEditorModule>().TellOffer(avatar);
        }, offering);
    }

    /// <summary>Sends everything that others sell and that the player hasn't bought yet.</summary>
    public override void SendLists(Player joiner)
    {
        if (Room.Mode != QBGameMode.CharacterEditor)
            return;
        var bought = BoughtBy(joiner);
        var batch = new OrderedDictionary<int, AvatarShopRecord>();
        int slot = 0, size = 0;
        // The id of a house body is its position plus one, and purchases are stored under it, so
        // reordering ForSale would change what players have already bought. MaxShown applies
        // before the player's own and bought offers are left out, so fewer may appear.
        foreach (var (id, price, body, name) in StartingBodies.ForSale.Select((body, i) => (i + 1, PriceOfHouse, body, (string?)null))
            .Concat(Offers.Newest(MaxShown).Where(made => made.Offer.Seller != joiner.Profile.Id)
                .Select(made => (made.Offer.Id, AvatarOffer.PriceOfPlayers, made.Body, (string?)made.Offer.Name))))
        {
            if (bought.Contains(id.ToString()))
                continue;
            // Slots keep counting across batches, and skipped avatars leave no gap.
            batch.Add(id, new(body, price, slot++, name));
            size += body.Length;
            // The package that reaches the limit still belongs to the batch: 150,000 and then
            // 80,000 bytes go out together.
            if (size < BatchSize)
                continue;
            joiner.Send(new AvatarShopListed(batch));
            (batch, size) = ([], 0);
        }
        joiner.Send(new AvatarShopListed(batch));
    }

    Offer Sell(Player buyer, Product request)
    {
        // With four house bodies, 4 gives ForSale[3], while 5 is looked up among the players'
        // offers. Sellers can't buy their own.
        var (id, price, body, work) = request.Avatar switch
        {
            > 0 and int house when house <= StartingBodies.ForSale.Length =>
                (house, PriceOfHouse, StartingBodies.ForSale[house - 1], (Creation?)null),
            { } number when Offers.Find(number) is { } offer && offer.Seller != buyer.Profile.Id =>
                (number, AvatarOffer.PriceOfPlayers, Offers.BodyOf(number), new([offer.Seller])),
            _ => throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold),
        };
        if (BoughtBy(buyer).Contains(id.ToString()))
            throw new PurchaseRejectedException(QBPurchaseReturnCode.AlreadyPurchased);
        // The action keeps the body read above, so a withdrawal before it runs doesn't affect the
        // buyer.
        return new(id.ToString(), price, () =>
        {
            // IsBought keeps the buyer from offering this copy again.
            Room.Server.Get<AvatarStore>().Add(buyer.Profile.Id, new() { IsBought = true }, body);
            // Sent after the response, when everything is saved.
            Room.Server.Players.PostTo(buyer.Profile.Id, player => player.Room.Get<AvatarEditorModule>().Renew(player));
            return null;
        }, Work: work);
    }

    void Offer(Player sender, AddAvatarToAvatarShopInventory request)
    {
        var avatar = Room.Get<AvatarEditorModule>().Find(sender, request.Avatar).Value;
        // Cleaned and trimmed before the length check, so a name of only spaces is rejected.
        string name = ChatText.Clean(request.Name).Trim();
        if (avatar.IsBought || sender.Profile.Level < BuilderInventoryModule.MarketPlaceLevel || name.Length is 0 or > MaxNameLength)
            throw new RejectedException("The avatar, its name or the player's level doesn't allow a sale");
        // The latest changes are part of the offer.
        Room.Get<AvatarEditorModule>().Update();
        // The picture is taken before anything is stored, so if that throws, an earlier offer
        // remains.
        Offers.Offer(avatar, name, Room.Server.Get<AvatarStore>().BodyOf(avatar.Id),
            Room.Get<ImageUploadModule>().Take(sender, PictureSize));
        Room.Get<AvatarEditorModule>().TellOffer(avatar);
    }

    HashSet<string> BoughtBy(Player player) => Room.Server.Get<PurchaseStore>().OwnedBy(player.Profile, QBProductType.Avatar);
}
