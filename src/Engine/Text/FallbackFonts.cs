/*
 * Finds a substitute font when the text's own font has no glyph for a character, as TextLayout
 * does on glyph 0. A search goes from the remembered answers to the fonts already open, and only
 * then to files not yet tried, opened one by one until one fits. Fonts opened on the way stay open
 * for later characters.
 */
namespace Pavuro.Engine;

/// <summary>The machine's own fonts, for characters that the game's fonts don't have. Players have names in every script.</summary>
static class FallbackFonts
{
    /// <summary>Their file names on Windows, macOS and Linux, in the order in which they are searched.</summary>
    static readonly string[] names =
    [
        "segoeui.ttf", "DejaVuSans.ttf", "msyh.ttc", "PingFang.ttc", "Hiragino Sans GB.ttc", "NotoSansCJK-Regular.ttc", "wqy-microhei.ttc",
        "DroidSansFallbackFull.ttf",
        "YuGothM.ttc", "malgun.ttf", "AppleSDGothicNeo.ttc", "LeelawUI.ttf", "NotoSansThai-Regular.ttf", "Nirmala.ttc", "Nirmala.ttf",
        "NotoSansDevanagari-Regular.ttf",
        "NotoSansArabic-Regular.ttf", "Arial Unicode.ttf", "FreeSans.ttf", "seguisym.ttf", "seguiemj.ttf",
    ];

    /// <summary>
    /// Null is stored too, so a character that no font has is searched for only once.
    /// </summary>
    static readonly Dictionary<int, Font?> byLetter = [];
    static readonly List<Font> open = [];
    /// <summary>
    /// Null until the first search; afterwards it holds only the files not yet tried.
    /// </summary>
    static Queue<string>? files;

    /// <summary>Returns a font that has the character, or null.</summary>
    internal static Font? Find(int letter)
    {
        if (byLetter.TryGetValue(letter, out var known))
            return known;
        var font = open.Find(font => font.FindGlyph(letter) != 0);
        // The queue's constructor runs the whole lazy query, so the disk is scanned once.
        files ??= new(FindFiles());
        while (font is null && files.TryDequeue(out string? file))
        {
            // An unreadable file has already left the queue, so it isn't tried again.
            if (Font.Open(file) is not { } next)
                continue;
            open.Add(next);
            if (next.FindGlyph(letter) != 0)
                font = next;
        }
        return byLetter[letter] = font;
    }

    static IEnumerable<string> FindFiles()
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders = OperatingSystem.IsWindows() ? [Environment.GetFolderPath(Environment.SpecialFolder.Fonts)]
            : OperatingSystem.IsMacOS() ? ["/System/Library/Fonts", "/Library/Fonts"]
            : ["/usr/share/fonts", "/usr/local/share/fonts", Path.Combine(home, ".local/share/fonts"), Path.Combine(home, ".fonts")];
        var anyDepth = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        // Sorts by index in names, ignoring case: MSYH.TTC (2) comes before malgun.ttf (9),
        // whatever their folders.
        return folders.Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.tt?", anyDepth))
            .Where(file => names.Contains(Path.GetFileName(file), StringComparer.OrdinalIgnoreCase))
            .OrderBy(file => Array.FindIndex(names, name => name.Equals(Path.GetFileName(file), StringComparison.OrdinalIgnoreCase)));
    }
}
