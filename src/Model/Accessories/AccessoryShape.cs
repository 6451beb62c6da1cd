using System.Globalization;
using System.Text.RegularExpressions;

namespace Pavuro.Model;

/// <summary>
/// Parses shapes that are described as text, layer by layer: <c>Red 22x4/7, 18x3; Snow 4x2x1 y1 all10.5</c>. A block has a width, height
/// and depth in cells; the default depth is the width. It is on top of the previous block, or at -1 for the first, unless "y" sets its
/// bottom. "x" and "z" set its center. "±" adds it on both sides, "all" on all four. "/7" bevels its vertical edges by 7 cells on each
/// side, and "//3" those from front to back. "no" instead of a material removes cells.
/// </summary>
public static partial class AccessoryShape
{
    /// <summary>In meters.</summary>
    public const float CellSize = 0.05f;

    static readonly Dictionary<string, byte> materials = new()
    {
        ["no"] = 0, ["BrightRed"] = 0, ["Red"] = 1, ["DarkRed"] = 2, ["Sand"] = 3, ["Lilac"] = 4, ["Sky"] = 5, ["Blue"] = 6, ["Navy"] = 7,
        ["Earth"] = 8, ["Purple"] = 9,
        ["Meadow"] = 10, ["Grass"] = 11, ["Moss"] = 12, ["Yellow"] = 15, ["Amber"] = 16, ["Orange"] = 17, ["Cream"] = 18, ["Snow"] = 20,
        ["Rock"] = 21, ["DarkRock"] = 22,
        ["Iron"] = 23, ["Straw"] = 24, ["Ice"] = 25, ["Lava"] = 26, ["Wood"] = 31, ["Plaster"] = 33, ["Metal"] = 41, ["Pink"] = 44,
        ["DarkWood"] = 53,
    };

    /// <exception cref="FormatException">The text isn't a valid shape.</exception>
    public static Dictionary<IntVector, CubeCell> Read(string words)
    {
        var cells = new Dictionary<IntVector, CubeCell>();
        int top = -1;
        foreach (string layer in words.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            int end = layer.IndexOf(' ');
            string name = end < 0 ? layer : layer[..end];
            if (end < 0 || !materials.TryGetValue(name, out byte material))
                throw new FormatException($"Unknown material {name}");
            foreach (string block in layer[end..].Split(',', StringSplitOptions.TrimEntries))
                Add(cells, block, name == "no" ? null : material, ref top);
        }
        return cells;
    }

    static void Add(Dictionary<IntVector, CubeCell> cells, string words, byte? material, ref int top)
    {
        var form = Form().Match(words);
        if (!form.Success)
            throw new FormatException($"Invalid block: {words}");
        int width = Whole("width"), height = Whole("height"), depth = form.Groups["depth"].Success ? Whole("depth") : width,
            cut = form.Groups["cut"].Success ? Whole("cut") : 0;
        bool isCutUpright = form.Groups["edges"].Length == 1;
        var (x, z) = (Middle("x"), Middle("z"));
        int bottom = top;
        if (form.Groups["y"].Success)
            bottom = Whole("y");
        else
            top += height;
        if (form.Groups["all"].Success)
        {
            float away = Middle("all").Place;
            for (int side = 0; side < 4; side++)
                Fill(side switch { 0 => x.Place, 1 => away, 2 => -x.Place, _ => -away },
                    side switch { 0 => away, 1 => -x.Place, 2 => -away, _ => x.Place }, side % 2 == 1);
            return;
        }
        foreach (float right in Sides(x))
            foreach (float ahead in Sides(z))
                Fill(right, ahead, isTurned: false);

        void Fill(float x, float z, bool isTurned)
        {
            var (wide, deep) = isTurned ? (depth, width) : (width, depth);
            int left = (int)MathF.Ceiling(x - wide / 2f), back = (int)MathF.Ceiling(z - deep / 2f);
            for (int i = 0; i < wide; i++)
                for (int j = 0; j < height; j++)
                    for (int k = 0; k < deep; k++)
                        Put(new(left + i, bottom + j, back + k), (i, wide), isCutUpright ? (k, deep) : (j, height));
        }

        // For both directions: the index of the cell and the number of cells.
        void Put(IntVector cell, (int At, int Of) along, (int At, int Of) across)
        {
            bool isNear = 2 * along.At < along.Of, isLow = 2 * across.At < across.Of;
            int fromEdge = (isNear ? along.At : along.Of - 1 - along.At) + (isLow ? across.At : across.Of - 1 - across.At);
            if (fromEdge < cut - 1)
                return;
            if (material is not { } made)
                cells.Remove(cell);
            else if (fromEdge > cut - 1 || cut == 0)
                cells[cell] = new(made);
            else
                cells[cell] = CubeShapes.Of(made, (ex, ey, ez) => ex == (isNear ? 0 : 1) && (isCutUpright ? ez : ey) == (isLow ? 0 : 1)
                    ? isCutUpright ? (2, 4 * ey, 2) : (2, 2, 4 * ez)
                    : (4 * ex, 4 * ey, 4 * ez));
        }

        int Whole(string part) => int.Parse(form.Groups[part].Value, CultureInfo.InvariantCulture);

        (float Place, bool IsBoth) Middle(string part)
        {
            string value = form.Groups[part].Value;
            return value.Length == 0 ? default : (float.Parse(value.TrimStart('±'), CultureInfo.InvariantCulture), value[0] == '±');
        }

        static float[] Sides((float Place, bool IsBoth) middle) => middle.IsBoth ? [middle.Place, -middle.Place] : [middle.Place];
    }

    [GeneratedRegex(@"^(?<width>\d{1,2})x(?<height>\d{1,2})(x(?<depth>\d{1,2}))?((?<edges>//?)(?<cut>\d{1,2}))?( y(?<y>-?\d{1,2}))?( x(?<x>[±-]?\d{1,2}(\.5)?))?( z(?<z>[±-]?\d{1,2}(\.5)?))?( all(?<all>\d{1,2}(\.5)?))?$")]
    private static partial Regex Form();
}
