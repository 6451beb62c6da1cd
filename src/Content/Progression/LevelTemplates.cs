using Pavuro.Client.Progression;
using Pavuro.Client.World;

namespace Pavuro.Content;

/// <summary>The signs over things that ask for a level or a tier, and gold that bursts.</summary>
static class LevelTemplates
{
    internal static void Fill(TemplatePool pool)
    {
        pool.GoldExplosion = Effects.Once("GoldExplosion", "twinkle", "#FFC23A", count: 50, speed: 7, size: 0.35f, gravity: 8);
        var (front, back, board) = Kit.Plaque("GameRankDisplay", "1", Form.Cut(Paint.Purple, 0.14f, new(0, 0.2f), new(0.17f, 0.1f),
            new(0.13f, -0.12f), new(0, -0.2f),
            new(-0.13f, -0.12f), new(-0.17f, 0.1f)));
        pool.GameRankDisplayTemplate = board.Add(new GameRankDisplayObject { FrontText = front, BackText = back });
        pool.LevelDisplayTemplate = LevelDisplay();
    }

    static LevelDisplayCube LevelDisplay()
    {
        var cube = new SceneObject("Cube")
        {
            ActiveSelf = false, Components = { new MeshFilter { Mesh = Shapes.Card },
                new MeshRenderer { SharedMaterial = new Material("LitCutout") } },
        };
        return new SceneObject("LevelDisplay") { Children = { cube } }.Add(new LevelDisplayCube { Cube = cube });
    }
}
