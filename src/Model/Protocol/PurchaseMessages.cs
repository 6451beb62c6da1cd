namespace Pavuro.Model;

/// <summary>Buys something. The answer's return code is a <see cref="QBPurchaseReturnCode"/>.</summary>
/// <param name="Product">What exactly; the keys depend on the type.</param>
[Operation(QBOperationCodes.PurchaseProduct)]
public sealed record PurchaseProduct([Key(94)] QBProductType Type, [Key(95)] ParameterTable Product) : IOperation<PurchaseAnswer>;

/// <param name="Product">What the seller tells about it, if anything.</param>
/// <param name="Gold">What the buyer has left, if he bought.</param>
public sealed record PurchaseAnswer([Key(95)] ParameterTable? Product = null, [Key(130)] int? Gold = null);

/// <summary>Asks how much gold the player has.</summary>
[Operation(QBOperationCodes.UpdateGold)]
public sealed record UpdateGold : IOperation<GoldAnswer>;

public sealed record GoldAnswer([Key(130)] int? Gold);

/// <summary>A player has bought what he had only tried out: it is his now wherever it stands.</summary>
[Event(QBEventCodes.SetWorldObjectsToPurchasedEvent)]
public sealed record WorldObjectsPurchased([Key(11)] int ProfileId, [Key(40)] int Item) : IEvent;
