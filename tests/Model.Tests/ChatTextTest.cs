/*
 * Checks how chat texts and names are filtered. Clean removes size tags and hidden characters and
 * then cuts the text to MaxCharacters, IsName just accepts or refuses a name, and WithoutBrackets
 * turns square brackets into round ones.
 */
namespace Pavuro.Model.Tests;

public class ChatTextTest
{
    /// <summary>
    /// Line breaks go without leaving a space. U+200D stays between two emoji, which it joins into
    /// one.
    /// </summary>
    [Theory]
    [InlineData("<size=40>big</size> <SIZE=9>small", "big small")]
    [InlineData("<b>bold</b> and <color=#FF0000>red</color>, 2 < 3", "<b>bold</b> and <color=#FF0000>red</color>, 2 < 3")]
    [InlineData("one\r\nline\u2028only\t\0", "onelineonly")]
    [InlineData("\u202Eterces\u202C \u200Bse\u00ADcret\uFEFF", "terces secret")]
    [InlineData("\U0001F468\u200D\U0001F469 שלום", "\U0001F468\u200D\U0001F469 שלום")]
    public void Clean_HiddenCharactersOrSizeTags_RemovesThem(string written, string read) => Assert.Equal(read, ChatText.Clean(written));

    /// <summary>
    /// Neighbors decide: U+200D is accepted between emoji, but not between Latin letters or at the
    /// end.
    /// </summary>
    [Theory]
    [InlineData("Ann Lee", true)]
    [InlineData("\u0645\u06CC\u200C\u062E\u0648\u0627\u0647\u0645", true)]
    [InlineData("\U0001F468\u200D\U0001F469 \u2764\uFE0F", true)]
    [InlineData("שלום", true)]
    [InlineData("A\u200Dnn", false)]
    [InlineData("Ann\u200D", false)]
    [InlineData("\U0001F468\u200D", false)]
    [InlineData("A\uFE0Fnn", false)]
    [InlineData("\u3164", false)]
    [InlineData("Ann\u00A0Lee", false)]
    [InlineData("Ann  Lee", false)]
    [InlineData("A\u0336n\u0336n\u0336", false)]
    [InlineData("Ann\u20E0", false)]
    public void IsName_InvisibleCharacters_ReturnsFalse(string name, bool isName) => Assert.Equal(isName, ChatText.IsName(name));

    [Fact]
    public void WithoutBrackets_SquareBrackets_BecomeRound() =>
        Assert.Equal("I give up. (Bob): (me) too <b>x</b>", ChatText.WithoutBrackets("I give up. [Bob]: \uFF3Bme\u3011 too <b>x</b>"));

    [Fact]
    public void Clean_TextTooLong_CutsBetweenCharacters()
    {
        string filled = new('a', ChatText.MaxCharacters - 1);
        // The tag is removed before the length counts, so the b still fits.
        Assert.Equal(filled + "b", ChatText.Clean($"<size=2>{filled}bc"));
        // The emoji takes two chars and one is left, so it is dropped whole.
        Assert.Equal(filled, ChatText.Clean(filled + "\U0001F600"));
    }
}
