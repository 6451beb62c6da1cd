/*
 * Builds outfits from one standard body by swapping materials and then sculpting extra cubes onto
 * head, torso and arms. An outfit's position in the table is its id, so inserting one in the
 * middle would shift those after it. CubesOf copies a part of StockBody into a new builder, dyes
 * each cube on the way and then runs the hook for that part. The first entry has neither dyes nor
 * hooks and gives the standard body as it is.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The standard outfits: the standard body in other colors, with some additions.</summary>
static class RoleOutfits
{
    /// <summary>
    /// Dye compares these numbers with the material bytes of the standard body's cubes, so they
    /// have to agree with that body.
    /// </summary>
    const byte BrightRed = 0, Red = 1, DarkRed = 2, Blue = 6, Sky = 5, Navy = 7, Caramel = 8, Purple = 9, BrightGreen = 10, Green = 11,
        DarkGreen = 12, DarkPurple = 14,
        Yellow = 15, Amber = 16, Hair = 17, Skin = 18, White = 20, Concrete = 21, Dark = 23, Khaki = 24, Steel = 40,
        Metal = 41, Leather = 53;

    /// <summary>In the order of their ids.</summary>
    public static readonly Outfit[] All =
    [
        new(),
        // A scout in green, with a feather in the cap.
        new((Hair, DarkGreen), (Blue, Green), (Sky, BrightGreen), (Navy, Leather), (Red, Leather), (White, Leather))
        {
            Head = head =>
            {
                // Fill includes both corners: this brim is one layer of 8 by 7 cells.
                head.Fill(-4, 12, -3, 3, 12, 3, Leather);
                head.Clear(-3, 14, 1, 2, 14, 1);
                head.Put(3, 13, 0, Red);
                head[3, 14, 0] = CubeShapes.Taper(Red, 4, 1);
            },
        },
        // A guard in steel with a red crest.
        new((Hair, Metal), (Blue, Metal), (Sky, Steel), (Navy, Dark), (Red, Metal), (White, Steel), (Leather, DarkRed))
        {
            Head = head =>
            {
                // Left and right mirror between x -1 and 0, so the partner of x is -1 - x: -4 goes
                // with 3.
                foreach (int x in (int[])[-4, 3])
                    head.Fill(x, 7, -2, x, 11, 3, Metal);
                // Has to come before the crest, which also covers z 1; afterwards it would cut a
                // gap into it.
                head.Clear(-3, 14, 1, 2, 14, 1);
                // A cell measures 4 units. The cube at x -1 keeps units 2 to 4 and the one at x 0
                // keeps 0 to 2, which together make a ridge one cell wide along the middle.
                for (int z = -3; z <= 3; z++)
                    for (int x = -1; x <= 0; x++)
                        head[x, 14, z] = CubeShapes.Box(Red, x == -1 ? 2 : 0, 0, 0, x == -1 ? 4 : 2, 4, 4);
            },
            Torso = torso => torso.Fill(-2, 6, 2, 1, 8, 2, CubeShapes.Box(Metal, 0, 0, 0, 4, 4, 2)),
            Arm = arm => arm.Fill(-2, 7, -3, 1, 7, -2, Metal),
        },
        // A medic in white with red crosses.
        new((Hair, Leather), (Blue, White), (Sky, White), (Navy, Concrete), (Leather, Red), (Red, White), (White, Concrete))
        {
            Head = head =>
            {
                head.Clear(-3, 14, 1, 2, 14, 1);
                head.Fill(-3, 14, -2, 2, 14, 2, CubeShapes.Box(White, 0, 0, 0, 4, 2, 4));
            },
            Torso = torso =>
            {
                // Two bars make the cross: this one is 2 cells wide and 4 high, the next 4 wide
                // and 2 high. Depth 0 to 1 leaves a plate a quarter of a cell thick, on the side
                // towards the body.
                torso.Fill(-1, 5, 2, 0, 8, 2, CubeShapes.Box(Red, 0, 0, 0, 4, 4, 1));
                torso.Fill(-2, 6, 2, 1, 7, 2, CubeShapes.Box(Red, 0, 0, 0, 4, 4, 1));
                torso.Fill(-2, 4, -3, 1, 8, -2, White);
                // On the back the plate takes units 3 to 4 in z instead, the quarter that touches
                // the pack at z -3.
                torso.Fill(-1, 5, -4, 0, 7, -4, CubeShapes.Box(Red, 0, 0, 3, 4, 4, 4));
            },
        },
        // A masked figure in black, with a red headband.
        new((Hair, Dark), (Blue, Dark), (Sky, Dark), (Navy, Dark), (Leather, Red), (Red, Dark), (White, Dark))
        {
            Head = head =>
            {
                head.Clear(-3, 14, 1, 2, 14, 1);
                head.Fill(-3, 7, 4, 2, 8, 4, CubeShapes.Box(Dark, 0, 0, 0, 4, 4, 1));
                head.Fill(-4, 7, -3, 3, 8, 3, Dark);
                for (int x = -4; x <= 3; x++)
                    head[x, 11, 4] = CubeShapes.Box(Red, 0, 0, 0, 4, 4, 2);
                head.Fill(-4, 11, -3, 3, 11, 3, Red);
            },
        },
        // A builder with a helmet and a heavy pack.
        new((Hair, Yellow), (Blue, Amber), (Sky, Yellow), (Navy, Blue), (Red, Leather), (White, Dark))
        {
            Head = head =>
            {
                head.Clear(-3, 14, 1, 2, 14, 1);
                head.Fill(-3, 14, -2, 2, 14, 2, CubeShapes.Box(Yellow, 0, 0, 0, 4, 2, 4));
            },
            Torso = torso => torso.Fill(-2, 3, -3, 1, 8, -2, Khaki),
        },
        // A robot with glowing eyes.
        new((Skin, Concrete), (Hair, Steel), (Blue, Metal), (Sky, Concrete), (Navy, Metal), (Leather, Dark), (Red, Dark), (White, Metal),
            (Dark, BrightGreen), (Amber, BrightRed), (DarkRed, Dark))
        {
            Head = head =>
            {
                head.Clear(-3, 14, 1, 2, 14, 1);
                // Unit 3 to 4 of this cell and 0 to 1 of the next make one rod, 2 units wide. It
                // stays Dark although this outfit dyes Dark to BrightGreen, because hooks run
                // after the dyeing.
                head[-1, 14, 0] = CubeShapes.Box(Dark, 3, 0, 1, 4, 3, 3);
                head[0, 14, 0] = CubeShapes.Box(Dark, 0, 0, 1, 1, 3, 3);
            },
            Torso = torso => torso.Fill(-1, 6, 2, 0, 7, 2, CubeShapes.Box(BrightRed, 0, 0, 0, 4, 4, 1)),
        },
        // A sorceress in violet.
        new((Hair, DarkPurple), (Blue, Purple), (Sky, DarkPurple), (Navy, DarkPurple), (Leather, Yellow), (Red, Leather), (White, Caramel))
        {
            Head = head =>
            {
                head.Clear(-3, 14, 1, 2, 14, 1);
                head.Fill(-4, 12, -3, 3, 12, 4, Purple);
                // The layer is wiped over the brim's whole area before the narrower block goes in;
                // the other way round the block would be lost too.
                head.Fill(-4, 13, -3, 3, 13, 4, default(CubeCell));
                head.Fill(-2, 13, -2, 1, 13, 2, Purple);
                head.Fill(-1, 14, -1, 0, 14, 0, CubeShapes.Taper(Yellow, 4, 2));
            },
        },
    ];
}

/// <param name="dyes">Which material of the standard body is replaced by which.</param>
sealed class Outfit(params (byte From, byte To)[] dyes)
{
    /// <summary>Adds cubes to the part. As seen by the wearer, x is right and z is forward.</summary>
    public Action<CubeModelBuilder> Head { get; init; } = _ => { };

    public Action<CubeModelBuilder> Torso { get; init; } = _ => { };

    /// <summary>Applied to both arms, in the cells of the arm.</summary>
    public Action<CubeModelBuilder> Arm { get; init; } = _ => { };

    public IReadOnlyDictionary<IntVector, CubeCell> CubesOf(string part)
    {
        var sculpture = new CubeModelBuilder();
        foreach (var (cell, cube) in StockBody.CubesOf(part))
            sculpture[cell.X, cell.Y, cell.Z] = Dye(cube);
        // Parts without a case here are only dyed. The result is read from sculpture, so what a
        // hook does to the builder it is given has to end up there.
        switch (part)
        {
            case "Head":
                Head(StockBody.HeadOf(sculpture));
                break;
            case "Torso":
                Torso(StockBody.TorsoOf(sculpture));
                break;
            case "RArm" or "LArm":
                Arm(sculpture);
                break;
        }
        return sculpture.Cells;
    }

    CubeCell Dye(CubeCell cube)
    {
        // The left face speaks for the whole cube, even if the other faces differ. A match
        // replaces the materials and keeps the corners, so the shape survives.
        byte material = cube[Face.Left];
        // The first match ends the search, and its result isn't dyed again: the robot's Leather
        // becomes Dark and stays so, though its Dark becomes BrightGreen.
        foreach (var (from, to) in dyes)
            if (from == material)
                return new(cube.Corners, new CubeCell(to).Materials);
        return cube;
    }
}
