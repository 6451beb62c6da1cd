/*
 * Fills a single Styles component with the tables that turn style keys into button colours, text
 * looks, colours, effects, sounds, team icons and rarities. Create builds the object and takes the
 * colour table, the longest one, from Colors. Shared values come from Look, Paint and the static
 * fields, so a change there reaches each entry that uses them, while literals apply only to their
 * own entry. To restyle something, first check whether its entry refers to a shared value.
 */
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The style tables of all screens, by name.</summary>
static class StyleTables
{
    /// <summary>
    /// These colours occur in more than one role. Each team colour is used as it is and, multiplied
    /// by 0.55, as the dark variant; blue also serves for buttons and, at half alpha, as
    /// TransparentBlue, and yellow for EliteYellow. The colour for experience is also the second
    /// colour of the Epic rarity, so changing it alters both the bar and that rarity.
    /// </summary>
    static readonly Color blue = Paint.TeamBlue, red = Paint.TeamRed, green = Paint.TeamGreen, yellow = Paint.TeamYellow,
        shield = "#5BC8F5", experience = "#9A6BE0";

    /// <summary>
    /// Each call builds new tables and asks Assets for the sounds and icons again, so one call per
    /// scene is enough. The result is an object without any visible part; it only carries the
    /// component. ScreensScene yields it before it builds the screens.
    /// </summary>
    internal static SceneObject Create() => new("Styles")
    {
        Components =
        {
            new Styles
            {
                // TabButton copies the default colours and replaces just Pressed and Disabled, so
                // other changes to the default reach it, too. In the effects further down, a
                // gradient is a pair of colours: white and a grey, where a lower grey means a
                // stronger gradient, such as 0.5 for HardGradient against 0.9 for RegularButton.
                // ReverseGradient puts the grey first. Rarities is a list whose entries name their
                // own rarity, in ascending order from Common to Legendary.
                Buttons = new()
                {
                    [ButtonStyle.TabButton] = ButtonColors.Default with { Pressed = Color.White, Disabled = new(0.7f, 0.7f, 0.7f) },
                    [ButtonStyle.RegularButton] = ButtonColors.Default,
                    [ButtonStyle.PlayModeButton] = ButtonColors.Default,
                },
                Texts = new()
                {
                    [TextStyle.ButtonText] = new(TextLook.Body),
                    [TextStyle.PagesText] = new(TextLook.Caption),
                    [TextStyle.BodyText] = new(TextLook.Body),
                    [TextStyle.HeaderText] = new(TextLook.Header),
                    [TextStyle.ConsoleText] = new(TextLook.Caption),
                    [TextStyle.PurchaseText] = new(TextLook.Number),
                    [TextStyle.TabText] = new(TextLook.Body),
                    [TextStyle.BoldButtonText] = new(TextLook.Body) { Bold = true },
                    [TextStyle.BoldHeaderText] = new(TextLook.Title),
                },
                Colors = Colors(),
                Effects = new()
                {
                    [EffectStyle.Background] = new() { Shadow = new(Color.Black.WithAlpha(0.4f), new(0, -3)) },
                    [EffectStyle.Purchase] =
                        new() { Shadow = new(Color.Black.WithAlpha(0.5f), new(0, -2)), Gradient = (Color.White, new(0.86f, 0.86f, 0.86f)) },
                    [EffectStyle.RegularButton] = new() { Gradient = (Color.White, new(0.9f, 0.9f, 0.9f)) },
                    [EffectStyle.HardGradient] = new() { Gradient = (Color.White, new(0.5f, 0.5f, 0.5f)) },
                    [EffectStyle.ReverseGradient] = new() { Gradient = (new(0.7f, 0.7f, 0.7f), Color.White) },
                    [EffectStyle.LighGradient] = new() { Gradient = (Color.White, new(0.8f, 0.8f, 0.8f)) },
                    [EffectStyle.PlayModeUI] = new() { Shadow = new(Color.Black.WithAlpha(0.6f), new(1, -2)) },
                    [EffectStyle.Outline] = new() { Outline = new(Color.Black.WithAlpha(0.8f), new(1.5f)) },
                },
                Sounds = new()
                {
                    [SoundStyle.ButtonClick] = Assets.Sound("interface/click"),
                    [SoundStyle.ScreenshotTaken] = Assets.Sound("interface/screenshot"),
                    [SoundStyle.FirstTimeElementShown] = Assets.Sound("interface/hint"),
                    [SoundStyle.RoundWon] = Assets.Sound("interface/round-won"),
                    [SoundStyle.RoundLost] = Assets.Sound("interface/round-lost"),
                    [SoundStyle.LevelReached] = Assets.Sound("interface/level-reached"),
                    [SoundStyle.TierReached] = Assets.Sound("interface/tier-reached"),
                    [SoundStyle.PlayerJoined] = Assets.Sound("interface/player-joined"),
                    [SoundStyle.ExperienceGained] = Assets.Sound("interface/experience"),
                    [SoundStyle.GoldReceived] = Assets.Sound("interface/purchase"),
                },
                TeamIcons = new()
                {
                    [QBTeam.Blue] = Assets.Texture("icons/team-blue"),
                    [QBTeam.Red] = Assets.Texture("icons/team-red"),
                    [QBTeam.Green] = Assets.Texture("icons/team-green"),
                    [QBTeam.Yellow] = Assets.Texture("icons/team-yellow"),
                    [QBTeam.None] = Assets.Texture("icons/team"),
                },
                Rarities =
                [
                    new(AccessoryRarity.Common, 100, 5, "#55647D", "#A3B0C2"),
                    new(AccessoryRarity.Uncommon, 500, 10, "#1F7A4A", Look.Confirm),
                    new(AccessoryRarity.Rare, 1000, 20, "#22549E", "#5B9BFF"),
                    new(AccessoryRarity.Epic, 5000, 35, "#5B3A96", experience),
                    new(AccessoryRarity.Legendary, 10000, 50, "#9A6410", Look.Accent),
                ],
            },
        },
    };

    /// <summary>
    /// Entries are set by index, so a key that is listed twice does not throw: the later value
    /// silently wins. Look.Panel and Look.Inset appear twice, unchanged for the transparent styles
    /// and with an alpha of 1 for the solid ones. WithAlpha(1) after a multiplication makes the
    /// dark team colours opaque, whatever the factor does to alpha, and FriendListBackground takes
    /// over the alpha of Look.Inset. Color.Hex is needed where WithAlpha follows, because a string
    /// literal converts to a Color only where one is expected.
    /// </summary>
    static Dictionary<ColorStyle, Color> Colors() => new()
    {
        [ColorStyle.DarkNavyBlue] = Look.Panel.WithAlpha(1),
        [ColorStyle.Black] = Color.Black,
        [ColorStyle.TeamNone] = Look.Text,
        [ColorStyle.TeamBlue] = blue,
        [ColorStyle.TeamRed] = red,
        [ColorStyle.TeamYellow] = yellow,
        [ColorStyle.TeamGreen] = green,
        [ColorStyle.White] = Color.White,
        [ColorStyle.Dark] = Look.Inset.WithAlpha(1),
        [ColorStyle.TransparentDark] = Look.Inset,
        [ColorStyle.TransparentBlue] = blue.WithAlpha(0.5f),
        [ColorStyle.LightBlue] = Look.Raised,
        [ColorStyle.LightGray] = Look.FaintText,
        [ColorStyle.TransparentLight] = Color.White.WithAlpha(0.16f),
        [ColorStyle.NeonGreen] = "#6BFF8E",
        [ColorStyle.TransparentHeavyDark] = Look.Panel,
        [ColorStyle.AlmostWhite] = "#F4F7FB",
        [ColorStyle.Golden] = Look.Accent,
        [ColorStyle.BackgroundBlue] = "#2A4A78",
        [ColorStyle.OffWhite] = "#E6ECF3",
        [ColorStyle.OffWhiteTransparent] = Color.Hex("#E6ECF3").WithAlpha(0.5f),
        [ColorStyle.Gray] = "#7F8DA1",
        [ColorStyle.FriendGreen] = Look.Confirm,
        [ColorStyle.Healthbar] = Look.Warning,
        [ColorStyle.HealthbarBackground] = Look.Inset,
        [ColorStyle.XPBar] = experience,
        [ColorStyle.XPBarBackground] = Look.Inset,
        [ColorStyle.HealthbarProgressBarSeparator] = Look.Panel,
        [ColorStyle.XPProgressBarSeparator] = Look.Panel,
        [ColorStyle.ShieldBar] = shield,
        [ColorStyle.HealthLost] = "#FFD9DA",
        [ColorStyle.LocalPlayerBackground] = Look.Accent.WithAlpha(0.28f),
        [ColorStyle.FriendListBackground] = (Look.Confirm * 0.3f).WithAlpha(Look.Inset.A),
        [ColorStyle.TeamRedDark] = (red * 0.55f).WithAlpha(1),
        [ColorStyle.TeamBlueDark] = (blue * 0.55f).WithAlpha(1),
        [ColorStyle.TeamYellowDark] = (yellow * 0.55f).WithAlpha(1),
        [ColorStyle.TeamGreenDark] = (green * 0.55f).WithAlpha(1),
        [ColorStyle.ConfirmationColor] = Look.Confirm,
        [ColorStyle.CancelColor] = Look.Raised,
        [ColorStyle.TeamNoneDark] = "#55647D",
        [ColorStyle.GrayTransparent] = Color.Hex("#7F8DA1").WithAlpha(0.5f),
        [ColorStyle.SelectedTab] = Look.Accent,
        [ColorStyle.ButtonSuccess] = Look.Confirm,
        [ColorStyle.ButtonRed] = Look.Warning,
        [ColorStyle.ButtonBlue] = blue,
        [ColorStyle.ButtonYellow] = Look.Accent,
        [ColorStyle.ButtonGreen] = Look.Confirm,
        [ColorStyle.Success] = Look.Confirm,
        [ColorStyle.Error] = Look.Warning,
        [ColorStyle.DisabledButton] = "#4A5566",
        [ColorStyle.OffGray] = "#5E6B7E",
        [ColorStyle.BackgroundBlocker] = Look.Blocker,
        [ColorStyle.HeaderGray] = "#27323F",
        [ColorStyle.ButtonBlack] = "#11171F",
        [ColorStyle.EliteYellow] = yellow,
        [ColorStyle.PositiveGreen] = "#4ADE80",
        [ColorStyle.NegativeRed] = "#FF7A7D",
        [ColorStyle.EarningsYellow] = Look.Accent,
    };
}
