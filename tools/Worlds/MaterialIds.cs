namespace Pavuro.Worlds;

/// <summary>The material ids, by the use of the materials in these worlds.</summary>
static class MaterialIds
{
    public const byte
        Red = 1, DarkRed = 2, Sand = 3, Sky = 5, Blue = 6, Navy = 7, Earth = 8, Purple = 9,
        Meadow = 10, Grass = 11, Moss = 12, Tiles = 13, Yellow = 15, Amber = 16, Orange = 17, Cream = 18, Sandstone = 19,
        Snow = 20, Rock = 21, DarkRock = 22, Iron = 23, Straw = 24,
        Ice = 25, Lava = 26, Trampoline = 27, Bricks = 30, Wood = 31, Cobble = 32, Plaster = 33,
        Pink = 44, GreyBricks = 48, DarkWood = 53, Clay = 56, HardClay = 57;
}
