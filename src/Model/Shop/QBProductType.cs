namespace Pavuro.Model;

/// <summary>What can be bought for gold.</summary>
public enum QBProductType
{
    MaterialUnlock = 0,
    PremiumCubeModel = 1,
    Accessory = 2,
    Item = 3,
    Avatar = 4,
    RespawnNow = 5,
    GameCoinBooster = 6,
    MarketPlaceAvatar = 7,
    Theme = 8,
    AccessoryBundle = 9,
    GamePassTier = 10,
    GameBooster = 11,
}

/// <summary>What something costs.</summary>
public readonly record struct Price(int Gold)
{
    /// <summary>Prices arrive as arrays, of which only the gold is used.</summary>
    public Price(int[] price) : this(price[0]) { }
}

/// <summary>How a purchase ended.</summary>
public enum QBPurchaseReturnCode
{
    Success = 0,
    InsufficientFunds = 1,
    AlreadyPurchased = 2,
    ProductSubtypeNotSold = 3,
    Failed = 4,
    TimeBasedAvailabilityExpired = 5,
    InsufficientLevel = 6,
}

public static class CommonValues
{
    /// <summary>A cube model may be sold when it is at most this alike to the item that it was made from.</summary>
    public const float CompareThreshold = 0.7f;

    /// <summary>What a model of one's own is called until it gets a name, in English.</summary>
    public const string UnnamedModel = "Cube Model";

    /// <summary>How long a game-coin boost lasts, in milliseconds.</summary>
    public const int GameCoinBoostTime = 720_000;
}
