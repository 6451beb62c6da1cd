using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>The largest tree of the island, with a hut in it and two ways up: stairs around the trunk, and a row of trampolines.</summary>
static class TreeHouse
{
    const int Flights = 5, Deck = Flights * Stairs.Rise, DeckRadius = 9;

    public static void Build(Site site)
    {
        float ground = site.Land.HeightAt(Ground.Tree.X, Ground.Tree.Y);
        site.Place(site.Model(Tree()), new(Ground.Tree.X, ground, Ground.Tree.Y));
        site.Light(new(Ground.Tree.X - 5, ground + Deck + 2.5f, Ground.Tree.Y), 1, 0.75f, 0.4f);
        site.Light(new(Ground.Tree.X + 5, ground + Deck + 2.5f, Ground.Tree.Y + 4), 1, 0.75f, 0.4f);
        // The first one is a step above the meadow, which is lower than the tree. Planks lead on from the last one, because aiming from
        // there is too hard.
        foreach (var (away, height, top, planks) in new[]
        {
            (45, -3, MaterialIds.Trampoline, 0), (36, 2, MaterialIds.Trampoline, 0), (27, 5, MaterialIds.Trampoline, 4),
                (18, 9, MaterialIds.Wood, 6),
        })
        {
            float x = Ground.Tree.X + away, low = site.Land.HeightAt(x, Ground.Tree.Y);
            site.Place(site.Model(Stand((int)(ground + height - low), top, planks)), new(x, low, Ground.Tree.Y));
        }
    }

    public static bool IsNear(Vector2 other) =>
        other.X > Ground.Tree.X - 16 && other.X < Ground.Tree.X + 52 && MathF.Abs(other.Y - Ground.Tree.Y) < 14;

    static CubeModelBuilder Tree()
    {
        var tree = new CubeModelBuilder();
        tree.Fill(-1, -3, -1, 1, Deck + 12, 1, MaterialIds.DarkWood);
        foreach (int turn in new[] { 0, 1, 2, 3 })
        {
            var root = tree.From(0, 0, 0, turn);
            root.Fill(-1, -3, -3, 0, 0, -2, MaterialIds.DarkWood);
            root[0, 1, -2] = CubeShapes.Slope(MaterialIds.DarkWood);
            // Branches support the deck and the leaves.
            var branch = tree.From(0, Deck - 8, 0, turn);
            for (int i = 2; i < 7; i++)
            {
                branch[0, i, i] = CubeShapes.Slope(MaterialIds.DarkWood);
                branch[0, i - 1, i] = CubeShapes.Underside(MaterialIds.DarkWood);
                branch.Put(0, 14 + i / 2, i, MaterialIds.DarkWood);
            }
        }
        for (int x = -DeckRadius; x <= DeckRadius; x++)
            for (int z = -DeckRadius; z <= DeckRadius; z++)
                if (new Vector2(x, z).Length() is var away && away <= DeckRadius + 0.3f)
                {
                    tree[x, Deck - 1, z] = CubeShapes.Box(MaterialIds.Wood, 0, 2, 0, 4, 4, 4);
                    // The railing is open where the trampolines end.
                    if (away > DeckRadius - 0.7f && (x < 7 || Math.Abs(z) > 2))
                        tree[x, Deck, z] = CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3);
                }
        Hut(tree.From(-5, Deck, 0));
        Stairs.Build(tree, Flights, MaterialIds.Wood, MaterialIds.DarkWood, MaterialIds.DarkWood);
        // Stops players who come running from the trampolines.
        tree.Fill(4, Deck, -1, 4, Deck, 1, CubeShapes.Box(MaterialIds.DarkWood, 0, 0, 0, 1, 4, 4));

        var crown = new CubeModelBuilder();
        foreach (var (x, y, z, radius, leaves) in new[]
        {
            (0, 16, 0, 11.2f, MaterialIds.Grass), (-9, 12, 5, 8.2f, MaterialIds.Moss), (10, 13, 4, 8.2f, MaterialIds.Grass),
                (2, 12, -11, 8.2f, MaterialIds.Moss),
            (-7, 16, -7, 7.2f, MaterialIds.Meadow),
            (4, 21, 3, 7.2f, MaterialIds.Meadow), (3, 12, 11, 7.2f, MaterialIds.Moss),
        })
            crown.Ball(x, Deck + y, z, radius, leaves, radius * 0.7f);
        // Free space above the deck, so that players who jump too high land on it.
        crown.Clear(7, Deck, -3, 20, Deck + 30, 3);
        // Removes the invisible inside.
        foreach (var cell in crown.Cells.Keys.Where(cell => crown.IsBuried(cell)).ToArray())
            crown[cell.X, cell.Y, cell.Z] = default;
        foreach (var (cell, cube) in crown.Cells)
            if (tree[cell.X, cell.Y, cell.Z].IsEmpty)
                tree[cell.X, cell.Y, cell.Z] = cube;
        tree.Round(MaterialIds.Grass, MaterialIds.Moss, MaterialIds.Meadow, MaterialIds.DarkWood);
        return tree;
    }

    static void Hut(CubeModelBuilder hut)
    {
        hut.Fill(-2, 0, -3, 1, 3, 3, MaterialIds.Wood);
        hut.Clear(-1, 0, -2, 0, 3, 2);
        hut.Clear(1, 0, -1, 1, 2, 0);
        hut.Clear(-2, 1, -1, -2, 2, 1);
        foreach (int turn in new[] { 1, 3 })
        {
            var roof = hut.From(turn == 1 ? 0 : -1, 4, 0, turn);
            for (int i = 0; i < 3; i++)
                roof.Fill(-4, i, i - 3, 4, i, i - 3, CubeShapes.Slope(MaterialIds.Tiles));
        }
        hut.Fill(-1, 4, -3, 0, 5, -3, MaterialIds.Wood);
        hut.Fill(-1, 4, 3, 0, 5, 3, MaterialIds.Wood);
    }

    /// <summary>A trampoline or a landing.</summary>
    /// <param name="planks">Length of the planks up to the next one, in the west.</param>
    static CubeModelBuilder Stand(int height, byte top, int planks)
    {
        var stand = new CubeModelBuilder();
        stand.Fill(-2, height - 1, -2, 2, height - 1, 2, MaterialIds.DarkWood);
        stand.Fill(-1, height - 1, -1, 1, height - 1, 1, top);
        foreach (var (x, z) in new[] { (-2, -2), (2, -2), (-2, 2), (2, 2) })
            stand.Fill(x, -6, z, x, height - 2, z, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
        var slope = stand.From(-3, height, 0, 3);
        for (int i = 0; i < planks; i++)
            slope.Fill(-2, i, i, 2, i, i, CubeShapes.Slope(MaterialIds.Wood));
        return stand;
    }
}
