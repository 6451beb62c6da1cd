namespace Pavuro.Cubes;

/// <summary>
/// The atlas as cubes are drawn with it: a layer for each tile, without its border, so that none runs into its neighbours.
/// </summary>
public static class MaterialSheet
{
    /// <summary>Of each side of a tile in the atlas, one part in so many is border and not shown.</summary>
    const int BorderParts = 64;

    public static Texture Create(Texture atlas)
    {
        const int Columns = TextureAtlas.Columns;
        int tile = atlas.Width / Columns, border = tile / BorderParts, shown = tile - 2 * border;
        var sheet = new Texture(shown, shown * Columns * Columns) { Name = atlas.Name, Layers = Columns * Columns, IsOnlyShown = true };
        var tiles = atlas.ViewPixels();
        for (int row = 0; row < sheet.Height; row++)
        {
            // Tiles are counted from the upper left, pixels from the lower left.
            int place = row / shown, y = (Columns - 1 - place / Columns) * tile + border + row % shown, x = place % Columns * tile + border;
            tiles.Slice((y * atlas.Width + x) * 4, shown * 4).CopyTo(sheet.Pixels.AsSpan(row * shown * 4));
        }
        sheet.MakeMipmaps();
        return sheet;
    }
}
