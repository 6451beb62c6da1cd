using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Why something is not sold, in a way that the client can show.</summary>
public sealed class PurchaseRefusal(QBPurchaseReturnCode code) : Exception(code.ToString())
{
    public QBPurchaseReturnCode Code { get; } = code;
}
