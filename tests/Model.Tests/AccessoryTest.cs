/*
 * Checks accessories from the text that describes a shape to the price shown for one. One test
 * reads shape texts into cells, one sends each look in AccessoryKinds through JSON and checks the
 * rules that tie its parts, motions and pictures together, and one covers discounts, time limits
 * and the text for a duration. The tests share no state.
 */
namespace Pavuro.Model.Tests;

public class AccessoryTest
{
    [Fact]
    public void Shape_TextDescription_HasExpectedCells()
    {
        // A plate with beveled corners, a knob on top, and a stud on each side.
        var cells = AccessoryShape.Read("Red 4x1/2, 2x2; Snow 1x1 y0 all2.5; no 2x1 y1");
        // The 4x4 plate loses its four corner cells, 16 - 4 = 12. The 2x2 knob and the studs add
        // four each.
        Assert.Equal(12 + 4 + 4, cells.Count);
        Assert.Equal((1, 20), (cells[new(0, 0, 0)][Face.Top], cells[new(2, 0, 0)][Face.Top]));
        Assert.True(cells[new(0, -1, 0)].IsFull);
        Assert.False(cells[new(1, -1, -1)].IsFull);
        Assert.False(cells.ContainsKey(new(1, -1, -2)));
        // "//" bevels the edges from front to back.
        Assert.Equal([new(-1, 0, 0), new(-1, 1, 0), new(0, 0, 0), new(0, 1, 0)],
            AccessoryShape.Read("Red 2x2x1//1 y0").Keys.OrderBy(cell => cell.X).ThenBy(cell => cell.Y));
        foreach (string wrong in (string[])["Glue 2x2", "Red", "Red 2", "Red 2x2 up", "Red 2x2 y1.5"])
            Assert.Throws<FormatException>(() => AccessoryShape.Read(wrong));
    }

    [Fact]
    public void Accessories_SentAsJson_CanBeBuilt()
    {
        Assert.Distinct(AccessoryKinds.All.Select(kind => kind.Number));
        Assert.Distinct(AccessoryKinds.All.Select(kind => kind.Path));
        Assert.All(AccessoryKinds.Bundle.Accessories, thing => Assert.NotNull(AccessoryKinds.Find(thing)));
        foreach (var kind in AccessoryKinds.All)
        {
            var look = JsonText.Read<AccessoryLook>(JsonText.Of(kind.Look));
            Assert.Equal(JsonText.Of(kind.Look), JsonText.Of(look));
            Assert.True(kind.Slot == AccessorySlotType.Torso ? look.Effects.Length > 0 : look.Shape.Length + look.Parts.Length > 0,
                kind.Name);
            // Max and Min throw on an empty sequence, so shapes without cells are filtered out
            // first. A difference below 32 allows a width of 32 cells.
            foreach (var shape in look.Parts.Select(part => part.Shape).Append(look.Shape).Select(AccessoryShape.Read)
                .Where(shape => shape.Count > 0))
                Assert.True(shape.Keys.Max(cell => cell.X) - shape.Keys.Min(cell => cell.X) < 32, $"{kind.Name} is too wide for a mesh");
            // Tracks and pictures refer to a part by name, so a misspelled name would point to
            // nothing.
            var named = look.Motions.SelectMany(motion => motion.Tracks).Select(track => track.Part)
                .Concat(look.Pictures.Select(picture => picture.Part));
            Assert.All(named, name => Assert.Contains(look.Parts, part => part.Name == name));
            Assert.All(look.Motions.Where(motion => motion.Then.Length > 0), motion => Assert.False(motion.Loops));
            Assert.True(kind.Price > 0 || kind.Level > 0, $"{kind.Name} is in no part of the shop");
        }
    }

    [Fact]
    public void Accessory_DiscountOrTimeLimit_IsApplied()
    {
        // Prices round up: 150 less 33% is 100.5 and becomes 101, 89.1 becomes 90, but an exact 71
        // stays.
        Assert.Equal([101, 90, 0, 71], new[] { (150, 33), (99, 10), (500, 100), (100, 29) }.Select(
            price => new AccessoryData { Cost = price.Item1, Discount = price.Item2 }.DiscountedPrice));
        var twoHoursAgo = DateTime.SpecifyKind(DateTime.UtcNow.AddHours(-2), DateTimeKind.Unspecified);
        // Start has no time zone mark and still counts as UTC. One hour from then has run out,
        // three hours leave one.
        Assert.False(new AccessoryData { IsAvailable = true, TimeLimit = new() { Seconds = 3600, Start = twoHoursAgo } }.IsOnSale);
        Assert.True(new AccessoryData { IsAvailable = true, TimeLimit = new() { Seconds = 3 * 3600, Start = twoHoursAgo } }.IsOnSale);
        Assert.True(new AccessoryData { IsAvailable = true }.IsOnSale);
        Assert.Equal("1 day 2 hours 1 minute ", AccessoryTimelimit.ToPrettyFormat(new(1, 2, 1, 30)));
        // Zero has a text of its own, but 45 seconds contain no whole minute and give an empty
        // text.
        Assert.Equal(["0 minutes", ""], new[] { TimeSpan.Zero, TimeSpan.FromSeconds(45) }.Select(AccessoryTimelimit.ToPrettyFormat));
    }
}
