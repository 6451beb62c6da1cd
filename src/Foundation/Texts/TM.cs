using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Pavuro.Foundation;

/// <summary>
/// Translates texts into the player's language. The English text is the key, so texts without a translation are still understandable. The
/// catalog is loaded once per session, while the client joins. Until then, the translations that come with the game are used.
/// </summary>
public static partial class TM
{
    const string BaseResourcesPath = "Languages/";
    const string English = "en_US";

    /// <summary>Language and region, like "de_DE".</summary>
    public static string LanguageName => Present.CultureName.Replace('-', '_');

    /// <summary>The language of the player's system, or English if the game doesn't support it.</summary>
    public static string SystemLanguage => CultureInfo.CurrentUICulture.TwoLetterISOLanguageName == "de" ? "de_DE" : English;

    static Language Present => SessionState.Get<Language>();

    /// <summary>Returns the translation of a text. Also accepts the format in which texts are marked in data: _("Leave").</summary>
    public static string _(string key)
    {
        if (key.Contains('_') && MarkedText().Match(key) is { Success: true } marked)
            key = PoCatalog.Unescape(marked.Groups[1].Value.Replace("\"\"", "\\\""));
        return Present.Catalog?.Find(key) ?? key;
    }

    /// <summary>Marks a text that is translated when it is shown, so that the translation tool finds it.</summary>
    public static string N_(string key) => key;

    /// <summary>Inserts the values for {0}, {1} and so on, and formats numbers for the language.</summary>
    public static string GetTextWithValues(string key, params object[] values)
    {
        var culture = FindCulture();
        try
        {
            return string.Format(culture, FindWithPlaces(key), values);
        }
        catch (FormatException)
        {
            // The translation has invalid placeholders, so the English text is used.
            return string.Format(culture, key, values);
        }
    }

    /// <summary>
    /// Like <see cref="GetTextWithValues"/>, for texts that change often: writes into the given buffer instead of allocating a string.
    /// </summary>
    public static ReadOnlySpan<char> WriteTextWithValues(Span<char> letters, string key, params ReadOnlySpan<object?> values)
    {
        string text = _(key);
        try
        {
            if (!Present.Formats.TryGetValue(text, out var format))
                Present.Formats.Add(text, format = CompositeFormat.Parse(text));
            if (letters.TryWrite(FindCulture(), format, out int length, values))
                return letters[..length];
        }
        catch (FormatException)
        {
        }
        return GetTextWithValues(key, [.. values!]);
    }

    /// <summary>Splits a text into the parts before, inside and after its placeholders.</summary>
    public static string[] GetTextAsArray(string text) => text.Split('{', '}');

    /// <summary>The callback is called once, when the session's language is loaded, or never if it is loaded already.</summary>
    public static void LanguageChanged(Action callback)
    {
        if (!Present.IsLoaded)
            Present.Waiting.Add(callback);
    }

    /// <summary>
    /// Sets the expected language of the session and uses the translations that come with the game. This way, players can read why joining
    /// failed.
    /// </summary>
    /// <inheritdoc cref="LoadLanguage"/>
    public static void ExpectLanguage(string? name)
    {
        if (Present.IsLoaded)
            return;
        name = ToFileName(name);
        // The name comes from outside, so it must not contain a path.
        string file = Path.Combine(Assets.Folder, "languages", name + ".po");
        if (name.All(static letter => char.IsAsciiLetter(letter) || letter == '_') && File.Exists(file))
            (Present.Catalog, Present.CultureName) = (PoCatalog.Read(File.ReadAllText(file)), ToCulture(name));
        else
            (Present.Catalog, Present.CultureName) = (null, ToCulture(English));
    }

    /// <param name="name">Language and region, like "de_DE". English if null or empty.</param>
    public static void LoadLanguage(string? name)
    {
        // An earlier request may still be running.
        AsyncWWWManager.UnsubscribeWWWRequest(OnCatalogReceived);
        name = ToFileName(name);
        if (name == English)
            UseLanguage(English, null);
        else if (ToCulture(name) != Present.CultureName || !Present.IsLoaded)
        {
            (Present.FileName, Present.IsLoaded) = (name, false);
            string address = $"{Urls.StreamingAssets}{BaseResourcesPath}{name}.txt?{PavuroSettingsContainer.Current.VersionGuid}";
            AsyncWWWManager.WWWRequest(new GetRequest(address, OnCatalogReceived, WWWRequestPriority.ExecuteWhileSyncronizing));
        }
    }

    /// <summary>Uses translations that are already loaded.</summary>
    /// <param name="name">Language and region, like "de_DE".</param>
    public static void UseLanguage(string name, PoCatalog? texts)
    {
        (Present.Catalog, Present.CultureName) = (texts, ToCulture(name));
        FinishLoading();
    }

    static void OnCatalogReceived(WebRequest request)
    {
        if (request.Error.Length > 0)
        {
            Log.Warning($"Error loading text {RedactedUrl.Of(request.Url)} {request.Error}");
            // The texts would otherwise wait for the whole session.
            Present.Waiting.Clear();
            Present.IsLoaded = true;
            return;
        }
        try
        {
            Present.Catalog = PoCatalog.Read(request.Text);
            Present.CultureName = ToCulture(Present.FileName);
        }
        catch (FormatException exception)
        {
            Log.Warning($"Couldn't read the translations for {Present.FileName}: {exception.Message}");
            Present.Catalog = null;
        }
        FinishLoading();
    }

    static void FinishLoading()
    {
        Present.IsLoaded = true;
        Action[] waiting = [.. Present.Waiting];
        Present.Waiting.Clear();
        foreach (var callback in waiting)
            callback();
    }

    static string FindWithPlaces(string key)
    {
        if (Present.Catalog is not { } catalog || catalog.Find(key) is not null)
            return _(key);
        // Older catalogs only have the words around the values, some of them including the space between: " joined!"
        return WordsAround().Replace(key, found => catalog.Find(found.Value) ?? TranslateBare(found.Value, found.Value.Trim()));

        string TranslateBare(string words, string bare) => words.Replace(bare, catalog.Find(bare) ?? bare);
    }

    static CultureInfo FindCulture()
    {
        if (Present.Culture.Name == Present.CultureName)
            return Present.Culture;
        try
        {
            return Present.Culture = CultureInfo.GetCultureInfo(Present.CultureName);
        }
        catch (CultureNotFoundException)
        {
            return CultureInfo.InvariantCulture;
        }
    }

    static string ToFileName(string? name) => name switch
    {
        null or "" or "en_GB" => English,
        "es" => "es_ES",
        _ => name,
    };

    static string ToCulture(string name) => name.Replace('_', '-');

    // Quotes within the text are doubled or escaped with a backslash.
    [GeneratedRegex("""_\s*\(\s*"((?:[^"\\]|\\.|"")*)"\s*\)""")]
    private static partial Regex MarkedText();

    [GeneratedRegex(@"(?<=^|\})[^{}]*[^{}\s][^{}]*")]
    private static partial Regex WordsAround();

    sealed class Language
    {
        public readonly Dictionary<string, CompositeFormat> Formats = [];
        public readonly List<Action> Waiting = [];
        public PoCatalog? Catalog;
        public string FileName = "", CultureName = ToCulture(English);
        public CultureInfo Culture = CultureInfo.InvariantCulture;
        public bool IsLoaded;
    }
}
