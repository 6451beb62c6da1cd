/*
 * Checks the conversion of colors to and from hexadecimal text, and the lookup of colors, text
 * looks and rarities in the Styles tables, including the values used when an entry is missing.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.UI;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.UI;

public sealed class StylesTest : ScreenFixture
{
    [Fact]
    public void Color_SixDigits_IsConverted()
    {
        // A green of 0.5 is 127.5 of 255 and is rounded up to 128, or 80 in hexadecimal. The alpha
        // is dropped, and text that is no color becomes white.
        Assert.Equal("FF8000", Styles.ColorToHex(new(1, 0.5f, 0, 0.04f)));
        Assert.Equal(new Color(1, 128 / 255f, 0), Styles.HexToColor("FF8000"));
        Assert.Equal(Color.White, Styles.HexToColor("red"));
    }

    [Fact]
    public void Style_InTables_IsApplied()
    {
        // This must run before the tables below exist, since it checks the magenta used without
        // them.
        Assert.Equal(new Color(1, 0, 1), Styles.GetColor(ColorStyle.Error));
        new SceneObject("Styles")
        {
            Components =
            {
                new Styles
                {
                    Colors = { [ColorStyle.Error] = Color.Black, [ColorStyle.TeamNone] = Color.White },
                    Texts = { [TextStyle.HeaderText] = new(TextLook.Header) },
                    Rarities = [new(AccessoryRarity.Common, 100, 1, default, default), new(AccessoryRarity.Rare, 500, 2, default, default)],
                },
            },
        }.Copy();
        var text = new Label("Text").Copy(Screen).Get<Text>()!;
        Styles.SetStyle(text, TextStyle.HeaderText, ColorStyle.Error);
        Assert.Equal((TextLook.Header.Size, true, Color.Black), (text.Size, text.Bold, text.Color));
        // The tables have no color for the red team, so that of TeamNone is used.
        Assert.Equal(Color.White, Styles.GetTeamColor(Model.QBTeam.Red, dark: false));
        // The limits are exclusive: 99 is below 100 and gives Common, while 100 gives Rare. A
        // price of 2000 exceeds the last limit of 500 and keeps the last rarity.
        Assert.Equal([AccessoryRarity.Common, AccessoryRarity.Rare, AccessoryRarity.Rare],
            new[] { 99, 100, 2000 }.Select(price => Styles.GetAccessoryColorsFromPrice(price).Rarity));
        Assert.Empty(TakeErrors());
    }
}
