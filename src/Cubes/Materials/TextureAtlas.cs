namespace Pavuro.Cubes;

/// <summary>Where each material stands in the picture that holds them all: eight by eight square tiles.</summary>
public static class TextureAtlas
{
    /// <summary>Tiles along each side.</summary>
    public const int Columns = 8;

    const float TileSize = 0.125f, Inset = 0.001953f;

    /// <summary>Materials from this on have no tile of their own.</summary>
    const int FirstWithoutTile = 60;

    const int TileForOthers = 24;

    /// <summary>The bottom row, added later than the others; those fill the rows from the top in the order of their ids.</summary>
    static readonly int[] bottomRow = [59, 26, 28, 55, 60];

    /// <summary>Rectangles by material id (x, y from the lower left, width, height), a little smaller than the tiles.</summary>
    public static readonly Vector4[] UV = Rectangles();

    static readonly byte[] tiles = [.. Enumerable.Range(0, 256).Select(id => PlaceOf(UV[id < FirstWithoutTile ? id : TileForOthers]))];

    /// <summary>The tile that a cube's face shows, counted from the upper left.</summary>
    public static byte TileOf(byte material) => tiles[material];

    static Vector4[] Rectangles()
    {
        var rectangles = new Vector4[61];
        int place = 0;
        for (int id = 0; id < rectangles.Length; id++)
        {
            int column = Array.IndexOf(bottomRow, id);
            rectangles[id] = column >= 0
                ? At(column, 0.001952991f)
                : At(place % Columns, 0.876953f - TileSize * (place++ / Columns));
        }
        return rectangles;
    }

    static byte PlaceOf(Vector4 rectangle) => (byte)(Columns * (Columns - 1 - (int)(rectangle.Y * Columns)) + (int)(rectangle.X * Columns));

    static Vector4 At(int column, float y) => new(Inset + TileSize * column, y, 0.121094f, 0.121094f);
}
