/*
 * Names the keys by which screens look up looks and sounds in the tables of Styles, and the
 * rarities that those tables describe. A key without a table entry still compiles: the lookup then
 * logs an error and uses a fallback. Where members have no written number, their position is their
 * number, so inserting or reordering one shifts those after it, while appending one at the end
 * doesn't.
 */
namespace Pavuro.Client.UI;

// Names that screens use instead of specific colors, fonts and sounds. Settings of objects in worlds may contain them too, so their numbers
// must not change.

public enum ButtonStyle
{
    TabButton,
    RegularButton,
    PlayModeButton,
}

public enum TextStyle
{
    ButtonText,
    PagesText,
    BodyText,
    HeaderText,
    ConsoleText,
    PurchaseText,
    TabText,
    BoldButtonText,
    BoldHeaderText,
}

public enum EffectStyle
{
    Background,
    Purchase,
    RegularButton,
    HardGradient,
    ReverseGradient,
    LighGradient,
    PlayModeUI,
    Outline,
}

public enum SoundStyle
{
    /// <summary>
    /// Being 0, this is also the sound of a ControlSound whose Style was never set.
    /// </summary>
    ButtonClick,
    /// <summary>
    /// Styles.PlayUISound returns before its lookup for this one, so controls stay silent without
    /// needing a table entry.
    /// </summary>
    NoSound,
    ScreenshotTaken,
    FirstTimeElementShown,
    RoundWon,
    RoundLost,
    LevelReached,
    TierReached,
    PlayerJoined,
    GoldReceived,
    ExperienceGained,
}

/// <summary>The rarity of an accessory, which depends on its price or required level.</summary>
public enum AccessoryRarity
{
    Common,
    Uncommon,
    Rare,
    Epic,
    Legendary,
}

/// <summary>
/// The numbers have gaps, such as 12 and 19. None is 0, so an unset value matches no member.
/// </summary>
public enum ColorStyle
{
    DarkNavyBlue = 1,
    Black = 6,
    TeamNone = 7,
    TeamBlue = 8,
    TeamRed = 9,
    TeamYellow = 10,
    TeamGreen = 11,
    White = 13,
    Dark = 14,
    TransparentDark = 15,
    TransparentBlue = 16,
    LightBlue = 17,
    LightGray = 18,
    TransparentLight = 20,
    NeonGreen = 21,
    TransparentHeavyDark = 22,
    AlmostWhite = 23,
    Golden = 24,
    BackgroundBlue = 25,
    OffWhite = 26,
    OffWhiteTransparent = 27,
    Gray = 28,
    FriendGreen = 29,
    Healthbar = 30,
    HealthbarBackground = 31,
    XPBar = 32,
    XPBarBackground = 33,
    HealthbarProgressBarSeparator = 34,
    XPProgressBarSeparator = 35,
    ShieldBar = 36,
    HealthLost = 37,
    LocalPlayerBackground = 38,
    FriendListBackground = 39,
    TeamRedDark = 40,
    TeamBlueDark = 41,
    TeamYellowDark = 42,
    TeamGreenDark = 43,
    ConfirmationColor = 44,
    CancelColor = 45,
    TeamNoneDark = 46,
    GrayTransparent = 47,
    SelectedTab = 48,
    ButtonSuccess = 49,
    ButtonRed = 50,
    ButtonBlue = 51,
    ButtonYellow = 52,
    ButtonGreen = 53,
    Success = 54,
    Error = 55,
    DisabledButton = 56,
    OffGray = 57,
    BackgroundBlocker = 58,
    HeaderGray = 59,
    ButtonBlack = 60,
    EliteYellow = 61,
    PositiveGreen = 62,
    NegativeRed = 63,
    EarningsYellow = 64,
}
