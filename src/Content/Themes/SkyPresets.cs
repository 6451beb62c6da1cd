/*
 * Supplies the color tables that a theme's day runs through, one SkyColors for each preset.
 * ThemeTemplates.Create fetches the array once and gives it to the DayNightCycle of each theme,
 * and a theme picks its entry by position with the colorPresetIndex setting. The count starts at
 * 0: Animals has 1 and gets Golden Plains, Space has 5 and gets Starlight. The order is therefore
 * part of the data. Add new presets at the end, since inserting or sorting would give existing
 * themes another sky.
 */
using Pavuro.Client.Themes;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// The presets for a theme's day: top and bottom colors of the sky and visibility of the stars; by day also the tint, color and intensity
/// of the sun. Each starts at midnight. <see cref="SkyColors"/> defines the hours of its lines. Avatars, paths and white text stay readable
/// at all of them.
/// </summary>
static class SkyPresets
{
    /// <summary>
    /// Each preset has eight lines, and their position decides their time. The first, second and
    /// last are night and give only sky and stars; the third and seventh add a tint; the three
    /// between them also give color and intensity of the sun. In Clear Day the stars go 1, 0.8,
    /// 0.25, then 0 for three lines, then 0.25 and 0.8, which leads back to midnight. Starlight
    /// differs on purpose: its stars never drop below 0.6, and it alone sets moonStays. Each call
    /// creates a new array.
    /// </summary>
    internal static SkyColors[] Create() =>
    [
        new(TM.N_("Clear Day"), "#F4F6FF", "#B9CEFF", 0.36f, moonStays: false,
            new("#12265E", "#4A72AE", 1),
            new("#1A3270", "#5A7DB4", 0.8f),
            new("#3A5CA4", "#D0AECB", 0.25f, "#FFB9B0"),
            new("#4F8BD2", "#FFCFA3", 0, "#FFF2D2", "#FFCB8C", 0.9f),
            new("#2F7FD6", "#A9DCF7", 0, "#FFF6D8", "#FFE6BF", 1),
            new("#4B74C0", "#FFB58A", 0, "#FFF0C8", "#FFB070", 0.9f),
            new("#3B4E9C", "#D49AB8", 0.25f, "#FF9C90"),
            new("#1C3170", "#5F7BB2", 0.8f)),
        new(TM.N_("Golden Plains"), "#FFF3DC", "#C9CCF2", 0.36f, moonStays: false,
            new("#171B4C", "#6571B0", 1),
            new("#23285E", "#7478AE", 0.8f),
            new("#4F5490", "#DDA2A6", 0.2f, "#FFB898"),
            new("#6F9CC4", "#FFC27A", 0, "#FFEBA0", "#FFC27A", 0.9f),
            new("#3F93C8", "#EED29A", 0, "#FFF2C0", "#FFE2AC", 0.9f),
            new("#7A5A92", "#FF8F52", 0, "#FFDC6A", "#FF9A5C", 0.95f),
            new("#4B3972", "#D87A86", 0.2f, "#FF7C60"),
            new("#25255C", "#7670A8", 0.8f)),
        new(TM.N_("Sugar Sky"), "#FFF0FA", "#D9CCFF", 0.36f, moonStays: false,
            new("#34348E", "#827ED2", 1),
            new("#40429C", "#9288D8", 0.8f),
            new("#6A74D4", "#EEB0DA", 0.25f, "#FFB8D0"),
            new("#86A8EE", "#FFCBAE", 0, "#FFF8DC", "#FFD6B0", 0.85f),
            new("#69B4F2", "#F9C6DE", 0, "#FFFAE0", "#FFEBD0", 0.95f),
            new("#9A7CE0", "#FFA8BC", 0, "#FFF4D8", "#FFB8A4", 0.85f),
            new("#6C5CC4", "#E89AD2", 0.25f, "#FF98B8"),
            new("#3C3A98", "#8E82D2", 0.8f)),
        new(TM.N_("Polar Night"), "#F2FBFF", "#BFDCEC", 0.36f, moonStays: false,
            new("#0F2050", "#409C8C", 1),
            new("#16295C", "#4BA0A4", 1),
            new("#3656A0", "#A4B4DC", 0.4f, "#F4C4DC"),
            new("#7FA3DA", "#F3C2CF", 0, "#FFF8EA", "#FFD2BE", 0.9f),
            new("#5E9BD6", "#BBDAEF", 0, "#FFFAEA", "#FFEBD2", 1.1f),
            new("#6A7CC4", "#F0AEC4", 0, "#FFF0E0", "#FFBDAA", 0.9f),
            new("#3A4A94", "#A09CD4", 0.4f, "#F0A8D0"),
            new("#13265A", "#4696A8", 1)),
        new(TM.N_("Pale Mist"), "#F8EFC0", "#D4E6C4", 0.4f, moonStays: false,
            new("#1D1748", "#628F74", 0.6f),
            new("#231D52", "#688C82", 0.5f),
            new("#3A3266", "#A98498", 0.15f, "#E8A8B8"),
            new("#544B80", "#E09E76", 0, "#FFE8BC", "#FFC08E", 0.8f),
            new("#5F5D88", "#BFB0B6", 0, "#F6ECDC", "#F3E2D2", 0.85f),
            new("#46346A", "#E98548", 0, "#FFD488", "#FFA062", 0.85f),
            new("#32275E", "#B07090", 0.15f, "#F08070"),
            new("#201B4C", "#668A84", 0.5f)),
        new(TM.N_("Starlight"), "#F4B68A", "#FFDCC8", 0.42f, moonStays: true,
            new("#0B0C30", "#5565B8", 1),
            new("#10113A", "#626DBC", 1),
            new("#1B2058", "#9A88CC", 0.9f, "#F8B8C0"),
            new("#1D2C66", "#EDAE90", 0.7f, "#FFF4E0", "#FFDCB4", 0.95f),
            new("#17356B", "#62BAD6", 0.6f, "#FFFFFF", "#FFF6E6", 0.95f),
            new("#2A2464", "#E088B4", 0.7f, "#FFE8D4", "#FFBCA4", 0.95f),
            new("#1F1D58", "#A878C4", 0.9f, "#F890B0"),
            new("#0F0F38", "#6068B8", 1)),
        new(TM.N_("Embers"), "#FFDCC0", "#FFC8A8", 0.38f, moonStays: false,
            new("#2C1830", "#94565A", 0.5f),
            new("#381C34", "#A0605E", 0.4f),
            new("#5A3450", "#C87E6E", 0.1f, "#FFA890"),
            new("#845868", "#F0A46C", 0, "#FFEAB4", "#FFC08A", 0.85f),
            new("#86707E", "#E6B486", 0, "#FFF0D0", "#FFE0B8", 0.9f),
            new("#703C50", "#F87E48", 0, "#FFD87C", "#FF9C60", 0.9f),
            new("#4C2640", "#CC6658", 0.1f, "#FF7C5C"),
            new("#341C34", "#9C5A5A", 0.4f)),
    ];
}
