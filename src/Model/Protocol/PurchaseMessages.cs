namespace Pavuro.Model;

/// <summary>Buys something. The answer's return code is a <see cref="QBPurchaseReturnCode"/>.</summary>
[Operation(QBOperationCodes.PurchaseProduct)]
public sealed record PurchaseProduct([Key(94)] QBProductType Type, [Key(95)] Product Product) : IOperation<PurchaseAnswer>;

/// <summary>What exactly is bought. Each type of product fills in its own.</summary>
/// <param name="Accessory">A streamed asset.</param>
/// <param name="Number">Of a theme or a bundle of accessories.</param>
/// <param name="Settings">Of a theme.</param>
/// <param name="Choice">The number of a tier or the name of a booster.</param>
public sealed record Product([Key(103)] int? Material = null, [Key(9)] int? Item = null, [Key(126)] int? Avatar = null,
    [Key(105)] int? Accessory = null, [Key(191)] int? Number = null, [Key(207)] DataDictionary? Settings = null,
    [Key(245)] object? Choice = null);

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

public sealed partial record JoinAnswer
{
    /// <summary>By the names of the tables; each is an array of numbers that begins with the gold.</summary>
    [Key(182)] public DataDictionary Prices { get; set; } = [];
}
