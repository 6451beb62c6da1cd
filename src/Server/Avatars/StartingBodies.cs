using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The bodies that come with the game: the usual one in other materials, with something on top.</summary>
static class StartingBodies
{
    const byte Red = 1, Sky = 5, Blue = 6, Navy = 7, Earth = 8, Purple = 9, Yellow = 15, Amber = 16, Orange = 17, Snow = 20, Rock = 21,
        DarkRock = 22, Iron = 23,
        Ice = 25, Plaster = 33, DarkWood = 53, DarkRed = 2;

    /// <summary>What the usual body is made of.</summary>
    const byte Skin = 18, Hair = 17, Leather = 53, White = 20, Black = 23;

    /// <summary>Everybody has them from the start and begins as one of them, so that a crowd is mixed by itself.</summary>
    public static readonly byte[][] Packages =
    [
        // Finn
        Write(new()),
        // Ada, with curls.
        Write(new((Skin, Earth), (Hair, Iron), (Blue, Yellow), (Sky, Snow), (Navy, DarkRock), (Leather, Red), (Red, Snow))
        {
            Head = head =>
            {
                head.Clear(-4, 11, 4, 3, 14, 4);
                Block(head, Iron, 8, 6, 6, y: 8);
                Block(head, Iron, 6, 1, 6, y: 14);
            },
        }),
        // Kai, with a straight fringe.
        Write(new((Hair, Iron), (Blue, Orange), (Sky, Amber), (Navy, Earth), (Red, Iron))
        {
            Head = head =>
            {
                head.Clear(-4, 14, -4, 3, 14, 3);
                Block(head, Iron, 8, 1, 1, y: 11, z: 4.5f);
            },
        }),
        // Berta, with a bun and a skirt.
        Write(new((Hair, Snow), (Blue, Red), (Sky, Snow), (Navy, DarkRock), (Red, DarkRed))
        {
            Head = head =>
            {
                head.Clear(-4, 11, 4, 3, 13, 4);
                Block(head, Snow, 4, 1, 4, y: 14, z: -1);
            },
            Torso = torso => Block(torso, DarkRed, 8, 1, 5, y: 2, z: 0.5f),
        }),
    ];

    /// <summary>Those that the avatar shop always has.</summary>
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
        Write(new((Skin, Orange), (Blue, Snow), (Sky, Plaster), (Navy, DarkWood), (Red, Iron), (White, Iron))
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

    /// <summary>With which one somebody begins.</summary>
    /// <param name="number">Of the account, or of a guest in his world.</param>
    public static int NumberFor(int number) => (number - 1) % Packages.Length;

    static byte[] Write(Outfit outfit) =>
        BodyModels.Write(part => new Prototype(0, StockBody.CubeSize, author: 0, outfit.CubesOf(part.Name)));

    /// <summary>No crest, and nothing that falls into the forehead.</summary>
    static void Shave(CubeSculpture head)
    {
        head.Clear(-4, 14, -4, 3, 14, 3);
        head.Clear(-4, 11, 4, 3, 13, 4);
    }

    /// <param name="y">Of its lower side.</param>
    /// <param name="x">Of its middle.</param>
    /// <param name="z">Of its middle.</param>
    static void Block(CubeSculpture part, byte material, int width, int height, int depth, int y, float x = 0, float z = 0)
    {
        int left = (int)MathF.Ceiling(x - width / 2f), back = (int)MathF.Ceiling(z - depth / 2f);
        part.Fill(left, y, back, left + width - 1, y + height - 1, back + depth - 1, material);
    }
}
