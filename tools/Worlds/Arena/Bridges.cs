using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>The bridges over the lava. Their floors are at height 0.</summary>
static class Bridges
{
    /// <summary>Height of the watchtower's floor above the bridge.</summary>
    public const int TowerHeight = 5;

    const int Half = 14;

    /// <summary>A stone bridge with a watchtower over its middle and two ramps up to it.</summary>
    public static CubeModelBuilder Broad()
    {
        var bridge = new CubeModelBuilder();
        for (int x = -Half; x <= Half; x++)
        {
            int arch = -(int)MathF.Round(4f * x * x / (Half * Half)) - 1;
            bridge.Fill(x, arch, -4, x, -1, 4, MaterialIds.GreyBricks);
            foreach (int z in new[] { -4, 4 })
                bridge[x, 0, z] = x % 4 == 0 ? CubeShapes.Taper(MaterialIds.Cobble, 4, 2)
                    : CubeShapes.Box(MaterialIds.GreyBricks, 0, 0, 1, 4, 2, 3);
        }
        foreach (var (x, z) in new[] { (-3, -3), (3, -3), (-3, 3), (3, 3) })
            bridge.Fill(x, 0, z, x, TowerHeight - 2, z, MaterialIds.DarkWood);
        bridge.Fill(-3, TowerHeight - 1, -3, 3, TowerHeight - 1, 3, CubeShapes.Box(MaterialIds.Wood, 0, 2, 0, 4, 4, 4));
        // One ramp from each bank, on the right when coming from there.
        foreach (int turn in new[] { 1, 3 })
        {
            var ramp = bridge.From(0, 0, 0, turn);
            for (int i = 0; i < TowerHeight; i++)
            {
                ramp.Fill(2, TowerHeight - 1 - i, -4 - i, 3, TowerHeight - 1 - i, -4 - i, CubeShapes.Slope(MaterialIds.Wood));
                ramp.Fill(2, TowerHeight - 2 - i, -4 - i, 3, TowerHeight - 2 - i, -4 - i,
                    i == TowerHeight - 1 ? default : CubeShapes.Underside(MaterialIds.Wood));
            }
            ramp.Fill(-3, TowerHeight, -3, 1, TowerHeight, -3, CubeShapes.Box(MaterialIds.DarkWood, 0, 0, 0, 4, 3, 1));
        }
        return bridge;
    }

    /// <summary>A bridge of planks without a railing.</summary>
    public static CubeModelBuilder Narrow()
    {
        var bridge = new CubeModelBuilder();
        for (int x = -Half; x <= Half; x++)
            bridge.Fill(x, -1, -1, x, -1, 1, CubeShapes.Box(x % 3 == 0 ? MaterialIds.DarkWood : MaterialIds.Wood, 0, 2, 0, 4, 4, 4));
        foreach (int x in new[] { -Half, Half })
            foreach (int z in new[] { -2, 2 })
                bridge.Fill(x, -3, z, x, 1, z, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
        return bridge;
    }
}
