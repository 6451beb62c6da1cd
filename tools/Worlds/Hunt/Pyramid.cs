using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Five steps of stone with stairs to the top, and a chamber with a door in the east.</summary>
static class Pyramid
{
    const int Steps = 5, Rise = 2, Half = 14, Depth = 2;

    public const int Height = Steps * Rise;

    /// <summary>Height of the chamber's floor above the ground.</summary>
    public const float Floor = 0.1f;

    /// <summary>Position of the door, relative to the center of the base.</summary>
    public static readonly Vector3 GatePlace = new(Half - 1, 0, 0);

    public static CubeModelBuilder Build()
    {
        var pyramid = new CubeModelBuilder();
        for (int step = 0; step < Steps; step++)
        {
            int half = Half - step * Depth;
            pyramid.Fill(-half, step * Rise, -half, half, step * Rise + Rise - 1, half, step % 2 == 0 ? MaterialIds.Sandstone
                : MaterialIds.GreyBricks);
            foreach (int turn in new[] { 0, 1, 2, 3 })
            {
                var edge = pyramid.From(0, step * Rise + Rise - 1, 0, turn);
                edge.Fill(-half, 0, -half, half, 0, -half, CubeShapes.Cover(new(MaterialIds.Cobble), MaterialIds.Moss));
            }
        }
        // Broad stairs in the south. Each step is half a cube high.
        for (int i = 0; i < Height; i++)
        {
            pyramid.Fill(-3, i, -Half - Height + 4 + i, 3, i, -Half - Height + 4 + i, CubeShapes.Slope(MaterialIds.Cobble));
            pyramid.Fill(-3, 0, -Half - Height + 5 + i, 3, i, -Half - Height + 5 + i, MaterialIds.Cobble);
            foreach (int side in new[] { -4, 4 })
                pyramid.Fill(side, 0, -Half - Height + 4 + i, side, i, -Half - Height + 4 + i, MaterialIds.GreyBricks);
        }
        // They end at the highest step.
        pyramid.Fill(-4, 0, 5 - Half, 4, Height - 1, Depth * (Steps - 1) - Half, MaterialIds.Cobble);
        // The chamber and its entrance.
        pyramid.Clear(-5, 0, -5, 5, 3, 5);
        pyramid.Clear(6, 0, -1, Half, 2, 1);
        foreach (var (x, z) in new[] { (-5, -5), (5, -5), (-5, 5), (5, 5) })
            pyramid.Fill(x, 0, z, x, 3, z, MaterialIds.Amber);
        // The remains of the temple on top.
        foreach (var (x, z, height) in new[] { (-5, -5, 4), (5, -5, 3), (-5, 5, 5), (5, 5, 2) })
            pyramid.Fill(x, Height, z, x, Height + height - 1, z, MaterialIds.Sandstone);
        return pyramid;
    }

    /// <summary>A slab with a sun on it.</summary>
    public static CubeModelBuilder Gate()
    {
        var gate = new CubeModelBuilder();
        gate.Fill(-1, 0, 0, 1, 2, 0, MaterialIds.Iron);
        gate.Put(0, 1, 0, MaterialIds.Yellow);
        return gate;
    }
}
