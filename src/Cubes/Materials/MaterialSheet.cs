namespace Pavuro.Cubes;

/// <summary>
/// Converts the atlas for rendering: each tile becomes a separate layer without border, so that tiles don't bleed into each other.
/// </summary>
public static class MaterialSheet
{
    /// <summary>The border on each side of a tile, as a fraction (1 / this) of the tile. It isn't shown.</summary>
    const int BorderParts = 64;

    public static Texture Create(Texture atlas)
    {
        const int Columns = TextureAtlas.Columns;
        int tile = atlas.Width / Columns, border = tile / BorderParts, shown = tile - 2 * border;
        var sheet = new Texture(shown, shown * Columns * Columns) { Name = atlas.Name, Layers = Columns * Columns, IsGpuOnly = true };
        var tiles = atlas.ViewPixels();
        for (int row = 0; row < sheet.Height; row++)
        {
            // Tiles are counted from the top left, pixels from the bottom left.
            int index = row / shown, y = (Columns - 1 - index / Columns) * tile + border + row % shown, x = index % Columns * tile + border;
            tiles.Slice((y * atlas.Width + x) * 4, shown * 4).CopyTo(sheet.Pixels.AsSpan(row * shown * 4));
        }
        sheet.MakeMipmaps();
        return sheet;
    }
}
