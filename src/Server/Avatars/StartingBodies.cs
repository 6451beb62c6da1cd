using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The bodies that come with the game: the standard body in other materials, with some additions.</summary>
static class StartingBodies
{
    const byte Red = 1, Sky = 5, Blue = 6, Navy = 7, Earth = 8, Purple = 9, Yellow = 15, Amber = 16, Orange = 17, Snow = 20, Rock = 21,
        DarkRock = 22, Iron = 23,
        Ice = 25, Plaster = 33, DarkRed = 2;

    /// <summary>The materials of the standard body.</summary>
    const byte Skin = 18, Hair = 17, Leather = 53, White = 20, Black = 23;

    /// <summary>Everybody has these from the start. New players begin with different ones, so that they don't all look the same.</summary>
    public static readonly byte[][] Packages =
    [
        // Finn, with long hair at the back.
        Write(new()
        {
            Head = head => Locks(head, [Orange, Amber, Orange, Orange, Amber, Orange, Amber, Orange], 4, 5, 4, 6, 5, 4, 5, 4),
        }),
        // Ada, with curls and bunches.
        Write(new((Skin, Earth), (Hair, Iron), (Blue, Yellow), (Sky, Snow), (Navy, DarkRock), (Leather, Red), (Red, Snow))
        {
            Head = head =>
            {
                head.Clear(-4, 11, 4, 3, 14, 4);
                Block(head, Iron, 8, 6, 6, y: 8);
                Block(head, Iron, 6, 1, 6, y: 14);
                for (int y = 8; y <= 13; y++)
                    for (int x = -4; x <= 3; x++)
                    {
                        // Parted from the top of the head down to the neck.
                        int left = x == 0 ? 1 : 0, right = x == -1 ? 3 : 4;
                        head[x, y, -4] = CubeShapes.Box(Iron, left, 0, (x + y) % 2 == 0 ? 1 : 2, right, 4, 4);
                    }
                foreach (int side in (int[])[-5, 4])
                {
                    head.Fill(side, 9, -3, side, 10, -2, CubeShapes.Box(Red, side < 0 ? 2 : 0, 0, 0, side < 0 ? 4 : 2, 4, 4));
                    int outside = side < 0 ? side - 1 : side + 1;
                    head.Fill(outside, 10, -3, outside, 10, -2, CubeShapes.Taper(Iron, 4, 2));
                    head.Fill(outside, 8, -3, outside, 9, -2, Iron);
                    head.Fill(outside, 7, -3, outside, 7, -2, CubeShapes.Taper(Iron, 2, 4));
                }
            },
        }),
        // Kai, with a straight fringe and a headband.
        Write(new((Hair, Iron), (Blue, Orange), (Sky, Amber), (Navy, Earth), (Red, Iron))
        {
            Head = head =>
            {
                head.Clear(-4, 14, -4, 3, 14, 3);
                Block(head, Iron, 8, 1, 1, y: 11, z: 4.5f);
                Locks(head, [Iron], 4, 5, 4, 5, 5, 4, 5, 4);
                head.Fill(-4, 11, -4, 3, 11, -4, CubeShapes.Box(Orange, 0, 0, 1, 4, 4, 4));
                foreach (int x in (int[])[-4, 3])
                    head.Fill(x, 11, -3, x, 11, 3, Orange);
                // The knot, with two ends that hang down.
                head.Fill(-1, 11, -5, 0, 11, -5, CubeShapes.Box(Amber, 0, 0, 2, 4, 4, 4));
                head[-2, 10, -5] = CubeShapes.Box(Orange, 1, 0, 2, 4, 4, 4);
                head[-2, 9, -5] = CubeShapes.Taper(Orange, 2, 3);
                head[1, 10, -5] = CubeShapes.Box(Orange, 0, 0, 2, 3, 4, 4);
            },
        }),
        // Berta, with a bun, a plait and a skirt.
        Write(new((Hair, Snow), (Blue, Red), (Sky, Snow), (Navy, DarkRock), (Red, DarkRed))
        {
            Head = head =>
            {
                head.Clear(-4, 11, 4, 3, 13, 4);
                Block(head, Snow, 4, 1, 4, y: 14, z: -1);
                Locks(head, [Snow], 3, 3, 2, 1, 1, 2, 3, 3);
                for (int y = 6; y <= 11; y++)
                    head.Fill(-1, y, -5, 0, y, -5, y == 7 ? new(Red) : CubeShapes.Taper(Snow, 2, 4));
            },
            Torso = torso => Block(torso, DarkRed, 8, 1, 5, y: 2, z: 0.5f),
        }),
    ];

    /// <summary>The bodies that the avatar shop always sells.</summary>
    public static readonly byte[][] ForSale =
    [
        // Gingerbread, with icing.
        Write(new((Skin, Earth), (Hair, Earth), (Blue, Earth), (Sky, Snow), (Navy, Earth), (Red, Earth), (Leather, Earth))
        {
            Head = head =>
            {
                Shave(head);
                Block(head, Snow, 8, 1, 7, y: 13, z: 0.5f);
            },
        }),
        // A panda
        Write(new((Skin, Snow), (Hair, Snow), (Blue, Iron), (Sky, Rock), (Navy, Iron), (Red, Iron), (White, Iron),
            (Leather, Iron), (Black, Snow))
        {
            Head = head =>
            {
                Shave(head);
                foreach (int side in (int[])[-1, 1])
                {
                    Block(head, Iron, 2, 1, 2, y: 14, x: 3 * side);
                    Block(head, Iron, 2, 3, 1, y: 8, x: 2 * side, z: 3.5f);
                }
            },
            Torso = torso => Block(torso, Snow, 4, 3, 1, y: 4, z: 2.5f),
        }),
        // A fox, with a tail.
        Write(new((Skin, Orange), (Blue, Snow), (Sky, Plaster), (Navy, Iron), (Red, Iron), (White, Iron))
        {
            Head = head =>
            {
                Shave(head);
                foreach (int side in (int[])[-1, 1])
                    Block(head, Orange, 2, 1, 2, y: 14, x: 3 * side);
                Block(head, Snow, 6, 2, 1, y: 7, z: 3.5f);
                Block(head, Iron, 2, 1, 1, y: 8, z: 3.5f);
            },
            Torso = torso =>
            {
                Block(torso, Orange, 2, 2, 2, y: 3, z: -2);
                Block(torso, Snow, 2, 2, 1, y: 3, z: -3.5f);
            },
        }),
        // A snowman, with a carrot and a hat.
        Write(new((Skin, Snow), (Hair, Snow), (Blue, Snow), (Sky, Ice), (Navy, Snow), (Red, Iron), (White, Iron), (Leather, Purple))
        {
            Head = head =>
            {
                Shave(head);
                Block(head, Iron, 8, 1, 8, y: 12, z: 0.5f);
                Block(head, Iron, 6, 2, 6, y: 13, z: 0.5f);
                Block(head, Orange, 2, 1, 1, y: 8, z: 4.5f);
            },
        }),
    ];

    /// <summary>The index of the body with which a player begins.</summary>
    /// <param name="number">The id of the account, or of a guest in the room.</param>
    public static int NumberFor(int number) => (number - 1) % Packages.Length;

    static byte[] Write(Outfit outfit) =>
        BodyModels.Write(part => new Prototype(0, StockBody.CubeSize, author: 0, outfit.CubesOf(part.Name)));

    /// <summary>Removes the crest, and the hair on the forehead.</summary>
    static void Shave(CubeModelBuilder head)
    {
        head.Clear(-4, 14, -4, 3, 14, 3);
        head.Clear(-4, 11, 4, 3, 13, 4);
    }

    /// <summary>Hair on the back of the head, in strands from left to right.</summary>
    /// <param name="materials">The material of each strand, repeated if there are more strands.</param>
    /// <param name="lengths">The length of each strand in cubes, from the top of the head down. The last cube gets thinner.</param>
    static void Locks(CubeModelBuilder head, byte[] materials, params int[] lengths)
    {
        const int Crown = 12;
        for (int i = 0; i < lengths.Length; i++)
        {
            byte material = materials[i % materials.Length];
            int thin = 2 + i % 2, end = Crown - lengths[i] + 1;
            head.Fill(i - 4, end, -4, i - 4, Crown, -4, CubeShapes.Box(material, 0, 0, thin, 4, 4, 4));
            head[i - 4, end, -4] = CubeShapes.Of(material, (x, y, z) => (y == 0 ? 1 + 2 * x : 4 * x, y == 0 ? 1 : 4, z == 0 ? thin : 4));
        }
    }

    /// <param name="y">Of the lower side.</param>
    /// <param name="x">Of the center.</param>
    /// <param name="z">Of the center.</param>
    static void Block(CubeModelBuilder part, byte material, int width, int height, int depth, int y, float x = 0, float z = 0)
    {
        int left = (int)MathF.Ceiling(x - width / 2f), back = (int)MathF.Ceiling(z - depth / 2f);
        part.Fill(left, y, back, left + width - 1, y + height - 1, back + depth - 1, material);
    }
}
