using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Worlds;

/// <summary>A platform that moves up and down by itself, and the gate at the top.</summary>
static class Lift
{
    const float Speed = 5;

    // Height of the platform's floor above its center.
    const float Thickness = 0.5f;

    // It never stops, but moves a little beyond both floors, which gives players time to get on and off.
    const float Above = 2.5f, Below = 1.5f;

    /// <param name="lower">Height of the lower floor.</param>
    /// <param name="upper">Height of the upper floor.</param>
    public static void Build(Site site, Vector3 shaft, float lower, float upper)
    {
        float bottom = lower - Below;
        MovingPlatform.Create(site.World, site.Model(Platform()), shaft with { Y = bottom - Thickness },
            new(0, upper + Above - bottom, 0), Speed);
        site.Place(site.Model(Gate()), shaft with { Y = upper });
    }

    static CubeModelBuilder Platform()
    {
        var platform = new CubeModelBuilder();
        platform.Fill(-3, 0, -3, 3, 0, 3, CubeShapes.Box(MaterialIds.Iron, 0, 2, 0, 4, 4, 4));
        foreach (int turn in new[] { 0, 1, 2, 3 })
            platform.From(0, 0, 0, turn).Fill(-3, 0, -4, 3, 0, -4, CubeShapes.Box(MaterialIds.Iron, 0, 2, 3, 4, 4, 4));
        platform.Fill(-2, 0, -2, 2, 0, 2, CubeShapes.Box(MaterialIds.Wood, 0, 2, 0, 4, 4, 4));
        return platform;
    }

    /// <summary>A fence on three sides of the shaft, and a frame on the fourth.</summary>
    static CubeModelBuilder Gate()
    {
        var gate = new CubeModelBuilder();
        foreach (int x in new[] { -5, 5 })
        {
            gate.Fill(x, 0, -5, x, 1, 5, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 0, 3, 2, 4));
            gate.Fill(x, 0, -5, x, 5, -5, MaterialIds.DarkWood);
            gate.Fill(x, 0, 5, x, 1, 5, MaterialIds.DarkWood);
        }
        gate.Fill(-4, 0, 5, 4, 1, 5, CubeShapes.Box(MaterialIds.DarkWood, 0, 0, 1, 4, 2, 3));
        gate.Fill(-6, 5, -5, 6, 5, -5, MaterialIds.DarkWood);
        gate.Fill(-6, 6, -5, 6, 6, -5, CubeShapes.Taper(MaterialIds.Snow, 4, 4, 1));
        return gate;
    }
}
