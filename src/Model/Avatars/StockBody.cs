namespace Pavuro.Model;

/// <summary>
/// The default avatar: a ginger head with a blue jumper. Its parts are in the cells that <see cref="ObjectKinds"/> defines for them. The
/// front of each part depends on the bone to which it is attached.
/// </summary>
public static class StockBody
{
    /// <summary>In meters.</summary>
    public const float CubeSize = 0.1f;

    const byte Skin = 18, Hair = 17, Blue = 6, Sky = 5, Navy = 7, Leather = 53, Red = 1, DarkRed = 2, White = 20,
        Black = 23, Rose = 16;

    static readonly Dictionary<string, CubeModelBuilder> parts = new()
    {
        ["Head"] = Head(), ["Torso"] = Torso(), ["RArm"] = Arm(), ["LArm"] = Arm(),
        ["RUpLeg"] = Thigh(), ["LUpLeg"] = Thigh(), ["RLowLeg"] = Shin(0), ["LLowLeg"] = Shin(-1),
    };

    public static IReadOnlyDictionary<IntVector, CubeCell> CubesOf(string part) => parts[part].Cells;

    /// <summary>The head from the avatar's point of view: x to its right, from -4 to 3; z forward, from -3 to 4.</summary>
    public static CubeModelBuilder HeadOf(CubeModelBuilder whole) => whole.From(0, 0, 2, 3);

    /// <summary>The torso from the avatar's point of view: x to its right, from -4 to 3; z forward, from -4 to 3.</summary>
    public static CubeModelBuilder TorsoOf(CubeModelBuilder whole) => whole.From(0, 0, 1, 1);

    static CubeModelBuilder Head()
    {
        var whole = new CubeModelBuilder();
        var head = HeadOf(whole);
        head.Fill(-3, 7, -2, 2, 11, 3, Skin);
        head.Fill(-4, 9, -3, 3, 11, -1, Hair);
        head.Fill(-3, 7, -3, 2, 8, -3, Hair);
        head.Fill(-4, 12, -3, 3, 13, 3, Hair);
        whole.Round(Skin, Hair);

        // Hair on the forehead, longer on one side, and a crest.
        for (int x = -4; x <= 3; x++)
        {
            head[x, 13, 4] = CubeShapes.Of(Hair, (ex, ey, ez) => (4 * ex, ey == 0 ? 0 : ez == 0 ? 3 : 1, ez * 2));
            head[x, 12, 4] = CubeShapes.Box(Hair, 0, 0, 0, 4, 4, 2);
        }
        for (int x = -3; x < 0; x++)
            head[x, 11, 4] = CubeShapes.Of(Hair, (ex, ey, ez) => (4 * ex, ey == 1 ? 4 : 4 + x + ex, ez * 2));
        int[] crest = [0, 3, 4, 2, 0];
        for (int i = 0; i < 4; i++)
            head[i - 2, 14, 1] = CubeShapes.Of(Hair, (x, y, z) => (4 * x, y * crest[i + x], y == 0 ? 4 * z : 3 + z));

        // Face
        Pair(head, 1, 9, 4, CubeShapes.Of(Black, (x, y, z) => (x == 0 ? y == 0 ? 1 : 0 : y == 0 ? 3 : 4, 4 * y, z)));
        Pair(head, 1, 10, 4, CubeShapes.Of(Black, (x, y, z) => (x == 0 ? y == 0 ? 0 : 1 : y == 0 ? 4 : 3, 2 * y, z)));
        Pair(head, 2, 8, 4, CubeShapes.Box(Rose, 0, 1, 0, 3, 3, 1));
        Pair(head, 0, 7, 4, CubeShapes.Box(DarkRed, 0, 2, 0, 4, 3, 1));
        Pair(head, 1, 7, 4, CubeShapes.Of(DarkRed, (x, y, z) => (x, 2 + y + x, z)));
        Pair(head, 3, 9, 0, CubeShapes.Box(Skin, 0, 0, 0, 2, 4, 3));
        return whole;
    }

    static CubeModelBuilder Torso()
    {
        var whole = new CubeModelBuilder();
        var torso = TorsoOf(whole);
        for (int y = 4; y <= 8; y++)
            torso.Fill(-3, y, -1, 2, y, 1, y % 2 == 0 ? Blue : Sky);
        torso.Fill(-3, 2, -1, 2, 2, 1, Navy);
        whole.Round(Blue, Sky, Navy);
        torso.Fill(-3, 3, -1, 2, 3, 1, Leather);
        return whole;
    }

    /// <summary>The same for both sides.</summary>
    static CubeModelBuilder Arm()
    {
        var arm = new CubeModelBuilder();
        for (int y = 4; y <= 7; y++)
            arm.Fill(-1, y, -3, 0, y, -2, y % 2 == 0 ? Sky : Blue);
        arm.Fill(-1, 2, -3, 0, 3, -2, Skin);
        return arm;
    }

    static CubeModelBuilder Thigh()
    {
        var thigh = new CubeModelBuilder();
        Trouser(thigh, 0, 2);
        return thigh;
    }

    static CubeModelBuilder Shin(int shift)
    {
        var whole = new CubeModelBuilder();
        var shin = whole.From(0, 0, shift);
        Trouser(shin, 1, 1);
        shin.Fill(0, 0, -1, 2, 0, 1, Red);
        shin.Fill(0, 0, 2, 2, 0, 2, CubeShapes.Of(White, (x, y, z) => (4 * x, y == 0 ? 0 : z == 0 ? 4 : 2, z == 0 ? 0 : 3)));
        return whole;
    }

    /// <summary>The trousers are slightly narrower than the shoes.</summary>
    static void Trouser(CubeModelBuilder leg, int bottom, int top)
    {
        leg.Fill(0, bottom, -1, 0, top, 1, CubeShapes.Box(Navy, 1, 0, 0, 4, 4, 4));
        leg.Fill(1, bottom, -1, 1, top, 1, Navy);
        leg.Fill(2, bottom, -1, 2, top, 1, CubeShapes.Box(Navy, 0, 0, 0, 3, 4, 4));
    }

    /// <summary>Adds a cube and its mirror image. The center is before cell 0.</summary>
    static void Pair(CubeModelBuilder part, int x, int y, int z, CubeCell cube) =>
        (part[x, y, z], part[-1 - x, y, z]) = (cube, CubeShapes.Mirror(cube));
}
