/*
 * Builds the signs for required tiers and levels and the burst of gold, and stores them in the
 * template pool through Fill.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>The signs over objects that require a level or a tier, and bursts of gold.</summary>
static class LevelTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        pool.GoldExplosion = Effects.Once("GoldExplosion", "twinkle", "#FFC23A", count: 50, speed: 7, size: 0.35f, gravity: 8);
        pool.GameRankDisplayTemplate = TierDisplay();
        pool.LevelDisplayTemplate = LevelDisplay();
    }

    /// <summary>With the emblem of the tier in bronze, silver or gold.</summary>
    static GameRankDisplayObject TierDisplay()
    {
        var (front, back, board) = Kit.Plaque("GameRankDisplay", "1");
        var display = new GameRankDisplayObject { FrontText = front, BackText = back };
        // One sign for each metal, in the order bronze, silver, gold. The display keeps them in
        // that order, and all of them are hung on the board below.
        foreach (var metal in (Color[])["#D08A54", "#D3DCE8", "#FFC83A"])
        {
            // A hexagon with its corners 0.2 from the center: 0.173 is 0.2 * cos 30°, and 0.1 is
            // half of 0.2.
            var sign = Form.Cut(metal, 0.14f,
                new(0, 0.2f), new(0.173f, 0.1f), new(0.173f, -0.1f), new(0, -0.2f), new(-0.173f, -0.1f), new(-0.173f, 0.1f));
            display.Signs.Add(MeshBuilder.Object("Sign", Kit.OnPlaque(sign)));
        }
        return board.Holding([.. display.Signs]).Add(display);
    }

    /// <summary>The number is readable from both sides.</summary>
    static LevelDisplayCube LevelDisplay()
    {
        // Starts hidden, and LevelDisplayCube holds the reference to show it.
        var cube = new SceneObject("Cube") { ActiveSelf = false };
        // Side -1 lies at -0.02 unturned, and side 1 at 0.02 turned by 180 degrees, so they face
        // away from each other.
        foreach (int side in (int[])[-1, 1])
            cube.Children.Add(new SceneObject("Side")
            {
                Transform = { LocalPosition = new(0, 0, side * 0.02f), LocalAngles = new(0, side < 0 ? 0 : 180, 0) },
                Components = { new MeshFilter { Mesh = Shapes.Card }, new MeshRenderer { SharedMaterial = new Material("LitCutout") } },
            });
        return new SceneObject("LevelDisplay") { Children = { cube } }.Add(new LevelDisplayCube { Cube = cube });
    }
}
