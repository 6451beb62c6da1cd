namespace Pavuro.Model;

/// <summary>
/// The keys under which values travel in operations, answers and events. A key means the same thing wherever it stands in
/// the table of a message; tables inside have keys of their own, unless they carry the fields of an item or a player.
/// Positions (24 to 26), rotations (27 to 30) and scales (31 to 33) are read and written by <see cref="TransformHelper"/>.
/// </summary>
public static class Param
{
    /// <summary>Names by number.</summary>
    public const byte Names = 1;

    /// <summary>Whether more of the list follows.</summary>
    public const byte MoreItems = 7;
    public const byte ProfileId = 11;

    /// <summary>The players who are there, by actor.</summary>
    public const byte Users = 13;
    public const byte Ownership = 14;
    public const byte Region = 16;
    public const byte ObjectType = 17;
    public const byte Data = 18;
    public const byte RemovedData = 19;

    /// <summary>The actor who owns an object.</summary>
    public const byte Owner = 20;

    /// <summary>The world object that a message is about.</summary>
    public const byte Object = 22;
    public const byte Group = 23;
    public const byte Scale = 34;

    /// <summary>In ms, of the server's clock or of the logic's.</summary>
    public const byte Time = 35;
    public const byte TransformType = 36;

    /// <summary>Whether an object stays when its owner leaves.</summary>
    public const byte StaysOnLeave = 39;
    public const byte Item = 40;
    public const byte ItemType = 41;
    public const byte ItemName = 42;
    public const byte ItemData = 43;
    public const byte ItemSlot = 45;
    public const byte Slots = 46;
    public const byte Prototype = 47;
    public const byte CubeDeltas = 49;
    public const byte Friends = 51;

    /// <summary>The number of a friendship.</summary>
    public const byte Friendship = 52;
    public const byte FriendProfileId = 53;
    public const byte FriendStatus = 54;
    public const byte LinkInput = 56;
    public const byte LinkOutput = 57;

    /// <summary>A link, or the first one of a copied tree.</summary>
    public const byte Link = 58;
    public const byte Locks = 63;
    public const byte HasNewPicture = 64;
    public const byte RoundState = 65;
    public const byte Duration = 66;
    public const byte StartTime = 67;
    public const byte ItemPrice = 69;
    public const byte RuntimeData = 70;
    public const byte PickupState = 71;

    /// <summary>Several world objects, each in its role.</summary>
    public const byte Objects = 72;

    /// <summary>The first of three keys, x, y and z; the direction stands in the three behind them.</summary>
    public const byte AimOrigin = 74;
    public const byte AimDirection = 77;
    public const byte IsPublished = 82;

    /// <summary>What one object tells another.</summary>
    public const byte ObjectMessage = 83;
    public const byte HasTransform = 84;
    public const byte XpGained = 85;
    public const byte World = 86;
    public const byte MessageType = 87;
    public const byte Message = 88;
    public const byte Team = 89;

    /// <summary>The first object link of a copied tree.</summary>
    public const byte ObjectLink = 92;
    public const byte Materials = 93;
    public const byte ProductType = 94;
    public const byte Product = 95;

    /// <summary>The number of a query whose result comes in batches.</summary>
    public const byte Query = 99;

    /// <summary>Whether more batches follow.</summary>
    public const byte MoreBatches = 100;
    public const byte ToRootGroup = 101;
    public const byte Material = 103;

    /// <summary>Where the streamed files are.</summary>
    public const byte StreamedFilesAddress = 104;
    public const byte StreamedAsset = 105;
    public const byte AccessorySlot = 113;
    public const byte Offset = 114;
    public const byte BuiltInItem = 115;
    public const byte GameMode = 116;
    public const byte ImageType = 117;
    public const byte IsPreview = 125;
    public const byte Avatar = 126;
    public const byte AsPreview = 127;
    public const byte PreviewOwner = 128;
    public const byte Achievement = 129;
    public const byte Gold = 130;
    public const byte BuiltInItems = 131;
    public const byte QueryType = 133;
    public const byte Description = 134;
    public const byte ShopItem = 135;
    public const byte ItemAuthor = 137;
    public const byte ItemIsResellable = 138;
    public const byte OriginalItem = 139;
    public const byte Seat = 141;
    public const byte SeatType = 142;

    /// <summary>How many: of a reward, or hours of a ban.</summary>
    public const byte Amount = 143;
    public const byte RewardType = 144;
    public const byte RewardReason = 145;
    public const byte LogText = 146;
    public const byte LogStackTrace = 147;
    public const byte LogType = 148;
    public const byte ItemCategory = 150;
    public const byte LogExtra = 153;

    /// <summary>A language and region such as en_US.</summary>
    public const byte Language = 154;

    /// <summary>A rotation in three bytes.</summary>
    public const byte CompressedRotation = 157;
    public const byte Statistics = 158;
    public const byte StatisticType = 159;
    public const byte Value = 160;

    /// <summary>Who else a statistic is about.</summary>
    public const byte OtherActor = 161;
    public const byte CountsForTeam = 162;
    public const byte IsIncrement = 163;
    public const byte AvatarMetaDataMap = 164;
    public const byte AvatarMetaData = 165;
    public const byte Name = 166;
    public const byte Token = 167;
    public const byte ClientSettings = 168;
    public const byte Level = 169;
    public const byte GameType = 170;
    public const byte NewToken = 171;
    public const byte NewWorldName = 172;

    /// <summary>Where the web services of the game are.</summary>
    public const byte ApiAddress = 174;
    public const byte MarketPlaceLevel = 181;
    public const byte Prices = 182;
    public const byte IsBoosted = 183;
    public const byte PublishLevel = 184;
    public const byte DevelopmentFilesAddress = 186;
    public const byte LogTags = 187;
    public const byte BuildTarget = 188;

    /// <summary>The number of whatever the message is about: a role's figure, an upload, a theme, an event of the first time.</summary>
    public const byte Id = 191;
    public const byte RewardsGold = 196;
    public const byte NotificationType = 199;
    public const byte Notification = 200;
    public const byte IsTemporary = 203;
    public const byte IsActive = 204;

    /// <summary>A record as JSON, or settings.</summary>
    public const byte MetaData = 207;

    /// <summary>Yes or no, to whatever the message asks.</summary>
    public const byte Flag = 208;
    public const byte RenewalsLeft = 209;

    /// <summary>How many subscribers were there to raise a gain of experience.</summary>
    public const byte MemberCount = 209;
    public const byte IsReady = 210;
    public const byte ThemesEnabled = 212;
    public const byte PostGameAdInterval = 215;
    public const byte MouseSensitivity = 216;
    public const byte ClientVersion = 217;
    public const byte XpRewardType = 219;
    public const byte Xp = 220;
    public const byte ModerationAction = 222;
    public const byte PlanetData = 223;
    public const byte UserProfile = 224;
    public const byte AdConsentAddress = 225;
    public const byte MainPageAddress = 226;
    public const byte GuestPromotionInterval = 228;
    public const byte GuestPromotionAddress = 229;
    public const byte GuestPromotionRedirects = 230;
    public const byte ElitePromotionEnabled = 231;
    public const byte ElitePromotionInterval = 232;
    public const byte ReviveFlags = 233;
    public const byte AdTimeout = 234;
    public const byte AdTimeoutCounts = 236;
    public const byte AdPause = 239;

    /// <summary>What the message is there for: bytes, a table or JSON.</summary>
    public const byte Payload = 245;

    /// <summary>The number of a player in the running game.</summary>
    public const byte Actor = 254;
}
