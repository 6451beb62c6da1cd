/*
 * Builds the bridge as one model, slice by slice along z, and places it with a lantern at each
 * corner. Rise gives the path's height at both edges of a slice, which decides the shape of its
 * surface. Below, a half ellipse leaves the opening for the stream.
 */
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>A stone arch that carries the path over the stream.</summary>
static class Bridge
{
    const int Half = 19, Width = 3;

    public static void Build(Site site)
    {
        site.Place(site.Model(Build()), new(0, 6, -4));
        foreach (int z in new[] { -4 - Half, -4 + Half })
        {
            Lantern.Stand(site, -4.5f, z);
            Lantern.Stand(site, 4.5f, z);
        }
    }

    static CubeModelBuilder Build()
    {
        var bridge = new CubeModelBuilder();
        for (int z = -Half; z <= Half; z++)
        {
            // Neighboring slices share an edge height, so the path has no jumps. Heights 3 and 4
            // give layer 0 and a slope from 3 to 4.
            int near = Rise(z - 0.5f), far = Rise(z + 0.5f), layer = Math.Min(near, far) / 4;
            float span = z / (Half - 5f);
            // The underside is at 0 for z = 0 and at -5 for z = 13; from 14 on, solid piers reach
            // down to -9.
            int arch = MathF.Abs(span) < 1 ? (int)MathF.Round(8 * MathF.Sqrt(1 - span * span)) - 8 : -9;
            bridge.Fill(-Width, arch, z, Width, layer - 1, z, MaterialIds.GreyBricks);
            if (near + far == 0)   // below the path that begins here
                bridge.Fill(-Width, -1, z, Width, -1, z, CubeShapes.Box(MaterialIds.Cobble, 0, 0, 0, 4, 3, 4));
            else if (near + far == 8 * layer)
                bridge.Fill(-Width, layer - 1, z, Width, layer - 1, z, CubeShapes.Cover(new(MaterialIds.GreyBricks), MaterialIds.Cobble));
            else
                bridge.Fill(-Width, layer, z, Width, layer, z, CubeShapes.Slope(MaterialIds.Cobble, near - 4 * layer, far - 4 * layer));
            foreach (int side in new[] { -Width, Width })
            {
                // The parapets replace the outer columns, which leaves five cells to walk on.
                bridge.Put(side, layer, z, MaterialIds.GreyBricks);
                bridge[side, layer + 1, z] = z % 5 == 0 ? CubeShapes.Taper(MaterialIds.Cobble, 4, 2)
                    : CubeShapes.Box(MaterialIds.GreyBricks, 1, 0, 0, 3, 2, 4);
            }
        }
        return bridge;
    }

    /// <summary>Height of the path above the banks, in quarters of a cube.</summary>
    static int Rise(float z) => (int)MathF.Round(8 * (1 - z * z / (Half * Half)));
}
