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
