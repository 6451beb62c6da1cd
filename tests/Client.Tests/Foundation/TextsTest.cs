/*
 * Tests translation, mostly through TM: LoadLanguage requests a PO catalog from a MoodyServer, and
 * TM._ returns the English text until the catalog has arrived and wherever it has no translation.
 * The constructor serves the catalog under "ok/", and tests that need another answer point
 * Urls.Init to "missing/" or "slow/". Further tests cover expected languages before joining,
 * labels on screen, enum names and the German catalog in the assets folder.
 */
using System.Text;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Foundation;

public sealed class TextsTest : FoundationFixture
{
    /// <summary>
    /// Gathers the special cases of the format: one msgid with and without a context, plural forms,
    /// a text over several lines, an empty msgstr, a translation with a different placeholder and
    /// an entry disabled by "#~". Changing an entry affects the expectations in several tests.
    /// </summary>
    const string Catalog = """
        # A translator's remark.
        msgid ""
        msgstr "Language: de_DE\n"

        #: Somewhere.cs
        msgid "Leave"
        msgstr "Verlassen"

        msgctxt "holiday"
        msgid "Leave"
        msgstr "Urlaub"

        msgid "one apple"
        msgid_plural "{0} apples"
        msgstr[0] "ein Apfel"
        msgstr[1] "{0} Äpfel"

        msgid ""
        "Two lines,\n"
        "\"quoted\""
        msgstr ""
        "Zwei Zeilen,\n"
        "\"in Anführung\""

        msgid "Not yet"
        msgstr ""

        msgid "{0} of {1} metres"
        msgstr "{0} von {1} Metern"

        msgid " met "
        msgstr " traf "

        msgid "by chance"
        msgstr "zufällig"

        msgid "{0} broken"
        msgstr "{1} kaputt"
        #~ msgid "Old"
        #~ msgstr "Alt"
        """;

    readonly MoodyServer server = new();

    public TextsTest()
    {
        Urls.Init(server.Address, server.Address + "ok/");
        server.Files["ok/Languages/de_DE.txt"] = Encoding.UTF8.GetBytes(Catalog);
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Text_CatalogLoaded_IsTranslated()
    {
        bool isLoaded = false;
        // Registered before loading starts, because the callback is what ends the wait below.
        TM.LanguageChanged(() => isLoaded = true);
        Assert.Equal("Leave", TM._("Leave"));
        TM.LoadLanguage("de_DE");
        Until(() => isLoaded);
        TM.LanguageChanged(() => Assert.Fail("It is there already."));

        (string English, string German)[] texts =
        [
            ("Leave", "Verlassen"), ("""_("Leave")""", "Verlassen"), ("""_ ( "Leave" )""", "Verlassen"), ("one apple", "ein Apfel"),
            ("Two lines,\n\"quoted\"", "Zwei Zeilen,\n\"in Anführung\""),
            ("""_("Two lines,\n\"quoted\"")""", "Zwei Zeilen,\n\"in Anführung\""),
            ("Not yet", "Not yet"), ("Old", "Old"), ("Unknown_", "Unknown_"), ("", ""),
        ];
        // "Leave" must not become "Urlaub", which belongs to the context "holiday". A text wrapped
        // in _("...") is unwrapped and its escapes are resolved before the lookup. Texts with an
        // empty, disabled or absent entry come back unchanged.
        foreach (var (english, german) in texts)
            Assert.Equal(german, TM._(english));
        // The number follows the language as well: 1.5 is written as "1,5".
        Assert.Equal("1,5 von 3 Metern", TM.GetTextWithValues("{0} of {1} metres", 1.5f, 3));
        // The translation asks for {1}, but 7 is the only value and belongs to {0}, so the English
        // text is used.
        Assert.Equal("7 broken", TM.GetTextWithValues("{0} broken", 7));
        // The catalog only has the words between the values.
        Assert.Equal("Ann traf Eve zufällig", TM.GetTextWithValues("{0} met {1} by chance", "Ann", "Eve"));

        // Switching to English takes effect at once, without running frames.
        TM.LoadLanguage("en_GB");
        Assert.Equal("Leave", TM._("Leave"));
    }

    /// <summary>
    /// The last value is how often the callback runs: not at all after a failed download, but once
    /// if the answer can't be read or if the language needs no catalog.
    /// </summary>
    [Theory]
    [InlineData("fr_FR", "missing/", 0)]
    [InlineData("fr_FR", "ok/", 1)]
    [InlineData("en_GB", "ok/", 1)]
    [InlineData("", "ok/", 1)]
    public void Text_NoCatalog_StaysEnglish(string language, string files, int loaded)
    {
        Urls.Init(server.Address, server.Address + files);
        int called = 0;
        TM.LanguageChanged(() => called++);
        TM.LoadLanguage(language);
        if (language == "fr_FR")
            Until(() => Lines.Any(line => line.Type == LogType.Warning
                && line.Text.Contains(files == "ok/" ? "Couldn't read" : "Error loading text")));
        Assert.Equal((loaded, "Leave"), (called, TM._("Leave")));
        // English and an empty language are settled without asking the server.
        Assert.Equal(language == "fr_FR" ? 1 : 0, server.Asked.Count);
    }

    [Fact]
    public void JoinError_LanguageExpected_IsTranslated()
    {
        const string Reason = "The game can't be reached.";
        // German comes again after two names without a translation, which shows that those neither
        // keep the earlier texts nor block later ones. A name with path parts gives no
        // translation.
        foreach (var (language, isTranslated) in new[] { ("de_DE", true), ("../languages/de_DE", false), ("xx_XX", false), ("de_DE", true),
            ("en_US", false) })
        {
            TM.ExpectLanguage(language);
            Assert.Equal(isTranslated, TM._(Reason) != Reason);
        }
        // After joining, the session's own texts are used.
        TM.ExpectLanguage("de_DE");
        TM.LoadLanguage("de_DE");
        // The served catalog lacks this sentence, so its return to English shows that the loaded
        // catalog has replaced the expected one.
        Until(() => TM._(Reason) == Reason);
        Assert.Equal("Verlassen", TM._("Leave"));
    }

    [Fact]
    public void Language_ChangedWhileLoading_UsesTheLatest()
    {
        Urls.Init(server.Address, server.Address + "slow/");
        server.Files["slow/Languages/de_DE.txt"] = server.Files["ok/Languages/de_DE.txt"];
        TM.LoadLanguage("de_DE");
        // Makes sure that the request is already under way when the language changes; otherwise
        // there would be no late answer to ignore.
        Until(() => server.Asked.Count == 1);
        TM.LoadLanguage("en_US");
        bool isAnswered = false;
        // Sent after the catalog request to the same slow folder, so its answer marks the time by
        // which the German catalog should have come as well.
        AsyncWWWManager.WWWRequest(new GetRequest(server.Address + "slow/later", _ => isAnswered = true,
            WWWRequestPriority.ExecuteIgnoreAllConstraints));
        Until(() => isAnswered);
        Assert.Equal("Leave", TM._("Leave"));
    }

    [Fact]
    public void ScreenTexts_LanguageLoaded_TranslatesAllButPlayerTexts()
    {
        LocalizedText.TranslateTemplates();
        var template =
            new Column("Screen") { Children = { new Label("Own") { Text = "Leave" }, new Label("Player") { Text = "Leave", Plain = true },
                new Label("Changed") { Text = "Leave" } } };
        // Copied while the texts are still English, so it has to be updated when the catalog
        // arrives.
        var early = template.Copy();
        early.Children[2].Get<Text>()!.Value = "7 coins";
        TM.LoadLanguage("de_DE");
        Until(() => TM._("Leave") == "Verlassen");
        // The first label is translated, the plain one is left alone, and the third keeps the
        // value it was given after copying.
        Assert.Equal(["Verlassen", "Leave", "7 coins"], early.Children.Select(child => child.Get<Text>()!.Value));
        Assert.Equal("Verlassen", template.Copy().Children[0].Get<Text>()!.Value);
    }

    [Fact]
    public void EnumText_KnownOrUnknownValue_ReturnsNameOrNumber()
    {
        Assert.Equal("Fetching Materials", LocalizedEnums._(QBEventCodes.RequestMaterials));
        Assert.Equal("BACK ACCESSORIES", LocalizedEnums._(AccessoryCategoryClient.BackAccessories));
        // Has to come before the next lookup, which logs a message for a value without a text.
        Assert.DoesNotContain(Lines, line => line.Type == LogType.Warning);
        Assert.Equal("7", LocalizedEnums._(XPRewardType.TierUnlockedReward));
        Assert.Contains(Lines, line => line.Text == "No localized string found for: 7");
    }

    /// <summary>An error in the catalog would show players English or misleading texts.</summary>
    [Fact]
    public void GermanCatalog_AllTranslations_HaveTheSamePlaceholders()
    {
        var german = PoCatalog.Read(File.ReadAllText(Path.Combine(Assets.Folder, "languages", "de_DE.po")));
        Assert.Equal("Willkommen!", german.Find("Welcome!"));
        // Empty translations are skipped, since they have no placeholders to compare.
        Assert.All(german.Translations.Where(text => text.Value.Length > 0),
            text => Assert.Equal(PlacesIn(text.Key), PlacesIn(text.Value)));

        // Takes the character after each '{' and sorts them, so "{1} von {0}" matches "{0} of
        // {1}", while a missing or repeated placeholder doesn't.
        static IEnumerable<char> PlacesIn(string text) => text.Where((_, i) => i > 0 && text[i - 1] == '{').Order();
    }
}
