using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Handles purchases. Other modules register what they sell in their <see cref="RoomModule.Register"/>. The server determines the price and
/// the buyer's gold, and always sends the result, because the client waits for it.
/// </summary>
public sealed class PurchaseModule(Room room) : RoomModule(room)
{
    readonly Dictionary<QBProductType, Func<Player, Product, Offer>> counters = [];

    /// <summary>Registers the seller of a kind of product. It checks the request and makes an offer, or rejects it.</summary>
    public void Sell(QBProductType type, Func<Player, Product, Offer> seller) => counters.Add(type, seller);

    public override void Register(OperationTable operations)
    {
        operations.Answer<UpdateGold, GoldAnswer>(Permission.Present, (sender, _) => new(sender.Profile.User.Gold));
        operations.On<PurchaseProduct>(Permission.Present, Purchase, new(1, 20), buyer =>
            Answer(buyer, QBPurchaseReturnCode.Failed, new()));
    }

    void Purchase(Player buyer, PurchaseProduct wish)
    {
        var answer = new PurchaseAnswer();
        var code = QBPurchaseReturnCode.Success;
        try
        {
            answer = new(Buy(buyer, wish.Type, wish.Product), buyer.Profile.User.Gold);
            // The account may be in other worlds at the same time.
            Room.Server.Players.PostTo(buyer.Profile.Id, player =>
            {
                if (player != buyer)
                    TellGold(player);
            });
        }
        catch (PurchaseRejectedException refusal)
        {
            code = refusal.Code;
        }
        catch (RejectedException refusal)
        {
            Room.LogClientError(buyer, $"Can't buy that. {refusal.Message}");
            code = QBPurchaseReturnCode.Failed;
        }
        Answer(buyer, code, answer);
    }

    static void Answer(Player buyer, QBPurchaseReturnCode code, PurchaseAnswer answer) =>
        buyer.Connection.Answer<PurchaseProduct, PurchaseAnswer>((short)code, answer);

    /// <summary>Sends a player their current gold. Clients accept this response without a request.</summary>
    public static void TellGold(Player player) => player.Connection.Answer<UpdateGold, GoldAnswer>(0, new(player.Profile.User.Gold));

    ParameterTable? Buy(Player buyer, QBProductType type, Product wish)
    {
        if (buyer.Profile.IsGuest)
            throw new PurchaseRejectedException(QBPurchaseReturnCode.Failed);
        if (!counters.TryGetValue(type, out var seller))
            throw new PurchaseRejectedException(QBPurchaseReturnCode.ProductSubtypeNotSold);
        Offer? offer = null;
        ParameterTable? delivered = null;
        // In one transaction, because the buyer may be shopping in another world at the same time.
        buyer.Account.Change(profile =>
        {
            offer = seller(buyer, wish);
            if (profile.User.Gold < offer.Gold)
                throw new PurchaseRejectedException(QBPurchaseReturnCode.InsufficientFunds);
            delivered = offer.Deliver();
            profile.User.Gold -= offer.Gold;
            var shares = offer.Work is { } work ? Room.Get<EarningsModule>().Share(buyer, work, offer.Gold) : [];
            Room.Server.Get<PurchaseStore>().Add(profile, type, offer.Item, offer.Gold, shares);
        });
        offer!.Tell?.Invoke();
        return delivered;
    }
}
