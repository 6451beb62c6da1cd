namespace Pavuro.Model;

/// <summary>Buys a product. The response's return code is a <see cref="QBPurchaseReturnCode"/>.</summary>
[Operation(QBOperationCodes.PurchaseProduct)]
public sealed record PurchaseProduct([Key(94)] QBProductType Type, [Key(95)] Product Product) : IOperation<PurchaseAnswer>;

/// <summary>The product to buy. Each type of product uses its own values.</summary>
/// <param name="Accessory">A streamed asset.</param>
/// <param name="Number">The id of a theme or accessory bundle.</param>
/// <param name="Settings">The settings of a theme.</param>
/// <param name="Choice">The number of a tier or the name of a booster.</param>
public sealed record Product([Key(103)] int? Material = null, [Key(9)] int? Item = null, [Key(126)] int? Avatar = null,
    [Key(105)] int? Accessory = null, [Key(191)] int? Number = null, [Key(207)] DataDictionary? Settings = null,
    [Key(245)] object? Choice = null);

/// <param name="Product">Additional information about the product, if any.</param>
/// <param name="Gold">The buyer's remaining gold after a successful purchase.</param>
public sealed record PurchaseAnswer([Key(95)] ParameterTable? Product = null, [Key(130)] int? Gold = null);

/// <summary>Requests the player's gold.</summary>
[Operation(QBOperationCodes.UpdateGold)]
public sealed record UpdateGold : IOperation<GoldAnswer>;

public sealed record GoldAnswer([Key(130)] int? Gold);

/// <summary>A player has bought an item that they were testing. All its copies now belong to them.</summary>
[Event(QBEventCodes.SetWorldObjectsToPurchasedEvent)]
public sealed record WorldObjectsPurchased([Key(11)] int ProfileId, [Key(40)] int Item) : IEvent;

public sealed partial record JoinAnswer
{
    /// <summary>By table name. Each entry is an array of numbers that starts with the gold price.</summary>
    [Key(182)] public DataDictionary Prices { get; set; } = [];
}
