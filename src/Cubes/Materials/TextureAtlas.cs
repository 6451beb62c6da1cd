namespace Pavuro.Cubes;

/// <summary>The position of each material in the texture atlas: eight by eight square tiles.</summary>
public static class TextureAtlas
{
    /// <summary>The materials, named after their textures.</summary>
    public enum TextureEnums
    {
        ScarletRed00, ScarletRed01, ScarletRed02, Chocolate00, Plum00, SkyBlue00, SkyBlue01, SkyBlue02, Chocolate01, Plum01,
        Chameleon00, Chameleon01, Chameleon02, Chocolate02, Plum02, Orange00, Orange01, Orange02, Butter00, Butter01,
        Aluminium00, Aluminium01, Aluminium02, Aluminium03, Butter02, FuncIce00, FuncLava00, FuncBouncy00, FuncLava01,
        FuncParkour00, Brickwall00, Wood01, Pavement00, Concrete00, Cloth01, Pavement02, Pavement03, Brickwall01, Brickwall02,
        Aluminium04, Metal00, Metal01, FuncBouncy01, FuncIce01, Pink00, Grid00, Grid01, Circuit00, Brickwall03, Pattern01,
        Metal02, FuncSlime00, Pattern02, Wood02, FuncBouncy02, Cloud00, Destructable02, Destructable01, Destructable00,
        Destruction03, EndOfTypes,
    }

    /// <summary>Tiles along each side.</summary>
    public const int Columns = 8;

    const float TileSize = 0.125f, Inset = 0.001953f;

    /// <summary>Materials from this id on have no tile.</summary>
    const int FirstWithoutTile = (int)TextureEnums.EndOfTypes;

    const int TileForOthers = (int)TextureEnums.Butter02;

    /// <summary>The bottom row, which was added later. All other tiles fill the rows from the top in the order of their ids.</summary>
    static readonly TextureEnums[] bottomRow =
        [TextureEnums.Destruction03, TextureEnums.FuncLava00, TextureEnums.FuncLava01, TextureEnums.Cloud00, TextureEnums.EndOfTypes];

    /// <summary>Rectangles by material id (x and y from the bottom left, width, height), slightly smaller than the tiles.</summary>
    public static readonly Vector4[] UV = Rectangles();

    static readonly byte[] tiles = [.. Enumerable.Range(0, 256).Select(id => TileAt(UV[id < FirstWithoutTile ? id : TileForOthers]))];

    /// <summary>The tile of a material, counted from the top left.</summary>
    public static byte TileOf(byte material) => tiles[material];

    static Vector4[] Rectangles()
    {
        var rectangles = new Vector4[61];
        int index = 0;
        for (int id = 0; id < rectangles.Length; id++)
        {
            int column = Array.IndexOf(bottomRow, (TextureEnums)id);
            rectangles[id] = column >= 0
                ? At(column, 0.001952991f)
                : At(index % Columns, 0.876953f - TileSize * (index++ / Columns));
        }
        return rectangles;
    }

    static byte TileAt(Vector4 rectangle) => (byte)(Columns * (Columns - 1 - (int)(rectangle.Y * Columns)) + (int)(rectangle.X * Columns));

    static Vector4 At(int column, float y) => new(Inset + TileSize * column, y, 0.121094f, 0.121094f);
}
