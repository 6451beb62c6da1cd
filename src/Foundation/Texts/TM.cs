using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Pavuro.Foundation;

/// <summary>
/// The player's language. The key of a text is the English text itself, so that one without a translation is still understood.
/// A catalogue is loaded once in a session, while the client joins. Until then the game speaks with the texts that it brings along.
/// </summary>
public static partial class TM
{
    const string BaseResourcesPath = "Languages/";
    const string English = "en_US";

    static Language Present => SessionState.Get<Language>();

    /// <summary>A text in the player's language. Also takes the form in which texts are marked in data: _("Leave").</summary>
    public static string _(string key)
    {
        if (key.Contains('_') && MarkedText().Match(key) is { Success: true } marked)
            key = PoCatalog.Unescape(marked.Groups[1].Value.Replace("\"\"", "\\\""));
        return Present.Catalog?.Find(key) ?? key;
    }

    /// <summary>Marks a text that is translated when it is shown, so that it is found among those to be translated.</summary>
    public static string N_(string key) => key;

    /// <summary>With the values in the places of {0}, {1} and so on, numbers as the language writes them.</summary>
    public static string GetTextWithValues(string key, params object[] values)
    {
        var culture = FindCulture();
        try
        {
            return string.Format(culture, FindWithPlaces(key), values);
        }
        catch (FormatException)
        {
            // A slip in the translation; the English text knows its places.
            return string.Format(culture, key, values);
        }
    }

    /// <summary>Like <see cref="GetTextWithValues"/>, for what is told often: written into the given letters, it makes no string.</summary>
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

    /// <summary>A text's pieces before, in and after its places for values.</summary>
    public static string[] GetTextAsArray(string text) => text.Split('{', '}');

    /// <summary>Called once, when the session's language has arrived; never when it is there already.</summary>
    public static void LanguageChanged(Action callback)
    {
        if (!Present.IsLoaded)
            Present.Waiting.Add(callback);
    }

    /// <summary>
    /// The session will be in this language. Whoever can't join reads in it why, as far as the game brings texts of it along.
    /// </summary>
    /// <inheritdoc cref="LoadLanguage"/>
    public static void ExpectLanguage(string? name)
    {
        if (Present.IsLoaded)
            return;
        name = ToFileName(name);
        // It comes from outside.
        string file = Path.Combine(Assets.Folder, "languages", name + ".po");
        if (name.All(static letter => char.IsAsciiLetter(letter) || letter == '_') && File.Exists(file))
            (Present.Catalog, Present.CultureName) = (PoCatalog.Read(File.ReadAllText(file)), ToCulture(name));
        else
            (Present.Catalog, Present.CultureName) = (null, ToCulture(English));
    }

    /// <param name="name">Language and region, like "de_DE"; English when there is none.</param>
    public static void LoadLanguage(string? name)
    {
        // An earlier wish may still be on its way.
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

    /// <summary>For those who have the texts at hand.</summary>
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
            Log.Warning($"Error loading text {LoggedAddress.Of(request.Url)} {request.Error}");
            // Every text of the session would go on waiting.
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
            Log.Warning($"The texts in {Present.FileName} can't be read: {exception.Message}");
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
        // Older catalogues have only the words around the values, some with the space between: " joined!"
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

    // Quotes within the text are doubled or behind a backslash.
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
