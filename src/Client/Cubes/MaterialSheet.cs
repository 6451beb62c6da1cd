namespace Pavuro.Client.Cubes;

/// <summary>
/// The atlas as cubes are drawn with it. Neighbouring tiles would run into each other wherever the picture is made smaller; here
/// every tile has room around it, in which its own pattern goes on.
/// </summary>
public static class MaterialSheet
{
    /// <summary>Of each side of a tile in the atlas, one part in so many is border and not shown.</summary>
    const int BorderParts = 64;

    public static Texture Create(Texture atlas)
    {
        int tile = atlas.Width / TextureAtlas.Columns, border = tile / BorderParts;
        int shown = tile - 2 * border, cell = 2 * tile, before = (cell - shown) / 2;
        var sheet = new Texture(cell * TextureAtlas.Columns, cell * TextureAtlas.Columns)
        {
            Name = atlas.Name, Filter = TextureFilter.Bilinear, Mipmaps = true, Wrap = TextureWrap.Clamp,
        };
        for (int y = 0; y < sheet.Height; y++)
        {
            int fromY = y / cell * tile + border + (y % cell - before + shown * 2) % shown;
            for (int place = 0; place < TextureAtlas.Columns; place++)
            {
                var source = atlas.Pixels.AsSpan((fromY * atlas.Width + place * tile + border) * 4, shown * 4);
                var row = sheet.Pixels.AsSpan((y * sheet.Width + place * cell) * 4, cell * 4);
                for (int x = (before + shown - 1) / shown * -shown + before; x < cell; x += shown)
                {
                    int skipped = Math.Max(0, -x);
                    source[(skipped * 4)..Math.Min(shown * 4, (cell - x) * 4)].CopyTo(row[((x + skipped) * 4)..]);
                }
            }
        }
        return sheet;
    }

    /// <summary>What the shader has to know of a sheet: width and height of a tile in it, pixels across, and the mip level of means.</summary>
    public static Vector4 SizesOf(Texture sheet)
    {
        int cell = sheet.Width / TextureAtlas.Columns, tile = cell / 2;
        float shown = tile - 2 * (tile / BorderParts);
        return new(shown / sheet.Width, shown / sheet.Height, shown, MathF.Log2(cell) - 1);
    }
}
