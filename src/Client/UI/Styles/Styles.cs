/*
 * Looks up a style key in the current object's tables and writes the result into the element that
 * the caller passes. The static methods get that object through Current and read the tables
 * through Find, which logs an error and returns a fallback for a missing key. Without a current
 * object, elements keep their looks, no sound plays and colors come back as the marker color.
 * Sounds also need OnCreate to have run, since it adds the players and subscribes to the controls'
 * event.
 */
using System.Globalization;

namespace Pavuro.Client.UI;

/// <summary>
/// Applies named styles to elements of screens: colors, fonts, buttons, effects and sounds, and those of teams and rarities. A single
/// object holds the tables, which the scene fills, and plays the sounds of controls.
/// </summary>
public sealed class Styles : Component
{
    /// <summary>A striking color that marks missing ones.</summary>
    static readonly Color missing = new(1, 0, 1);

    /// <summary>
    /// Caches the text for each color that was asked for, keyed by its lower 24 bits, so repeated
    /// calls build no new string.
    /// </summary>
    [OutlivesSessions("The digits of a color never change.")]
    static readonly Dictionary<uint, string> digits = [];

    /// <summary>
    /// Null until OnCreate; until then, requests to play are dropped.
    /// </summary>
    AudioSource? player;
    Fanfares? fanfares;

    // Set by the scene.

    public Dictionary<ButtonStyle, ButtonColors> Buttons { get; set; } = [];

    public Dictionary<TextStyle, TextStyleDef> Texts { get; set; } = [];

    public Dictionary<ColorStyle, Color> Colors { get; set; } = [];

    public Dictionary<EffectStyle, EffectStyleDef> Effects { get; set; } = [];

    /// <summary>
    /// A key may be present with a null clip, which counts as found and logs no error.
    /// </summary>
    public Dictionary<SoundStyle, AudioClip?> Sounds { get; set; } = [];

    public Dictionary<QBTeam, Sprite?> TeamIcons { get; set; } = [];

    /// <summary>From the most common to the rarest.</summary>
    public RarityStylesDef[] Rarities { get; set; } = [];

    /// <summary>
    /// Searching the scene lets screens apply styles before this component's OnCreate has run. The
    /// found object is registered, so the search is repeated only while there is none.
    /// </summary>
    static Styles? Current => SessionState.Find<Styles>().OrNull()
        ?? (Scenes.FindFirst<Styles>() is { } found ? SessionState.Set(found) : null);

    /// <summary>Sets the button's colors for each state, its own color, and its sound.</summary>
    public static void SetStyle(Button button, ButtonStyle style, ColorStyle color, SoundStyle sound)
    {
        if (Current.OrNull() is not { } styles)
            return;
        // Colors per state and the graphic's own color are separate settings. The graphic is the
        // button's target or, failing that, the one on the same object; with neither, no color is
        // set.
        button.Colors = Find(styles.Buttons, style, ButtonColors.Default);
        (button.Target.OrNull() ?? button.Get<Graphic>())?.Color = GetColor(color);
        // Reuses an existing component, so styling a button again replaces its sound. Answer reads
        // it when the control is used.
        button.Object.GetOrAdd<ControlSound>().Style = sound;
    }

    public static void SetStyle(Button button, ButtonStyle style, QBTeam team, SoundStyle sound) =>
        SetStyle(button, style, ColorOf(team, dark: false), sound);

    public static void SetStyle(Text text, TextStyle style, ColorStyle color)
    {
        if (Current.OrNull() is not { } styles)
            return;
        Find(styles.Texts, style, TextStyleDef.Plain).Set(text);
        text.Color = GetColor(color);
    }

    public static void SetStyle(Graphic graphic, ColorStyle color)
    {
        // Checked here because GetColor would otherwise return the marker color and overwrite the
        // graphic's own.
        if (Current != null)
            graphic.Color = GetColor(color);
    }

    public static void SetStyle(Graphic graphic, QBTeam team) => SetStyle(graphic, ColorOf(team, dark: false));

    public static void SetStyle(EffectStyleObject effects, EffectStyle style)
    {
        // The fallback has no effects set, so an unknown style disables those of the element.
        if (Current.OrNull() is { } styles)
            Find(styles.Effects, style, EffectStyleDef.None).Set(effects);
    }

    public static Color GetColor(ColorStyle style) => Current.OrNull() is { } styles ? Find(styles.Colors, style, missing) : missing;

    /// <summary>Six digits, as in <c>&lt;color=#FF8000&gt;</c>.</summary>
    public static string ColorToHex(Color color)
    {
        // Drops the highest byte, so colors that differ only there share an entry.
        uint bytes = color.ToBytes() & 0xFFFFFF;
        // The lowest byte is written first: 0x0080FF gives FF, 80 and 00, thus "FF8000". The last
        // shift needs no mask, because the highest byte is already cleared.
        if (!digits.TryGetValue(bytes, out string? text))
            digits.Add(bytes, text = $"{bytes & 255:X2}{bytes >> 8 & 255:X2}{bytes >> 16:X2}");
        return text;
    }

    /// <summary>Parses six digits. Returns white if they are invalid.</summary>
    public static Color HexToColor(string text) =>
        text.Length >= 6 && uint.TryParse(text.AsSpan(0, 6), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value)
            ? new((value >> 16) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f)
            : Color.White;

    public static void TeamToSprite(Image image, QBTeam team)
    {
        // A team without an entry clears the image's sprite.
        if (Current.OrNull() is { } styles)
            image.Sprite = Find(styles.TeamIcons, team, null);
    }

    public static void PlayUISound(SoundStyle style)
    {
        if (style != SoundStyle.NoSound && Current.OrNull() is { } styles)
            styles.player.OrNull()?.PlayOnce(Find(styles.Sounds, style, null));
    }

    public static void PlayFanfare(SoundStyle style)
    {
        if (Current.OrNull() is { } styles)
            styles.fanfares.OrNull()?.Play(Find(styles.Sounds, style, null));
    }

    /// <summary>
    /// The limit is exclusive and the first match wins, so ranges must ascend. With limits of 100
    /// and 500, a price of 99 gets the first rarity and 100 the second.
    /// </summary>
    public static RarityStylesDef GetAccessoryColorsFromPrice(int price) => FindRarity(rarity => price < rarity.PriceRange);

    public static RarityStylesDef GetAccessoryColorsFromLevel(int level) => FindRarity(rarity => level < rarity.LevelRange);

    protected override void OnCreate()
    {
        // Keeps an object that is already registered, possibly this one, if Current found it
        // earlier.
        if (SessionState.Find<Styles>() == null)
            SessionState.Set(this);
        player = Object.Add(new AudioSource { PlaysOnStart = false });
        fanfares = Object.Add(new Fanfares());
        Control.Used += Answer;
    }

    /// <summary>
    /// The handler is static and would outlive this object; the next one would then add a second,
    /// and each click would sound twice.
    /// </summary>
    protected override void OnDestroy() => Control.Used -= Answer;

    /// <summary>
    /// Controls without a ControlSound click by default.
    /// </summary>
    static void Answer(Control control) => PlayUISound(control.Get<ControlSound>()?.Style ?? SoundStyle.ButtonClick);

    /// <summary>
    /// Any value other than the four teams gets the neutral color.
    /// </summary>
    internal static ColorStyle ColorOf(QBTeam team, bool dark) => team switch
    {
        QBTeam.Blue => dark ? ColorStyle.TeamBlueDark : ColorStyle.TeamBlue,
        QBTeam.Red => dark ? ColorStyle.TeamRedDark : ColorStyle.TeamRed,
        QBTeam.Green => dark ? ColorStyle.TeamGreenDark : ColorStyle.TeamGreen,
        QBTeam.Yellow => dark ? ColorStyle.TeamYellowDark : ColorStyle.TeamYellow,
        _ => dark ? ColorStyle.TeamNoneDark : ColorStyle.TeamNone,
    };

    static TValue Find<TKey, TValue>(Dictionary<TKey, TValue> table, TKey style, TValue otherwise) where TKey : struct, Enum
    {
        if (table.TryGetValue(style, out var found))
            return found;
        Log.Error($"There is no {typeof(TKey).Name} {style}.");
        return otherwise;
    }

    /// <summary>Returns the rarest if no other matches.</summary>
    static RarityStylesDef FindRarity(Predicate<RarityStylesDef> fits)
    {
        // Supplies one entry if there is no object or its array is empty, so that the last element
        // below exists.
        var rarities = Current.OrNull() is { Rarities.Length: > 0 } styles
            ? styles.Rarities
            : [new(AccessoryRarity.Common, 0, 0, missing, missing)];
        // The last entry is returned whether it matches or not, so its own limits don't affect the
        // result.
        return Array.Find(rarities, fits) ?? rarities[^1];
    }
}
