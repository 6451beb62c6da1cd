using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Why something isn't sold, as a code for which clients have a text.</summary>
public sealed class PurchaseRejectedException(QBPurchaseReturnCode code) : Exception(code.ToString())
{
    public QBPurchaseReturnCode Code { get; } = code;
}
