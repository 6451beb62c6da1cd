/*
 * Paints each material once on a large canvas and writes the results as two square PNG atlases,
 * with tiles of 128 and 64 pixels. The position of an entry in the materials table is its id, and
 * the last entry doubles as the filler for places without a material. Save first runs all
 * painters, then walks the 64 places of each atlas, asks MaterialAt which id belongs there and
 * copies that tile in. Reordering the table or the bottom row therefore moves tiles, and whatever
 * reads the atlas has to follow the same order.
 */
using static Pavuro.Painter.Surfaces;

namespace Pavuro.Painter;

/// <summary>The texture atlas of all cube materials: eight by eight tiles by material id, with glowing ones in the bottom row.</summary>
static class MaterialAtlas
{
    /// <summary>
    /// Also the number of rows, since the atlas is square: 8 gives 64 places, of which the last 8
    /// form the bottom row.
    /// </summary>
    const int Columns = 8;

    /// <summary>Materials that glow in the dark are in the bottom row.</summary>
    static readonly int[] bottomRow = [59, 26, 28, 55, 60];

    /// <summary>By material id.</summary>
    static readonly (string Name, Action<Canvas> Paint)[] materials =
    [
        ("Bright Red", on => Paint(on, "#F2483F", 1)),
        ("Red", on => Paint(on, "#CF2A2A", 2)),
        ("Dark Red", on => Paint(on, "#8E1B25", 3)),
        ("Sand", on => Sand(on, "#F0CF8E")),
        ("Light Purple Fabric", on => Fabric(on, "#C39BD3")),
        ("Bright Blue", on => Paint(on, "#5CB3F2", 4)),
        ("Blue", on => Paint(on, "#2F74D0", 5)),
        ("Dark Blue", on => Paint(on, "#1F3F8C", 6)),
        ("Caramel", on => Paint(on, "#B9763A", 11)),
        ("Purple Fabric", on => Fabric(on, "#8E5BB5")),
        ("Bright Green", on => Grass(on, "#9BDB4D", 1)),
        ("Green", on => Grass(on, "#5FB83A", 2)),
        ("Dark Green", on => Grass(on, "#2F7D34", 3)),
        ("Ceramic", on => Glazed(on, "#A85A34", "#E9D9C0")),
        ("Dark Purple Fabric", on => Fabric(on, "#55347E")),
        ("Yellow", on => Paint(on, "#FFCB3D", 7)),
        ("Bright Orange", on => Paint(on, "#FF9A2E", 8)),
        ("Orange", on => Paint(on, "#E56A1C", 9)),
        ("Butter", on => Paint(on, "#FFE3AA", 10)),
        ("Sandstone", on => Bricks(on, "#E3BE72", "#B98F4C", 19, 2, 1)),
        ("Light Concrete", on => Concrete(on, "#E4E6E4", 20, holes: 0)),
        ("Concrete", on => Concrete(on, "#B9BDBF", 21)),
        ("Dark Concrete", on => Concrete(on, "#7C828A", 22)),
        ("Black Concrete", on => Concrete(on, "#3C414C", 23)),
        ("Khaki", on => Fabric(on, "#A79B62", 14)),
        ("Ice", on => Ice(on, "#9FDDF5", "#F2FCFF", 0, 25)),
        ("Lava", on => Molten(on, "#5A1A1E", "#FF5A12", "#FFD84A", 3, 26)),
        ("Bouncy", on => Rings(on, "#17A6B8", "#C9F7F2", 0)),
        ("Poison", on => Molten(on, "#3B1D5E", "#5FE02C", "#DCFF5E", 4, 31)),
        ("Parkour", on => Climbing(on, "#3A4256", "#FFC42E")),
        ("Bricks", on => Bricks(on, "#C98562", "#EADBC6", 30)),
        ("Bright Wood", on => Planks(on, "#DDA868", 31)),
        ("Cobblestone", on => Cobbles(on, "#A9AEB6", "#565C68", 4, 4, 32)),
        ("Cement", on => Cement(on, "#CFC8BC")),
        ("Camouflage", on => Camouflage(on, "#7F8F4E", "#4F6635", "#A89A63", "#37402C")),
        ("Green Pavement", on => Slabs(on, "#8FAE8B", "#44702F")),
        ("Ancient Cobblestone", on => Cobbles(on, "#8E8768", "#3F4A2A", 3, 4, 36, 0.75f, 0.2f)),
        ("Red Bricks", on => Bricks(on, "#B23A2E", "#D9C3B0", 37)),
        ("Yellow Bricks", on => Bricks(on, "#F0BE45", "#9A6B2C", 38)),
        ("Zigzag", on => Zigzag(on, "#4A5468", "#DDE1E8")),
        ("Metal Pattern", on => TreadPlate(on, "#8996A8")),
        ("Metal", on => MetalPlate(on, "#AEB9C7")),
        ("Mushroom", on => Spots(on, "#C8402F", "#FFF1DC", 0.19f, 42)),
        ("Black Ice", on => Ice(on, "#1F3358", "#7FB2E8", 0, 43)),
        ("Pink Fabric", on => Fabric(on, "#F78FB8")),
        ("Red Grid", on => Grid(on, "#FF3B3B", "#36141E")),
        ("Green Grid", on => Grid(on, "#3BFF7A", "#0F2E27")),
        ("Circuit", on => Circuit(on, "#176B4A", "#4FCB8D", "#F2C14E")),
        ("Grey Bricks", on => Bricks(on, "#8B919C", "#4E545F", 48)),
        ("Spotty", on => Spots(on, "#FFF6E5", "#3E8EDE", 0.17f, 49, 0.006f)),
        ("Metal Scraps", on => Scraps(on, "#8D97A3", "#B4653A")),
        ("Slime", on => Bubbling(on, "#7CC62B", "#B4EE52", 51)),
        ("Wrapping Paper", on => Gift(on, "#D93A6A", "#F0608A", "#FFE07A")),
        ("Dark Wood", on => Timber(on, "#7A4A2C", 53)),
        ("Super Bouncy", on => Rings(on, "#E8337F", "#FFE36B", 10)),
        ("Cloud", on => Clouds(on, "#A8DAFF", "#FFFFFF")),
        ("Soft Destructible", on => Cracked(on, "#E8C9A0", 0, 56)),
        ("Medium Destructible", on => Cracked(on, "#C98A5A", 1, 57)),
        ("Hard Destructible", on => Cracked(on, "#8C8F9C", 2, 58)),
        ("Cracked Ice", on => Ice(on, "#7CC8EC", "#FFFFFF", 4, 59)),
        // Not a material: shown for unknown ids.
        ("Unknown", on => Glazed(on, "#E85BC8", "#3A1E38")),
    ];

    /// <summary>
    /// Saves the atlas in both sizes. The border of each tile is 1/64 of its width, and continues the pattern from the opposite side.
    /// </summary>
    public static void Save(string folder)
    {
        // Indexed by material id. Each iteration writes only its own slot, so the array needs no
        // lock, but painters run at the same time and must not share changing state. Parallel.For
        // returns once all are done, so the loops below find every canvas filled.
        var tiles = new Canvas[materials.Length];
        // 496 is a multiple of 124 and 62, the pixels between the borders.
        Parallel.For(0, tiles.Length, new() { MaxDegreeOfParallelism = 4 }, id => materials[id].Paint(tiles[id] = new(496, repeats: true)));
        // The border is 2 pixels at 128 and 1 at 64, which leaves 124 and 62, so 496 shrinks by
        // exactly 4 or 8. A size below 64 would get a border of 0, by integer division.
        foreach (var tile in (int[])[128, 64])
        {
            var width = Columns * tile;
            // Four bytes per pixel, row after row from the top.
            var atlas = new byte[width * width * 4];
            for (var i = 0; i < Columns * Columns; i++)
            {
                // Unused tiles repeat the last material.
                var pixels = tiles[Math.Min(MaterialAt(i), tiles.Length - 1)].Pixels(tile, border: tile / 64);
                // Copies row by row, because a tile's rows are adjacent in its own array but a
                // whole atlas width apart here. For place 9 at size 128, column 1 and row 1 start
                // at pixel 128 * 1024 + 128.
                for (var y = 0; y < tile; y++)
                    Array.Copy(pixels, y * tile * 4, atlas, ((i / Columns * tile + y) * width + i % Columns * tile) * 4, tile * 4);
            }
            Canvas.Save(Path.Combine(folder, $"materials-{tile}.png"), atlas, width);
        }
    }

    /// <summary>
    /// Maps a place, counted from the upper left in reading order, to a material id.
    /// </summary>
    static int MaterialAt(int place)
    {
        // First place of the bottom row, 8 * 7 = 56.
        const int Bottom = Columns * (Columns - 1);
        // Place 57 gives the second entry, id 26. Places 61 to 63 are past the five entries and
        // get the last id, 60.
        if (place >= Bottom)
            return place - Bottom < bottomRow.Length ? bottomRow[place - Bottom] : materials.Length - 1;
        // The other ids close up in ascending order: place 25 holds id 25, but place 26 holds 27
        // and place 27 holds 29. The 61 entries minus 5 fill the 56 places exactly. With one
        // fewer, ElementAt would throw at place 55; with one more, the highest remaining id would
        // get no tile.
        return Enumerable.Range(0, materials.Length).Except(bottomRow).ElementAt(place);
    }
}
