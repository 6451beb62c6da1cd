/*
 * Builds cube models in code, cube by cube. The public methods without a world each return a
 * CubeModelBuilder for one item, and the private ones do the same for parts of changeable objects.
 * The two Of methods turn a builder's cells into a prototype of a world, choosing the cube size on
 * the way. Within a model, the order of calls matters, because later cubes replace earlier ones in
 * the same place.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The cube models of standard items, and the initial models of objects that builders can change.</summary>
public static class ItemModels
{
    const byte Leaves = 10, Grass = 11, Moss = 12, Yellow = 15, Amber = 16, Red = 1, Navy = 7, Blue = 6, White = 20, Concrete = 21,
        Dark = 23, Bricks = 30,
        Wood = 31, Cobble = 32, Grid = 40, Metal = 41, Bark = 53;

    /// <summary>The cube size of parts that players can stand on, and of parts that they only look at.</summary>
    const float Coarse = 0.5f, Fine = 0.25f;

    static readonly ObjectPart[] bodyParts = ObjectKinds.Of(BlueprintType.Body).Parts;

    /// <summary>The initial model of an object's part.</summary>
    public static Prototype Of(World world, ObjectPart part)
    {
        // Body parts take both cubes and size from StockBody and never reach the names below.
        if (bodyParts.Contains(part))
            return world.CreatePrototype(StockBody.CubesOf(part.Name), StockBody.CubeSize);
        // Pairs each model with its cube size. A part whose name has no case here throws, so a new
        // changeable part needs its own line.
        var (model, size) = part.Name switch
        {
            "movable" => (Slab(), Coarse),
            "BodyCubeModel" => (Eye(), Fine),
            "editableCubeModel" => (Tower(), Fine),
            "HoverCraftHull" => (Hull(), Fine),
            "JetPackCubeModel" => (Tanks(), Fine),
            "DropOffModel" => (Corners(), Fine),
            "CollectableModel" => (Crown(), Fine),
            _ => throw new ArgumentException($"There is no model for {part.Name}"),
        };
        return world.CreatePrototype(model.Cells, size);
    }

    /// <summary>
    /// These models always get the large cubes, so 7 cubes of height become 3.5 units.
    /// </summary>
    public static Prototype Of(World world, CubeModelBuilder model) => world.CreatePrototype(model.Cells, Coarse);

    /// <summary>
    /// Five cubes wide, seven high and one thick, as both corners of Fill are included. The bands
    /// and the handle replace wood that is already there.
    /// </summary>
    public static CubeModelBuilder Door()
    {
        var door = new CubeModelBuilder();
        door.Fill(-2, 0, 0, 2, 6, 0, Wood);
        door.Fill(-2, 1, 0, 2, 1, 0, Bark);
        door.Fill(-2, 5, 0, 2, 5, 0, Bark);
        door.Put(1, 3, 0, Metal);
        return door;
    }

    public static CubeModelBuilder Crate()
    {
        var crate = new CubeModelBuilder();
        crate.Fill(-1, 0, -1, 1, 2, 1, Bark);
        // Puts a wooden centre on each of the four sides; the top gets its own below, and the
        // bottom stays plain.
        foreach (int side in (int[])[-1, 1])
        {
            crate.Put(side, 1, 0, Wood);
            crate.Put(0, 1, side, Wood);
        }
        crate.Put(0, 2, 0, Wood);
        return crate;
    }

    public static CubeModelBuilder Tree()
    {
        var tree = new CubeModelBuilder();
        tree.Ball(0, 8, 0, 3.3f, Leaves, 3);
        tree.Ball(2, 6, 1, 2, Grass);
        tree.Round(Leaves, Grass);
        // Comes after the foliage, so the trunk replaces leaves in its column up to height 6.
        tree.Fill(0, 0, 0, 0, 6, 0, Bark);
        return tree;
    }

    public static CubeModelBuilder Wall()
    {
        var wall = new CubeModelBuilder();
        wall.Fill(-4, 0, 0, 4, 5, 0, Bricks);
        wall.Fill(-4, 0, 0, 4, 0, 0, Cobble);
        // Steps of two leave gaps between the battlements, at x = -4, -2, 0, 2 and 4.
        for (int x = -4; x <= 4; x += 2)
            wall.Put(x, 6, 0, Cobble);
        return wall;
    }

    public static CubeModelBuilder Stairs()
    {
        var stairs = new CubeModelBuilder();
        // Each step is solid down to the ground: the first is one cube high, the last six.
        for (int step = 0; step < 6; step++)
            stairs.Fill(-2, 0, step, 2, step, step, Cobble);
        return stairs;
    }

    public static CubeModelBuilder StreetLamp()
    {
        var lamp = new CubeModelBuilder();
        // The last number of each piece matches the first of the piece above (4 to 2, 2 to 2, 2 to
        // 4, 4 to 0), so the outline continues without a jump.
        lamp[0, 0, 0] = CubeShapes.Taper(Dark, 4, 2);
        for (int y = 1; y < 7; y++)
            lamp[0, y, 0] = CubeShapes.Taper(Dark, 2, 2);
        lamp[0, 7, 0] = CubeShapes.Taper(Amber, 2, 4);
        lamp[0, 8, 0] = CubeShapes.Taper(Dark, 4, 0, 2);
        return lamp;
    }

    public static CubeModelBuilder Fir()
    {
        var fir = new CubeModelBuilder();
        // Every tier has two layers, the upper one narrower: radius 3.6 and 3.0 at heights 2 and
        // 3, then 2.6 and 2.0, down to 0.6 and about 0 at heights 8 and 9.
        for (int tier = 0; tier < 4; tier++)
            for (int y = 0; y < 2; y++)
                fir.Ball(0, 2 + 2 * tier + y, 0, 3.6f - tier - 0.6f * y, Moss, 0.5f);
        // The radius has shrunk to about 0 at this height, so the tip is set explicitly.
        fir[0, 9, 0] = CubeShapes.Taper(Moss, 4, 0);
        fir.Round(Moss);
        fir.Fill(0, 0, 0, 0, 1, 0, Bark);
        return fir;
    }

    public static CubeModelBuilder Bench()
    {
        var bench = new CubeModelBuilder();
        foreach (int x in (int[])[-2, 2])
            bench[x, 0, 0] = CubeShapes.Box(Dark, 1, 0, 0, 3, 4, 4);
        // The seat lies at z = 0 and the backrest at z = 1. Both reach one cube beyond the legs on
        // either side.
        for (int x = -3; x <= 3; x++)
        {
            bench[x, 1, 0] = CubeShapes.Box(Wood, 0, 0, 0, 4, 1, 4);
            bench[x, 1, 1] = CubeShapes.Box(Wood, 0, 0, 0, 4, 4, 1);
        }
        return bench;
    }

    public static CubeModelBuilder Well()
    {
        var well = new CubeModelBuilder();
        well.Fill(-2, 0, -2, 2, 1, 2, Cobble);
        // Hollows out the upper layer only. The water then replaces the middle of the lower one,
        // so a stone rim remains around it.
        well.Clear(-1, 1, -1, 1, 1, 1);
        well.Fill(-1, 0, -1, 1, 0, 1, Blue);
        foreach (int x in (int[])[-2, 2])
            well.Fill(x, 2, 0, x, 4, 0, Bark);
        well.Fill(-2, 5, 0, 2, 5, 0, Bark);
        for (int x = -3; x <= 3; x++)
        {
            well[x, 5, -1] = CubeShapes.Slope(Red);
            well.Put(x, 6, 0, Red);
        }
        // A view turned halfway round: the same coordinates at z = -1 now land at z = 1, which
        // gives the other side of the roof.
        var back = well.From(0, 0, 0, 2);
        for (int x = -3; x <= 3; x++)
            back[x, 5, -1] = CubeShapes.Slope(Red);
        return well;
    }

    public static CubeModelBuilder Watchtower()
    {
        var tower = new CubeModelBuilder();
        foreach (int x in (int[])[-3, 3])
            foreach (int z in (int[])[-3, 3])
                tower.Fill(x, 0, z, x, 14, z, Bark);
        tower.Fill(-3, 9, -3, 3, 9, 3, Wood);
        // Opens the floor right behind the ladder, so that players can climb through.
        tower.Clear(0, 9, -2, 0, 9, -2);
        // Runs after the floor is filled, because the top rung replaces a floor cube at height 9.
        for (int y = 0; y <= 9; y++)
            tower[0, y, -3] = CubeShapes.Box(Wood, 0, 1, 0, 4, 3, 2);
        // The rails span the gaps between the corner posts and leave height 10 open above the
        // floor.
        foreach (int side in (int[])[-3, 3])
        {
            tower.Fill(-2, 11, side, 2, 11, side, Wood);
            tower.Fill(side, 11, -2, side, 11, 2, Wood);
        }
        // Each layer is two cubes narrower than the one below: 9, 7, 5, 3 and finally 1, at
        // heights 15 to 19.
        for (int i = 0; i <= 4; i++)
            tower.Fill(i - 4, 15 + i, i - 4, 4 - i, 15 + i, 4 - i, Red);
        return tower;
    }

    static CubeModelBuilder Slab()
    {
        var slab = new CubeModelBuilder();
        slab.Fill(-3, 0, -3, 3, 0, 3, Grid);
        // Replaces the inner 5 by 5 cubes, so the grid remains as a border one cube wide.
        slab.Fill(-2, 0, -2, 2, 0, 2, Metal);
        return slab;
    }

    /// <summary>A ring with teeth, which turns around the eyeball.</summary>
    static CubeModelBuilder Eye()
    {
        // Distances from the centre, in cubes. The cell (5, 5) at 7.07 belongs to the ring, while
        // (6, 4) at 7.21 doesn't.
        const float Inner = 4.7f, Outer = 7.2f;
        var eye = new CubeModelBuilder();
        for (int x = -8; x <= 8; x++)
            for (int z = -8; z <= 8; z++)
                if (MathF.Sqrt(x * x + z * z) is >= Inner and <= Outer)
                    eye.Fill(x, -1, z, x, 0, z, Navy);
        eye.Round(Navy);
        foreach (int turn in new[] { 0, 1, 2, 3 })
        {
            // The same coordinates are written through four views, each turned a quarter further.
            // The tooth starts at z = 7, inside the ring's outer edge, so it is attached.
            var tooth = eye.From(0, 0, 0, turn);
            tooth.Fill(-1, -1, 7, 1, 0, 8, Metal);
            tooth.Fill(0, -1, 9, 0, 0, 9, Metal);
            tooth[0, 0, 10] = CubeShapes.Slope(Metal, 4, 0);
            tooth[0, -1, 10] = CubeShapes.Underside(Metal, 0, 4);
        }
        return eye;
    }

    static CubeModelBuilder Tower()
    {
        var tower = new CubeModelBuilder();
        // An even width, -3 to 2, puts the centre between two cubes; the upper block keeps to it
        // with -2 to 1.
        tower.Fill(-3, -2, -3, 2, -1, 2, Concrete);
        tower.Fill(-2, 0, -2, 1, 1, 1, Dark);
        return tower;
    }

    static CubeModelBuilder Hull()
    {
        var hull = new CubeModelBuilder();
        hull.Fill(-12, -1, -3, 0, -1, 3, Dark);
        hull.Fill(-12, 0, -3, 0, 0, 3, Red);
        hull.Fill(-12, 1, -3, -12, 1, 3, Red);
        foreach (int z in (int[])[-3, 3])
            hull.Fill(-12, 1, z, -2, 1, z, White);
        hull.Clear(-8, 1, -2, -2, 1, 2);
        // Only these two materials are rounded, so the white sides keep their full cubes.
        hull.Round(Red, Dark);
        return hull;
    }

    static CubeModelBuilder Tanks()
    {
        var tanks = new CubeModelBuilder();
        foreach (int x in (int[])[-1, 1])
            tanks.Fill(x, -1, 0, x, 1, 0, Amber);
        tanks.Put(0, 0, 0, Dark);
        return tanks;
    }

    /// <summary>The corners of the target, which are low enough to walk and drive over.</summary>
    static CubeModelBuilder Corners()
    {
        var corners = new CubeModelBuilder();
        // Starts from a full 9 by 9 layer. The first two cuts remove a cross and leave 2 by 2
        // cubes in each corner, and the third takes the inner one, so every corner ends as an L of
        // three cubes.
        corners.Fill(-4, 1, -4, 4, 1, 4, Yellow);
        corners.Clear(-4, 1, -2, 4, 1, 2);
        corners.Clear(-2, 1, -4, 2, 1, 4);
        corners.Clear(-3, 1, -3, 3, 1, 3);
        return corners;
    }

    static CubeModelBuilder Crown()
    {
        var crown = new CubeModelBuilder();
        crown.Fill(-2, 0, -2, 2, 1, 2, Yellow);
        crown.Clear(-1, 0, -1, 1, 1, 1);
        // Gives eight points, at the corners and the middle of each side. The centre is skipped
        // because nothing is below it.
        foreach (int x in (int[])[-2, 0, 2])
            foreach (int z in (int[])[-2, 0, 2])
                if (x != 0 || z != 0)
                    crown[x, 2, z] = CubeShapes.Taper(Yellow, 4, 0);
        return crown;
    }
}
