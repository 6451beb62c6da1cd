namespace Pavuro.Model;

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

public readonly record struct Price(int Gold)
{
    /// <summary>Prices are received as arrays, of which only the gold is used.</summary>
    public Price(int[] price) : this(price[0]) { }
}

/// <summary>The result of a purchase.</summary>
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
    /// <summary>Maximum similarity to the original item at which a cube model can be sold.</summary>
    public const float CompareThreshold = 0.7f;

    /// <summary>The English default name of a player's model.</summary>
    public const string UnnamedModel = "Cube Model";

    /// <summary>The duration of a game-coin boost in ms.</summary>
    public const int GameCoinBoostTime = 720_000;
}
