/*
 * Plants the island on an irregular grid and builds the models for it. Plant first makes the
 * models, then visits each grid point, skips those that are too low, not free or near the tree
 * house, and picks a group of models by ground material, height and smooth noise. The randomness
 * comes from Noise, which repeats on every run. The other methods each return a new
 * CubeModelBuilder, and the internal ones also serve other code, as Pine does in Race.
 */
using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Worlds;

/// <summary>Fills the rest of the island with trees, bushes, rocks and flowers.</summary>
static class Woods
{
    /// <summary>
    /// Meters between grid points. The random shift is at most 15/22 of this, about 5.5 m, so
    /// neighbors in a row or column stay at least 2.5 m apart.
    /// </summary>
    const int Spacing = 8;

    public static void Plant(Site site)
    {
        Prototype[] oaks = [site.Model(Oak(0, MaterialIds.Grass)), site.Model(Oak(1, MaterialIds.Moss)),
            site.Model(Oak(2, MaterialIds.Grass)),
            site.Model(OldOak())];
        Prototype[] pines = [site.Model(Pine(11, false)), site.Model(Pine(14, false))], white = [site.Model(Pine(12, true))];
        Prototype[] birches = [site.Model(Birch(MaterialIds.Meadow)), site.Model(Birch(MaterialIds.Grass))],
            autumn = [site.Model(Birch(MaterialIds.Amber)), site.Model(Oak(1, MaterialIds.Orange)), site.Model(Birch(MaterialIds.Yellow))],
            palms = [site.Model(Palm(7)), site.Model(Palm(9))];
        Prototype[] rocks = [site.Model(Boulder(2.3f)), site.Model(Boulder(1.6f))];
        // The bush is one of five entries, so about four of five picks are flowers. Repeating an
        // entry would raise its share.
        Prototype[] small = [site.Model(Bush()),
            .. new[] { MaterialIds.Red, MaterialIds.Yellow, MaterialIds.Pink, MaterialIds.Blue }
                .Select(color => site.Model(Flowers(color), 0.25f))];

        // Points reach from -160 to about 165.5 m, and HeightAt is called for all of them before
        // any is skipped. The land therefore needs a reach of at least 41 cubes, or its arrays are
        // indexed out of range.
        for (int column = -20; column <= 20; column++)
            for (int row = -20; row <= 20; row++)
            {
                // Separate bits decide separate things. For 0x35A7, 7 and 10 shift the point by
                // 7/22 and 10/22 of the spacing, the next two bits give 1, a turn of 90 degrees,
                // and the rest is 3, which picks the fourth oak.
                uint chance = Noise.Hash(column, row, 7);
                var place = new Vector2(column + (chance & 15) / 22f, row + (chance >> 4 & 15) / 22f) * Spacing;
                float height = site.Land.HeightAt(place.X, place.Y), dense = Noise.At(place, 40, 8), turn = (chance >> 8 & 3) * 90;
                if (height < 0.8f || !Ground.IsFree(place) || TreeHouse.IsNear(place))
                    continue;
                byte ground = site.Land.CoverAt(place.X, place.Y);
                // The first matching case wins, so thin growth comes before the autumn corner, and
                // that before the height. At (20, 70), 20 m up, a density of 0.4 gives autumn
                // trees, not pines. An empty group leaves the point bare.
                var kind = ground switch
                {
                    MaterialIds.Sand => dense > 0.5f ? palms : dense < 0.2f ? rocks : [],
                    MaterialIds.Rock or MaterialIds.DarkRock or MaterialIds.Snow => height > 60 ? [] : height > 36 ? white : pines,
                    _ when dense < 0.36f => small,
                    _ when place.X > 10 && place.Y > 60 => autumn,
                    _ when height > 13 => pines,
                    _ => Noise.At(place, 50, 9) > 0.6f ? birches : oaks,
                };
                float rise = site.Land.RiseAt(place.X, place.Y);
                // The length check also prevents a remainder by zero. The last argument grows from
                // 0.5 on level ground to just under 1.5. The comparison with small is by
                // reference, so the switch must return that same array, not a copy.
                if (kind.Length > 0 && rise < Land.CubeSize)
                    site.Stand(kind[(int)(chance >> 12) % kind.Length], place.X, place.Y, turn, kind == small ? 0 : 0.5f + rise / 4);
            }
    }

    /// <summary>
    /// The shape, 0 to 2 in Plant, moves the three smaller balls of leaves so that the oaks differ:
    /// from 0 to 2 the top one goes from x = -1 to 1, and the side ones move along z in opposite
    /// directions.
    /// </summary>
    internal static CubeModelBuilder Oak(int shape, byte leaves)
    {
        var tree = new CubeModelBuilder();
        tree.Fill(0, 0, 0, 0, 6, 0, MaterialIds.DarkWood);
        tree.Ball(0, 8, 0, 3.6f, leaves, 3);
        tree.Ball(shape - 1, 10.4f, 1, 2.5f, leaves, 2.2f);
        tree.Ball(2.4f, 7, shape - 1.5f, 2.4f, leaves, 2);
        tree.Ball(-2.2f, 7.4f, 1.5f - shape, 2.3f, leaves, 2);
        tree.Round(leaves);
        return tree;
    }

    internal static CubeModelBuilder OldOak()
    {
        var tree = new CubeModelBuilder();
        tree.Fill(0, -1, 0, 1, 9, 1, MaterialIds.DarkWood);
        // Centered on 0.5 because the trunk is two cubes wide, from 0 to 1.
        tree.Ball(0.5f, 11, 0.5f, 5.3f, MaterialIds.Moss, 4.4f);
        tree.Ball(-3, 9, 2, 3.6f, MaterialIds.Grass, 3);
        tree.Ball(4, 10, -2, 3.6f, MaterialIds.Grass, 3);
        tree.Ball(1, 14, 2, 3.6f, MaterialIds.Grass, 2.6f);
        tree.Round(MaterialIds.Moss, MaterialIds.Grass, MaterialIds.DarkWood);
        return tree;
    }

    internal static CubeModelBuilder Pine(int height, bool hasSnow)
    {
        var tree = new CubeModelBuilder();
        tree.Fill(0, 0, 0, 0, 2, 0, MaterialIds.DarkWood);
        // The remainder starts a new tier at y = 2, 5, 8 and so on. With height 11 the radius is
        // 3.53 at y = 2, shrinks to 1.89 at 4, and jumps to 2.72 at 5. Height 14 has room for a
        // fourth tier.
        for (int y = 2; y < height; y++)
        {
            // Three tiers of branches, each wider at the bottom.
            float radius = (height - y) * 0.27f + (2 - (y - 2) % 3) * 0.55f;
            // Four cubes to each side are enough up to height 16. From 17 on, the lowest radius
            // exceeds 5 and the branches would be cut off.
            for (int x = -4; x <= 4; x++)
                for (int z = -4; z <= 4; z++)
                    if (x * x + z * z <= radius * radius)
                        tree.Put(x, y, z, MaterialIds.Moss);
        }
        tree[0, height, 0] = CubeShapes.Taper(MaterialIds.Moss, 4, 0);
        tree.Round(MaterialIds.Moss);
        if (hasSnow)
            tree.Cover(MaterialIds.Snow);
        return tree;
    }

    static CubeModelBuilder Birch(byte leaves)
    {
        var tree = new CubeModelBuilder();
        for (int y = 0; y < 8; y++)
            tree[0, y, 0] = CubeShapes.Box(y % 3 == 2 ? MaterialIds.Iron : MaterialIds.Snow, 1, 0, 1, 3, 4, 3);
        tree.Ball(0, 9, 0, 3.3f, leaves, 3.7f);
        tree.Ball(0, 11.5f, 0, 1.8f, leaves);
        tree.Round(leaves);
        return tree;
    }

    internal static CubeModelBuilder Palm(int height)
    {
        var tree = new CubeModelBuilder();
        for (int y = 0; y < height; y++)
            tree[0, y, 0] = CubeShapes.Taper(MaterialIds.Straw, 2, 3);
        foreach (int turn in new[] { 0, 1, 2, 3 })
        {
            // Each turn draws the same leaves in a turned view, where z points away from the
            // trunk: a long one straight out and a short one on the diagonal, eight in all.
            var leaf = tree.From(0, height, 0, turn);
            // In quarters, the underside rises from 2 to 3, then falls to 1 and to 0. The tip
            // hangs in the layer below and is half as wide.
            leaf[0, 0, 1] = CubeShapes.Of(MaterialIds.Grass, (x, y, z) => (4 * x, 2 + y + z, 4 * z));
            leaf[0, 0, 2] = CubeShapes.Of(MaterialIds.Grass, (x, y, z) => (4 * x, 3 + y - 2 * z, 4 * z));
            leaf[0, 0, 3] = CubeShapes.Of(MaterialIds.Grass, (x, y, z) => (4 * x, 1 + y - z, 4 * z));
            leaf[0, -1, 4] = CubeShapes.Of(MaterialIds.Grass, (x, y, z) => (1 + 2 * x, 3 + y - 3 * z, 4 * z));
            leaf[1, 0, 1] = CubeShapes.Of(MaterialIds.Meadow, (x, y, z) => (4 * x, 3 + y - x, 4 * z));
            leaf[2, 0, 2] = CubeShapes.Of(MaterialIds.Meadow, (x, y, z) => (4 * x, 2 + y - x - z, 4 * z));
        }
        tree.Put(0, height, 0, MaterialIds.Grass);
        tree[0, height - 1, 1] = CubeShapes.Box(MaterialIds.DarkWood, 1, 1, 0, 3, 3, 2);
        tree[1, height - 1, 0] = CubeShapes.Box(MaterialIds.DarkWood, 0, 1, 1, 2, 3, 3);
        return tree;
    }

    internal static CubeModelBuilder Boulder(float size)
    {
        var rock = new CubeModelBuilder();
        rock.Ball(0, 0.5f, 0, size, MaterialIds.Rock, size * 0.8f);
        // Offset and radius scale with the size, so boulders of different sizes keep about the
        // same form.
        rock.Ball(size * 0.7f, 0, size * 0.5f, size * 0.6f, MaterialIds.Rock);
        rock.Round(MaterialIds.Rock);
        return rock;
    }

    internal static CubeModelBuilder Bush()
    {
        var bush = new CubeModelBuilder();
        bush.Ball(0, 0.5f, 0, 1.7f, MaterialIds.Moss, 1.4f);
        bush.Ball(1.5f, 0, 0.5f, 1.2f, MaterialIds.Grass);
        bush.Round(MaterialIds.Moss, MaterialIds.Grass);
        return bush;
    }

    /// <summary>A patch of flowers made of very small cubes, low enough to walk over.</summary>
    internal static CubeModelBuilder Flowers(byte color)
    {
        var patch = new CubeModelBuilder();
        for (int i = 0; i < 12; i++)
        {
            // The color is part of the hash, so each color has its own layout. The number is split
            // like digits: 1000 gives x = 12 - 6 = 6, z = 11 - 6 = 5 and height 5 % 3 = 2.
            uint chance = Noise.Hash(i, color, 3);
            int x = (int)(chance % 13) - 6, z = (int)(chance / 13 % 13) - 6, height = (int)(chance / 169 % 3);
            // The stem fills the column up to the height, and the blossom then replaces its top
            // cube, so the order matters. Stems may share a column, so a patch can show fewer than
            // twelve.
            patch.Fill(x, -1, z, x, height, z, CubeShapes.Box(MaterialIds.Moss, 1, 0, 1, 2, 4, 2));
            patch[x, height, z] = CubeShapes.Taper(color, 2, 4, 3);
        }
        return patch;
    }
}
