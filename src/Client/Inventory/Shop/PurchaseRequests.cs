using Pavuro.Client.Session;

namespace Pavuro.Client.Inventory;

/// <summary>Requests for everything that players can buy.</summary>
public static class PurchaseRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>Screens use <see cref="PurchaseWindow.Pay"/>, which waits for the response.</summary>
        public void Purchase(PurchaseProduct request, Action<Answer>? onAnswer = null)
        {
            if (request.Product.Item is { } item)
                Log.Info($"Purchase item with id: {item}");
            requests.Ask(request, onAnswer);
        }

        public void RequestUpdateGoldResponse() => requests.Send(new UpdateGold());
    }
}
