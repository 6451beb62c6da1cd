using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Rejects a purchase. Clients show a text for each code.</summary>
public sealed class PurchaseRejectedException(QBPurchaseReturnCode code) : Exception(code.ToString())
{
    public QBPurchaseReturnCode Code { get; } = code;
}
