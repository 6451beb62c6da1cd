namespace Pavuro.Model.Tests;

public class ChatTextTest
{
    [Theory]
    [InlineData("<size=40>big</size> <SIZE=9>small", "big small")]
    [InlineData("<b>bold</b> and <color=#FF0000>red</color>, 2 < 3", "<b>bold</b> and <color=#FF0000>red</color>, 2 < 3")]
    [InlineData("one\r\nline\u2028only\t\0", "onelineonly")]
    [InlineData("\u202Eterces\u202C \u200Bse\u00ADcret\uFEFF", "terces secret")]
    [InlineData("\U0001F468\u200D\U0001F469 שלום", "\U0001F468\u200D\U0001F469 שלום")]
    public void Others_read_one_line_without_hidden_marks(string written, string read) => Assert.Equal(read, ChatText.Clean(written));

    [Fact]
    public void A_line_ends_after_its_last_whole_letter()
    {
        string filled = new('a', ChatText.MostCharacters - 1);
        Assert.Equal(filled + "b", ChatText.Clean($"<size=2>{filled}bc"));
        Assert.Equal(filled, ChatText.Clean(filled + "\U0001F600"));
    }
}
