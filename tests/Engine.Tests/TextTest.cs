/*
 * Checks how text is measured, parsed, broken into lines and matched with glyphs. Some tests use a
 * Label and read its sizes right after a change, without running a frame. Others work on
 * TextLayout directly, where Read turns a string into glyphs and Break divides them into lines for
 * a given width. The last one covers texts in the world, which share one glyph texture.
 */
namespace Pavuro.Engine.Tests;

public class TextTest : InterfaceTest
{
    [Fact]
    public void Text_Changed_UpdatesPreferredSizeImmediately()
    {
        var label = new Label { Text = "The quick brown fox" };
        Text text = label;
        float one = text.GetPreferredHeight(1000);
        Assert.Equal(Font.Regular.GetWidth("The quick brown fox", 24), text.PreferredWidth, 2);
        // The preferred width is just enough for one line, and one unit less already forces a
        // second.
        Assert.Equal(one, text.GetPreferredHeight(text.PreferredWidth));
        Assert.Equal(one * 2, text.GetPreferredHeight(text.PreferredWidth - 1), 2);
        text.Size = 48;
        Assert.Equal(one * 2, text.GetPreferredHeight(1000), 2);
        text.Value = "a\nb";
        // Two lines at twice the original size are four times as high as the single line measured
        // first.
        Assert.Equal(one * 4, text.GetPreferredHeight(1000), 2);
        text.Value = "";
        Assert.Equal(0, text.PreferredWidth);
    }

    [Fact]
    public void Markup_ValidOrStrayTags_ShowsExpectedText()
    {
        // Known tags disappear even if they are unopened, unclosed or wrongly nested. Unknown or
        // malformed ones, such as a color with two digits, are shown as ordinary text.
        foreach (var (rich, seen) in new[]
        {
            ("<color=#FF8000>[Ann]: </color><color=#FFFFFF>hi</color>", "[Ann]: hi"), ("<b>a<i>b</b>c", "abc"), ("</color></b>a", "a"),
            ("a < b > c <3", "a < b > c <3"), ("<color=#12>x", "<color=#12>x"), ("<size=99>x</size>", "x"), ("<blink>x", "<blink>x"),
            ("<", "<"), ("<>", "<>"),
        })
        {
            var layout = new TextLayout();
            layout.Read(rich, true, Font.Regular, false, false, 10);
            Assert.Equal(seen, string.Concat(layout.Glyphs.ToArray().Select(glyph => (char)glyph.Letter)));
        }
        Text plain = new Label { Text = "<b>a</b>", Plain = true };
        // A plain text shows its tags, so they count towards the width.
        Assert.Equal(Font.Regular.GetWidth("<b>a</b>", 24), plain.PreferredWidth, 2);
    }

    [Fact]
    public void Lines_TooLong_BreakBetweenOrWithinWords()
    {
        // A bar in the expected text marks the start of a new line. Spaces and line breaks stay at
        // the end of the line they finish. A word moves to the next line as a whole and is cut
        // only if it is too long for a line of its own, as in "a |aaaa|aa".
        foreach (var (text, letters, expected) in new[]
        {
            ("aaa aaa aaa", 7f, "aaa aaa |aaa"), ("aaaaaaaa", 3f, "aaa|aaa|aa"), ("a\n\na", 9f, "a\n|\n|a"), ("aaa-aaa", 5f, "aaa-|aaa"),
            ("a aaaaaa", 4f, "a |aaaa|aa"),
        })
        {
            var layout = new TextLayout();
            layout.Read(text, true, Font.Regular, false, false, 10);
            // The width is given in letters "a", so 3 leaves room for exactly three of them.
            layout.Break(letters * Font.Regular.GetAdvance('a', 10));
            Assert.Equal(expected, string.Join('|', layout.Lines.ToArray().Select(line => text[line.First..line.End])));
        }
    }

    [Fact]
    public void Font_KnownOrUnknownCharacter_HasGlyphOrBox()
    {
        // FindGlyph returns 0 for a character the font lacks. The spaces merely separate the
        // groups and are left out.
        foreach (char letter in "Äßøřş ΑΩλ ЖяЇ שלום ∞ --:-- …•×€")
            Assert.True(letter == ' ' || Font.Regular.FindGlyph(letter) > 0 && Font.Bold.FindGlyph(letter) > 0, $"{letter} is missing");
        Assert.Equal(0, Font.Regular.FindGlyph('語'));
        // The box shown for a missing character still takes up room.
        Assert.True(Font.Regular.GetAdvance('語', 10) > 0);
    }

    [Fact]
    public void Text_CharacterMissingInFont_UsesSystemFont()
    {
        Assert.SkipWhen(FallbackFonts.Find('ნ') is null, "This machine has no font with Georgian letters.");
        var layout = new TextLayout();
        layout.Read("Hi ნინო", rich: false, Font.Regular, false, false, 20);
        // The first three glyphs are "Hi ", which the regular font has. The Georgian letters after
        // them must come from another font.
        foreach (var glyph in layout.Glyphs[3..])
        {
            Assert.NotSame(Font.Regular, glyph.Font);
            Assert.InRange(glyph.Advance, 5, 30);
            Assert.True(GlyphAtlas.Shared.Get(glyph.Font, glyph.Glyph, 80, 0).Width > 5);
        }
    }

    // Otherwise, machines without a font for them show a box next to a colored heart.
    [Fact]
    public void Text_InvisibleCharacter_ShowsNothing()
    {
        var layout = new TextLayout();
        layout.Read("❤\uFE0F a\u200Db", rich: false, Font.Regular, false, false, 20);
        // The variation selector after the heart and the joiner between a and b get a negative
        // glyph and no advance. The joiner's escape has four digits, so the b after it is a
        // letter.
        Assert.Equal(2, layout.Glyphs.ToArray().Count(glyph => glyph is { Glyph: < 0, Advance: 0 }));
    }

    [Fact]
    public void BestFit_RectangleResized_FindsLargestSize()
    {
        Text text = new Label { Text = "Some words that need room", Size = new(200, 60), BestFit = true };
        text.MinSize = 5;
        text.MaxSize = 100;
        float size = text.ShownSize;
        Assert.InRange(size, 10, 30);
        text.Rect.Size = new(400, 120);
        // Twice the width and height allow about twice the size. The range leaves some room, as
        // the lines may break differently.
        Assert.InRange(text.ShownSize, size * 1.8f, size * 2.2f);
        text.MaxSize = 12;
        Assert.Equal(12, text.ShownSize);
    }

    [Fact]
    public void Text_HebrewWithNumber_IsInReadingOrder()
    {
        var layout = new TextLayout();
        layout.Read("a אב 12", true, Font.Regular, false, false, 10);
        layout.Break(1000);
        // Sorted by X, the letters appear as seen from left to right: the Hebrew word is reversed,
        // while the number keeps the order of its digits.
        string seen = string.Concat(layout.Glyphs.ToArray().OrderBy(glyph => glyph.X).Select(glyph => (char)glyph.Letter));
        Assert.Equal("a בא 12", seen);
    }

    // All texts in the world share a texture, which grows with the characters in the players' names.
    [Fact]
    public void TextMesh_BillboardEnlargesTexture_ShowsSameCharacters()
    {
        SceneObject.Create("Camera").Add<Camera>();
        var sign = SceneObject.Create("Sign").Add(new TextMesh { Value = "Exit" });
        var name = SceneObject.Create("Name").Add(new Billboard());
        name.Transform.Position = new(0, 0, 3);
        int generation = WorldGlyphs.Generation;
        // Shows a different letter in each frame until the shared texture is full enough to be
        // replaced, which the changed generation tells.
        for (char letter = 'Ā'; WorldGlyphs.Generation == generation; letter++)
        {
            name.Text = letter.ToString();
            Loop.Frame(0.02f);
        }
        var later = SceneObject.Create("Sign").Add(new TextMesh { Value = "Exit" });
        // The second sign was made after the change and has current coordinates. The first one
        // matches only if its mesh was updated too.
        Assert.Equal(later.Get<MeshFilter>()!.Mesh!.TexCoords, sign.Get<MeshFilter>()!.Mesh!.TexCoords);
    }
}
